#include "store/purchase_manager.h"

#include <algorithm>

#include "account/items/assets_view.h"
#include "core/text/localize_manager.h"
#include "store/purchase_free_wheel_bonus.h"
#include "store/purchase_result_window.h"
#include "store/qr_pei_window.h"

namespace tidewheel::store {
namespace {

using core::Localized;
using Waiting = net::SystemStatus::Type;

// Who has bought what, and where: goes with the receipt, also in a later run.
struct PurchaseInfo {
  int64_t user_id = 0;
  std::string server_url, pack;
};
BOOST_DESCRIBE_STRUCT(PurchaseInfo, (), (user_id, server_url, pack))

std::string KeyOfInfo(const std::string& productId) { return "__purchase_info_" + productId; }

}  // namespace

PurchaseManager::PurchaseManager(net::SystemStatus& systemStatus, PurchaseDataSource& source,
                                 account::CurrentUser& currentUser, shell::LobbyNodeDataSource& lobbyNodes,
                                 shell::DialogWindow::Factory& dialogs, shell::GameObjectFactory& objects,
                                 std::vector<CustomPromotionWindow*> customWindows,
                                 net::IEventQueueHttpClient& httpClient, shell::IPurchaseService& service,
                                 shell::AttributionManager& attribution, Preferences& preferences,
                                 const PurchaseSettings& settings)
    : _systemStatus(systemStatus),
      _source(source),
      _currentUser(currentUser),
      _lobbyNodes(lobbyNodes),
      _dialogs(dialogs),
      _objects(objects),
      _customWindows(std::move(customWindows)),
      _httpClient(httpClient),
      _attribution(attribution),
      _preferences(preferences),
      _settings(settings),
      _sdk(std::in_place, service, static_cast<InAppPurchaseSdk::IListener&>(*this)) {
  source.Listener = this;
}

void PurchaseManager::Init(const InitPurchaseData& data) {
  if (!data.current_pays.empty()) _currentPays = data.current_pays;
  _iapDescriptions = data.iap_descriptions;
  _openSubscription = data.open_subscription;
  _sdk->Initialize(data);
  _sdk->PurchaseTimeOutSeconds = data.init_purchase_time_out;
}

bool PurchaseManager::HasChoiceOfChannels() const {
  // The fourth is only ever offered beside another.
  return _settings.enableRerOda && std::ranges::any_of(_currentPays, [](const std::string& channel) {
           return channel == "method1" || channel == "method2" || channel == "method3";
         });
}

void PurchaseManager::Purchase(const ProductInfo& info) {
  // That of a charge that still waits for its server says what was offered then, and by whom.
  if (!_sdk->HasPendingProduct(info.sku)) {
    PurchaseInfo record{_currentUser.UserId(), _httpClient.GetUrlBase(), info.pack};
    _preferences.SetText(KeyOfInfo(info.sku), ToJson(record).Write());
    _preferences.Save();  // before he is charged
  }
  if (!HasChoiceOfChannels()) return PayByNative(info.sku);

  LogWarning(LogName(), "{} may be paid by other channels", info.sku);
  auto fill = [this, sku = info.sku](QRPeiWindow& window) {
    window.Set(sku, _currentPays, _iapDescriptions);
  };
  _objects.ShowTaskAsync<QRPeiWindow>("store/pay_methods", Waiting::All, fill).Forget();
}

Task<bool> PurchaseManager::PurchaseAsync(ProductInfo info, Handler<void()> onPurchaseCompleted) {
  Completion<bool> result;
  Subscriptions watching;
  auto on = [&](const Stream<std::string>& products, auto action) {
    products.Filter([&](const std::string& id) { return id == info.sku; })
        .Take(1)
        .Subscribe(action)
        .EndWith(watching);
  };
  on(_purchaseCompleted, [=] { onPurchaseCompleted().Forget(); });
  on(_purchaseEventsRunCompleted, [=] { result.Set(true); });
  on(_purchaseError, [=] { result.Set(false); });
  _sdkPurchaseError.Subscribe([=] { result.Set(false); }).EndWith(watching);
  Purchase(info);
  co_return co_await result.GetTask();
}

void PurchaseManager::PayByNative(const std::string& productId) {
  if (_purchasingBusy.IsLive()) return;  // he is paying
  if (_currentUser.Info.UserType() != account::UserType::Device) return _sdk->Purchase(productId);
  _dialogs.CreateOk(Localized("news_safe_title"), Localized("news_safe_tips"), Localized("Widgets/buy"),
                    {*this, [=, this] { _sdk->Purchase(productId); }});
}

void PurchaseManager::OnPurchasePending(const std::string& productId, const std::string& receipt) {
  _source.PostReceipt(productId, receipt, _preferences.GetText(KeyOfInfo(productId)));
}

void PurchaseManager::OnPurchaseError_NotInitialized() {
  Fail(Localized("purchase_not_available"), Localized("native_purchase_not_init"));
}

void PurchaseManager::OnPurchaseError_NoProduct() {
  Fail(Localized("purchase_fail"), Localized("purchase_fail_description"));
}

void PurchaseManager::OnPurchaseError_PurchaseFailed(const std::string& error) {
  Fail(Localized("OnPurchaseFailed"), Localized(error));
}

void PurchaseManager::Fail(std::string title, std::string message) {
  _dialogs.CreateOk(std::move(title), std::move(message), {});
  _sdkPurchaseError.Send();
}

Task<> PurchaseManager::ShowPurchaseErrorRetry() {
  return _dialogs.CreateOkAsync(Localized("network_error_title"),
                                Localized("network_not_reachable_description"));
}

void PurchaseManager::OnPurchaseCompleted(const std::string& productId, Payment payment) {
  // A free pack says nothing of a charge for the same product, which may still be on its way.
  if (payment == Payment::Free) return _purchaseCompleted.Send(productId);
  _sdk->ConfirmPendingProduct(productId);
  _purchaseCompleted.Send(productId);
  if (const auto* sold = _sdk->GetMetaData(productId)) {
    _attribution.TrackPurchase(sold->localizedPrice, sold->isoCurrencyCode, productId, sold->localizedTitle);
  }
}

Task<> PurchaseManager::ShowBalanceResult(net::BalanceData data) {
  auto fill = [=](PurchaseResultWindow& window) { window.Set(data.coin, data.gem); };
  return _currentUser.Balance.GainAsync(
      data, _objects.ShowTaskAsync<PurchaseResultWindow>("PurchaseResultWindow", Waiting::Busy, fill));
}

Task<> PurchaseManager::ShowVipUpReward(BalanceDataWithMessage data) {
  auto fill = [=](VipUpRewardWindow& window) { window.Set(data); };
  return _currentUser.Balance.GainAsync(
      {.coin = data.coin, .gem = data.gem},
      _objects.ShowTaskAsync<VipUpRewardWindow>("VipUpRewardWindow", Waiting::Busy, fill));
}

Task<> PurchaseManager::ShowAssetsAsync(net::Assets assets) {
  return _objects.ShowTaskAsync<account::AssetsView>("AssetsWindow_Purchase", Waiting::Busy,
                                                     [=](auto& view) { view.Set(assets); });
}

Task<> PurchaseManager::ChangeAssets(account::ChangeAssetsData data) {
  return _currentUser.GainAsync(data.assets, ShowAssetsAsync(data.assets));
}

Task<> PurchaseManager::RenderFreeWheelBonus(WheelBonusData data) {
  auto show = [&]() -> Task<> {
    auto spin = [&](PurchaseFreeWheelBonus& wheels) { wheels.Render(data).Forget(); };
    co_await _objects.ShowTaskAsync<PurchaseFreeWheelBonus>("free_wheel_bonus", Waiting::Busy, spin);
    co_await ShowAssetsAsync(data._assets.assets);
  };
  co_await _currentUser.GainAsync(data._assets.assets, show());
}

Task<> PurchaseManager::ShowPromotionWindow(std::string name) {
  auto custom = std::ranges::find(_customWindows, name, &CustomPromotionWindow::name);
  return custom == _customWindows.end() ? _objects.ShowTaskAsync(name, Waiting::All) : (*custom)->showAsync();
}

void PurchaseManager::AddPromotionEntrance(const std::string& name) {
  constexpr const char* pages = "page_container";
  if (_lobbyNodes.Contains(name)) return LogWarning(LogName(), "already has node with name {}", name);
  if (!_lobbyNodes.Contains(pages)) {
    _lobbyNodes.InsertNode(0, {pages, shell::LobbyNodeType::Default, "loop_scroll_container"});
  }
  _lobbyNodes.AddNode({name, shell::LobbyNodeType::PromotionEntrance, pages});
}

}  // namespace tidewheel::store
