#include "store/purchase_manager.h"

#include <algorithm>

#include "account/items/assets_view.h"
#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "engine/platform/own_key.h"
#include "engine/task/waits.h"
#include "net/calls/server_calls.h"
#include "store/purchase_free_wheel_bonus.h"
#include "store/purchase_result_window.h"
#include "store/qr_pei_window.h"

namespace tidewheel::store {
namespace {

using core::Localized;

constexpr double firstPause = 2, longestPause = 300;  // seconds, between two attempts to send a receipt

// Who has bought what, and where: goes with the receipt, also in a later run.
struct PurchaseInfo {
  int64_t user_id = 0;
  std::string server_url, pack;
};
BOOST_DESCRIBE_STRUCT(PurchaseInfo, (), (user_id, server_url, pack))

std::string KeyOfInfo(const std::string& productId) { return "__purchase_info_" + productId; }
// Who has paid for it last, on this phone.
std::string KeyOfPayer(const std::string& productId) { return "__purchase_payer_" + productId; }
// Of a charge that was set aside.
std::string KeyOfReceipt(const std::string& player, const std::string& productId) {
  return "__purchase_receipt_" + player + "/" + productId;
}
// The same, of him who plays.
std::string KeyOfOwnReceipt(const Preferences& preferences, const std::string& productId) {
  const std::string there = KeyOfReceipt(PlayerThere(preferences), productId);
  return preferences.Has(there) ? there : KeyOfReceipt(PlayerIn(preferences), productId);
}
std::string KeyOfSetAside(const shell::StoreCharge& charge) {
  return "__purchase_set_aside_" + charge.transaction;
}
// The phone's store has let go of it then: only its receipt is left.
bool IsSetAside(const shell::StoreCharge& charge) { return charge.transaction.empty(); }

struct VipUpRewardData {
  BalanceDataWithMessage vip_up_reward;
};
BOOST_DESCRIBE_STRUCT(VipUpRewardData, (), (vip_up_reward))

}  // namespace

PurchaseManager::PurchaseManager(net::SystemStatus& systemStatus, account::CurrentUser& currentUser,
                                 shell::DialogWindow::Factory& dialogs, shell::GameObjectFactory& objects,
                                 net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                                 shell::IPurchaseService& phone, shell::AttributionManager& attribution,
                                 Preferences& preferences, const PurchaseSettings& settings)
    : _systemStatus(systemStatus),
      _currentUser(currentUser),
      _dialogs(dialogs),
      _objects(objects),
      _httpClient(httpClient),
      _phone(phone),
      _attribution(attribution),
      _preferences(preferences),
      _settings(settings) {
  events.Register("init_purchase", {*this, [this](const InitPurchaseData& data) { Init(data); }});
  // He goes on with another account, and never comes back to this one.
  events.AddOnStart("migration_completed", {*this, [this] {
                                              for (const std::string& product : Products()) {
                                                if (!IsOfAnother(product))
                                                  _preferences.Delete(KeyOfPayer(product));
                                              }
                                            }});
}

// All that lies between the button and the balance.
//
// What he has paid for stays in the phone's store until the server has taken the receipt, and comes to
// RedeemAsync again at each start: so whatever ends this half-way, nothing is lost. The server knows each
// charge, however often its receipt comes: so nothing is given twice. While somebody else plays on the phone,
// it waits for who has paid.
Task<bool> PurchaseManager::BuyAsync(ProductInfo info, std::optional<std::string> subscription,
                                     Handler<void()> onPurchaseCompleted) {
  const std::string replaced = subscription.value_or("");
  if (IsPaying()) co_return false;
  auto busy = std::make_shared<Subscription>(_systemStatus.EnterBusy());
  _paying = busy;

  if (!co_await IsPhoneReadyAsync()) co_return Fail("purchase_not_available", "native_purchase_not_init");
  if (!FindProduct(info.sku) || (!replaced.empty() && !FindProduct(replaced)))
    co_return Fail("purchase_fail", "purchase_fail_description");
  if (_preferences.Has(KeyOfOwnReceipt(_preferences, info.sku)) ||
      (_phone.IsPaid(info.sku) && !SetAside(info.sku)))
    co_return Fail("paid_not_delivered", "receipt_taken_later");

  _preferences.SetText(KeyOfPayer(info.sku), PlayerIn(_preferences));
  if (!subscription) Remember(info);
  _preferences.Save();
  const shell::StoreCharge charge = co_await _phone.ChargeAsync(info.sku, replaced);
  busy.reset();
  if (!charge.failure.empty()) co_return Fail("OnPurchaseFailed", charge.failure);

  const Answer answer = co_await RedeemAsync(charge, onPurchaseCompleted, true);
  if (answer == Answer::RefusedInSilence) Fail("paid_not_delivered", "receipt_taken_later");
  co_return answer == Answer::Accepted;
}

bool PurchaseManager::Fail(const char* title, const std::string& reason) {
  LogError(LogName(), "{}: {}", title, reason);
  _dialogs.CreateOk(Localized(title), Localized(reason), {});
  return false;
}

void PurchaseManager::Remember(const ProductInfo& info) {
  const PurchaseInfo record{_currentUser.UserId(), _httpClient.GetUrlBase(), info.pack};
  _preferences.SetText(OwnKey(_preferences, KeyOfInfo(info.sku)), ToJson(record).Write());
}

std::vector<std::string> PurchaseManager::Products() const {
  if (!_offered) return {};
  std::vector<std::string> products = _offered->ids.subscriptions;
  products.insert(products.end(), _offered->ids.consumables.begin(), _offered->ids.consumables.end());
  return products;
}

// Where no payer is noted, it is his who plays.
bool PurchaseManager::IsOfAnother(const std::string& product) const {
  const std::string player = PlayerIn(_preferences),
                    payer = _preferences.GetText(KeyOfPayer(product), player);
  return payer != player && payer != PlayerThere(_preferences);
}

// The phone's store sells nothing that it still keeps a charge for. So one of another player's is kept here,
// for when he is back, and who plays now can buy the same. False when there is none.
bool PurchaseManager::SetAside(const std::string& product) {
  const auto charge = _ofOthers.find(product);
  if (charge == _ofOthers.end()) return false;
  const std::string payer = _preferences.GetText(KeyOfPayer(product));
  _preferences.SetText(KeyOfReceipt(payer, product), charge->second.receipt);
  _preferences.SetInteger(KeyOfSetAside(charge->second), 1);
  if (!_preferences.Save()) return false;
  _phone.Confirm(charge->second);
  _ofOthers.erase(charge);
  return true;
}

// Whether he still has to get what it is for.
bool PurchaseManager::IsOpen(const shell::StoreCharge& charge) const {
  return IsSetAside(charge) ? _preferences.Has(KeyOfOwnReceipt(_preferences, charge.product))
                            : _phone.IsPaid(charge.product);
}

// Sends the receipt until the server has answered. Of several, one goes after the other; who gets no answer
// lets the others go first. The player is told of the first failure, then it goes on unseen, after longer and
// longer pauses. Where a repeat brings nothing, the answer that is lost may have: he is sent to look.
auto PurchaseManager::RedeemAsync(shell::StoreCharge charge, Handler<void()> onPurchaseCompleted,
                                  bool isAwaited) -> Task<Answer> {
  for (double pause = firstPause;; pause = std::min(2 * pause, longestPause)) {
    const bool isFirst = pause == firstPause;
    _receipts = PostReceiptAsync(_receipts, charge, onPurchaseCompleted, isFirst, isFirst && isAwaited);
    const Answer answer = co_await _receipts;
    if (answer != Answer::None) co_return answer;

    if (isFirst && !_errorNotice.IsRunning()) {
      _errorNotice = _dialogs.CreateOkAsync(
          Localized("network_error_title"),
          Localized("network_not_reachable_description") + "\n" + Localized("payment_is_kept"));
    }
    if (isFirst) co_await _errorNotice.WhenEnded();
    co_await Seconds(pause);
  }
}

auto PurchaseManager::PostReceiptAsync(Task<Answer> before, shell::StoreCharge charge,
                                       Handler<void()> onPurchaseCompleted, bool isFirst, bool isAwaited)
    -> Task<Answer> {
  co_await before.WhenEnded();
  struct Course {
    bool mayHaveCounted;  // a try that got no answer
    bool isRefused = false, isTold = false;
  };
  const auto course = std::make_shared<Course>(!isFirst);
  auto callbacks = ShowGains()
                       .On("purchase_completed",
                           [=, this] {
                             if (!IsOpen(charge)) return;  // it has been said before
                             Confirm(charge);
                             onPurchaseCompleted().Forget();
                           })
                       .OnFailed([course] { course->isRefused = true; })
                       .OnMissed([course] { course->mayHaveCounted = true; })
                       .OverrideErrorHandle([] {});
  const auto tell = [course] { course->isTold = true; };
  for (const char* news :
       {"change_balance", "change_assets", "render_wheel_game", "render_error", "render_dialog"})
    callbacks.OnStart(news, tell);
  if (isFirst) {
    callbacks.OnStart("error", tell);
  } else {
    callbacks.On("error", [] {});  // it may only mean that this has come before
  }
  // That of an older game lies under the key itself, whoever has paid.
  const std::string key = KeyOfInfo(charge.product),
                    record = _preferences.GetText(OwnKey(_preferences, key), _preferences.GetText(key));
  const bool isDone =
      co_await net::RunFromServer(_httpClient,
                                  {.api = "/iap_purchases/process_iap",
                                   .httpMethod = "POST",
                                   .parameters = {{"receipt", charge.receipt}, {"purchase_info", record}},
                                   .isBusy = isAwaited},
                                  callbacks)
          .played;
  if (!isDone && !course->isRefused) co_return Answer::None;
  if (course->mayHaveCounted && !course->isTold) {
    _httpClient.TellUnknown();
    course->isTold = true;
  }
  // One that doesn't say that the purchase is completed has brought nothing.
  if (isDone && !IsOpen(charge)) co_return Answer::Accepted;
  co_return course->isTold ? Answer::Refused : Answer::RefusedInSilence;
}

void PurchaseManager::Confirm(const shell::StoreCharge& charge) {
  if (IsSetAside(charge)) {
    _preferences.Delete(KeyOfOwnReceipt(_preferences, charge.product));
  } else {
    _phone.Confirm(charge);
  }
  if (const auto* sold = FindProduct(charge.product)) {
    _attribution.TrackPurchase(sold->localizedPrice, sold->isoCurrencyCode, charge.product,
                               sold->localizedTitle);
  }
}

Task<bool> PurchaseManager::PurchaseAsync(ProductInfo info, Handler<void()> onPurchaseCompleted) {
  if (!HasChoiceOfChannels()) co_return co_await PayByNativeAsync(info, onPurchaseCompleted);

  LogWarning(LogName(), "{} may be paid by other channels", info.sku);
  const auto payment = std::make_shared<Task<bool>>();  // none until he chooses the phone's store
  auto payByNative = [=, this] {
    const Task<bool> latest = PayByNativeAsync(info, onPurchaseCompleted);
    if (!payment->IsRunning()) *payment = latest;  // who taps again while his receipt waits buys nothing new
    return latest;
  };
  auto fill = [&](QRPeiWindow& window) {
    window.Set(info, _offered->current_pays, _offered->iap_descriptions, {*this, payByNative});
  };
  co_await _objects.ShowTaskAsync<QRPeiWindow>(fill);
  co_return co_await *payment;
}

bool PurchaseManager::HasChoiceOfChannels() const {
  // The fourth is only ever offered beside another.
  return _settings.enableRerOda && _offered &&
         std::ranges::any_of(_offered->current_pays, [](const std::string& channel) {
           return channel == "method1" || channel == "method2" || channel == "method3";
         });
}

// Who has only a device account reads a notice first.
Task<bool> PurchaseManager::PayByNativeAsync(ProductInfo info, Handler<void()> onPurchaseCompleted) {
  if (IsPaying()) co_return false;
  if (_currentUser.Info.UserType() == account::UserType::Device) {
    co_await _dialogs.CreateOkAsync(Localized("news_safe_title"), Localized("news_safe_tips"),
                                    Localized("Widgets/buy"));
  }
  co_return co_await BuyAsync(info, std::nullopt, onPurchaseCompleted);
}

void PurchaseManager::FreePurchase(const ProductInfo& info) {
  const Scope::Enter own(GetScope());  // whoever has asked may be gone before the answer
  net::RunFromServer(_httpClient,
                     {.api = "/iap_purchases/free",
                      .httpMethod = "POST",
                      .parameters = {{"product_id", info.sku}, {"purchase_info", ""}, {"pack", info.pack}},
                      .isBusy = true,
                      .isSentOnce = true},
                     ShowGains().On("purchase_completed", [] {}));
}

// What there is to buy doesn't change once the phone's store has started.
void PurchaseManager::Init(InitPurchaseData data) {
  if (_offered && data.current_pays.empty()) data.current_pays = _offered->current_pays;
  _offered = std::move(data);
  if (_isPhoneReady.Current()) return LogWarning(LogName(), "the phone's store has started already");
  StartPhoneAsync().Forget();
}

Task<> PurchaseManager::StartPhoneAsync() {
  // The server may tell who he is only behind what there is to buy.
  if (PlayerIn(_preferences).empty()) co_await Until([this] { return !PlayerIn(_preferences).empty(); });
  auto redeem = [this](const shell::StoreCharge& charge) {
    if (_preferences.Has(KeyOfSetAside(charge))) {
      _phone.Confirm(charge);  // it hasn't heard of that
    } else if (IsOfAnother(charge.product)) {
      _ofOthers[charge.product] = charge;
    } else {
      RedeemAsync(charge, {}).Forget();
    }
  };
  co_await _phone.StartAsync({_offered->ids.subscriptions, _offered->ids.consumables, _offered->base64_key},
                             redeem);
  _isPhoneReady.Set(true);
  for (const std::string& product : Products()) {
    const std::string receipt = _preferences.GetText(KeyOfOwnReceipt(_preferences, product));
    if (!receipt.empty()) RedeemAsync({.product = product, .receipt = receipt}, {}).Forget();
  }
}

// Where it hasn't started, this tries again, and waits for it as long as the server says.
Task<bool> PurchaseManager::IsPhoneReadyAsync() {
  if (_isPhoneReady.Current() || !_offered) co_return _isPhoneReady.Current();
  StartPhoneAsync().Forget();
  const double end = Time::Real() + _offered->init_purchase_time_out;
  co_await Until([=, this] { return _isPhoneReady.Current() || Time::Real() >= end; });
  co_return _isPhoneReady.Current();
}

const shell::StoreProduct* PurchaseManager::FindProduct(const std::string& id) const {
  return _isPhoneReady.Current() ? _phone.FindProduct(id) : nullptr;
}

Stream<std::string> PurchaseManager::PriceObservable(const ProductInfo& info) const {
  return _isPhoneReady.Values().Map([this, info] {
    const shell::StoreProduct* product = FindProduct(info.sku);
    return product ? product->localizedPriceString : info.price;
  });
}

// What the answer brings is the player's once he has seen it.
net::RunFromServerCallbacks PurchaseManager::ShowGains() {
  return net::RunFromServerCallbacks()
      .OutliveScenes()
      .On("change_balance", [this](const net::BalanceData& data) { return ShowBalanceResult(data); })
      .On("change_assets",
          [this](const account::ChangeAssetsData& data) {
            return _currentUser.GainAsync(data.assets, ShowAssetsAsync(data.assets));
          })
      .On("render_vip_up_reward",
          [this](const VipUpRewardData& data) { return ShowVipUpReward(data.vip_up_reward); });
}

Task<> PurchaseManager::ShowBalanceResult(net::BalanceData data) {
  auto fill = [=](PurchaseResultWindow& window) { window.Set(data.coin, data.gem); };
  return _currentUser.Balance.GainAsync(data, _objects.ShowCoveringTaskAsync<PurchaseResultWindow>(fill));
}

Task<> PurchaseManager::ShowVipUpReward(BalanceDataWithMessage data) {
  auto fill = [=](VipUpRewardWindow& window) { window.Set(data); };
  return _currentUser.Balance.GainAsync({.coin = data.coin, .gem = data.gem},
                                        _objects.ShowCoveringTaskAsync<VipUpRewardWindow>(fill));
}

Task<> PurchaseManager::ShowAssetsAsync(net::Assets assets) {
  return _objects.ShowCoveringTaskAsync<account::AssetsView>("store/purchase_assets",
                                                             [=](auto& view) { view.Set(assets); });
}

Task<> PurchaseManager::RenderFreeWheelBonus(WheelBonusData data) {
  const net::Assets gain = data._assets.assets;
  return _currentUser.GainAsync(gain, ShowWheelsAsync(std::move(data)));
}

Task<> PurchaseManager::ShowWheelsAsync(WheelBonusData data) {
  auto spin = [=](PurchaseFreeWheelBonus& wheels) { wheels.Render(data).Forget(); };
  co_await _objects.ShowCoveringTaskAsync<PurchaseFreeWheelBonus>(spin);
  co_await ShowAssetsAsync(data._assets.assets);
}

}  // namespace tidewheel::store
