#include "store/purchase_data_source.h"

#include <algorithm>
#include <cmath>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "engine/task/waits.h"

namespace tidewheel::store {
namespace {

constexpr double firstPause = 2, longestPause = 300;  // seconds, between two attempts to send a receipt

struct UpdatePromotionGroupData {
  std::string iap_item_group;
  std::vector<PromotionProductInfo> infos;
};
BOOST_DESCRIBE_STRUCT(UpdatePromotionGroupData, (), (iap_item_group, infos))

struct VipUpRewardData {
  BalanceDataWithMessage vip_up_reward;
};
BOOST_DESCRIBE_STRUCT(VipUpRewardData, (), (vip_up_reward))

template <class T>
Stream<T> OnceThere(const Property<std::optional<T>>& held) {
  return held.Values().Filter([](auto& list) { return list.has_value(); }).Map([](auto& list) {
    return *list;
  });
}

}  // namespace

// What is left out stays as it is; but for the groups, which are then gone.
struct PurchaseDataSource::Data {
  std::optional<std::vector<StoreProductInfo>> coins, gems;
  std::optional<std::vector<StoreProductInfoV1>> items;
  std::optional<std::vector<SubscriptionCard>> subscription_cards;
  std::optional<int64_t> shop_end_time;
  std::optional<std::string> sale;
  std::optional<Groups> promotions;

  BOOST_DESCRIBE_CLASS(Data, (), (coins, gems, items, subscription_cards, shop_end_time, sale, promotions),
                       (), ())
};

void PurchaseDataSource::BindPrices(auto& products) {
  for (ProductInfo& each : products) each.ObserveLocalizedPrice(Listener->ObserveLocalizedPrice(each.sku));
}

void PurchaseDataSource::Initialize() {
  auto on = [this](const char* type, auto handler) { _eventMap.Register(type, {*this, handler}); };
  on("init_purchase", [this](const InitPurchaseData& data) { Listener->Init(data); });
  for (const char* type : {"set_purchase_data", "update_purchase_data"}) {
    on(type, [this](const Data& data) { SetData(data); });
  }
  on("update_promotion_group", [this](UpdatePromotionGroupData data) {
    BindPrices(data.infos);
    if (!_promotionProductGroups) _promotionProductGroups.emplace();
    (*_promotionProductGroups)[data.iap_item_group] = std::move(data.infos);
    _offersChanged.Send();
  });

  for (const char* type : {"update_gift", "update_iap_gift"}) {
    on(type, [this](const GiftData& gift) { SetGift(gift); });
  }
  on("add_iap_gift", [this](const GiftData& gift) { return AddGiftAsync(gift); });
  on("remove_iap_gift", [this](const GiftData& gift) {
    std::erase(_gifts, FindGift(gift.name));
    _offersChanged.Send();
  });
}

void PurchaseDataSource::SetData(Data data) {
  auto take = [this](auto& list, auto& held) {
    if (!list) return;
    BindPrices(*list);
    held.Set(std::move(list));
  };
  take(data.coins, _coins);
  take(data.gems, _gems);
  take(data.items, _items);
  if (data.subscription_cards) {
    for (SubscriptionCard& card : *data.subscription_cards) BindPrices(card.product_infos);
    _subscriptions.Set(std::move(data.subscription_cards));
  }
  if (data.sale) _sales = *data.sale;
  if (data.shop_end_time) _shopEndTime.Set(*data.shop_end_time);

  if (data.promotions) {
    for (auto& [name, products] : *data.promotions) BindPrices(products);
  }
  _promotionProductGroups = std::move(data.promotions);
  _offersChanged.Send();
}

auto PurchaseDataSource::Coins() const -> List<StoreProductInfo> { return OnceThere(_coins); }
auto PurchaseDataSource::Gems() const -> List<StoreProductInfo> { return OnceThere(_gems); }
auto PurchaseDataSource::Items() const -> List<StoreProductInfoV1> { return OnceThere(_items); }
auto PurchaseDataSource::Subscriptions() const -> List<SubscriptionCard> { return OnceThere(_subscriptions); }

Stream<bool> PurchaseDataSource::IsSubscriberObservable() const {
  return _subscriptions.Values()
      .Map([](auto& cards) { return cards && std::ranges::any_of(*cards, &SubscriptionCard::subscribing); })
      .Distinct();
}

Stream<int64_t> PurchaseDataSource::ObserveSaleLeft() const {
  return _shopEndTime.Values()
      .Map([](int64_t end) { return core::Utils::ServerTime().ObserveLeft(end); })
      .Switch();
}

Stream<bool> PurchaseDataSource::IsStorePromotion() const {
  return ObserveSaleLeft().Map([](int64_t left) { return left > 0; }).Distinct();
}

Stream<int64_t> PurchaseDataSource::StorePromotionTimeLeft() const {
  return ObserveSaleLeft().Filter([](int64_t left) { return left > 0; });
}

PurchaseDataSource::Gift PurchaseDataSource::FindGift(std::string_view name) const {
  auto found = std::ranges::find(_gifts, name, &GiftData::name);
  return found == _gifts.end() ? nullptr : *found;
}

void PurchaseDataSource::SetGift(const GiftData& gift) {
  auto place = std::ranges::find(_gifts, gift.name, &GiftData::name);
  (place == _gifts.end() ? _gifts.emplace_back() : *place) = std::make_shared<GiftData>(gift);
  _offersChanged.Send();
}

Task<> PurchaseDataSource::AddGiftAsync(GiftData gift) {
  if (!_promotionProductGroups || !_promotionProductGroups->contains(gift.iap_item_group)) {
    co_return LogWarning("PurchaseDataSource", "no promotion product group: {}", gift.iap_item_group);
  }
  if (gift.end_time > 0 && core::Utils::ServerTime().Left(gift.end_time) < 1) {
    co_return LogWarning("PurchaseDataSource", "promotion time is over. {}  {}", gift.name, gift.end_time);
  }
  if (gift.add_to_entrance) Listener->AddPromotionEntrance(gift.name);
  SetGift(gift);
  co_await Listener->ShowPromotionWindow(gift.name);
}

Stream<bool> PurchaseDataSource::HasBankruptGift() const {
  return _offersChanged.StartWith({})
      .Map([this] { return FindGift("bankrupt_offer") != nullptr; })
      .Distinct();
}

Stream<PurchaseDataSource::Gift> PurchaseDataSource::HasPromotionEntrance() const {
  auto floating = [this]() -> Gift {
    auto found = std::ranges::find_if(_gifts, &GiftData::add_to_floating);
    return found == _gifts.end() ? nullptr : *found;
  };
  return _offersChanged.StartWith({}).Map(floating).Distinct();
}

Stream<std::optional<PurchaseGiftData>> PurchaseDataSource::ObservePromotionGiftData(std::string name) const {
  return _offersChanged.StartWith({}).Map([this, name]() -> std::optional<PurchaseGiftData> {
    Gift gift = FindGift(name);
    if (!gift || !_promotionProductGroups) return std::nullopt;
    PurchaseGiftData data{.EndTime = gift->end_time, .metadata = gift->metadata};
    auto group = _promotionProductGroups->find(gift->iap_item_group);
    if (group != _promotionProductGroups->end()) data.Infos = group->second;
    return data;
  });
}

net::RunFromServerCallbacks PurchaseDataSource::CallbacksFor(const std::string& productId,
                                                             IPurchaseListener::Payment payment) {
  Scope::Enter own(GetScope());  // whoever has asked may be gone before the answer
  return net::RunFromServerCallbacks()
      .OutliveScenes()
      .On("purchase_completed", [=, this] { Listener->OnPurchaseCompleted(productId, payment); })
      .On("change_balance",
          [this](const net::BalanceData& data) { return Listener->ShowBalanceResult(data); })
      .On("change_assets",
          [this](const account::ChangeAssetsData& data) { return Listener->ChangeAssets(data); })
      .On("render_vip_up_reward",
          [this](const VipUpRewardData& data) { return Listener->ShowVipUpReward(data.vip_up_reward); })
      .OnSucceededEventsCompleted([=, this] { Listener->OnPurchaseEventsCompleted(productId); })
      .OnFailed([=, this] { Listener->OnPurchaseError(productId); });
}

void PurchaseDataSource::PostReceipt(std::string productId, std::string receipt,
                                     std::string purchaseInfoJson) {
  _receipts = PostAsync(_receipts, std::move(productId), std::move(receipt), std::move(purchaseInfoJson), 0);
}

Task<> PurchaseDataSource::PostAsync(Task<> before, std::string productId, std::string receipt,
                                     std::string purchaseInfoJson, int failures) {
  co_await before.WhenEnded();
  auto retry = [=, this]() -> Task<> {
    if (failures == 0 && !_errorNotice.IsRunning()) _errorNotice = Listener->ShowPurchaseErrorRetry();
    if (failures == 0) co_await _errorNotice.WhenEnded();
    co_await Seconds(std::min(firstPause * std::pow(2, failures), longestPause));
    _receipts = PostAsync(_receipts, productId, receipt, purchaseInfoJson, failures + 1);
  };
  co_await _httpClient.RunFromServerAsync(
      {.api = "/iap_purchases/process_iap",
       .httpMethod = "POST",
       .parameters = {{"receipt", receipt}, {"purchase_info", purchaseInfoJson}},
       .isBusy = failures == 0},
      CallbacksFor(productId, IPurchaseListener::Payment::Receipt).OverrideErrorHandle({*this, retry}));
}

void PurchaseDataSource::FreePurchase(std::string productId, std::string purchaseInfoJson) {
  auto fail = [=, this] { Listener->OnPurchaseError(productId); };
  _httpClient
      .RunFromServerAsync({.api = "/iap_purchases/free",
                           .httpMethod = "POST",
                           .parameters = {{"product_id", productId}, {"purchase_info", purchaseInfoJson}},
                           .isSentOnce = true},
                          CallbacksFor(productId, IPurchaseListener::Payment::Free).OnError({*this, fail}))
      .Forget();
}

}  // namespace tidewheel::store
