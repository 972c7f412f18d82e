#include "store/purchase_data_source.h"

#include <algorithm>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"

namespace tidewheel::store {
namespace {

struct UpdatePromotionGroupData {
  std::string iap_item_group;
  std::vector<PromotionProductInfo> infos;
};
BOOST_DESCRIBE_STRUCT(UpdatePromotionGroupData, (), (iap_item_group, infos))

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

PurchaseDataSource::PurchaseDataSource(net::EventHandleMethodMap& events,
                                       Lazy<account::InventoryDataSource> inventory,
                                       shell::LobbyNodeDataSource& lobbyNodes,
                                       shell::GameObjectFactory& objects,
                                       std::vector<CustomPromotionWindow*> customWindows)
    : _inventory(inventory),
      _lobbyNodes(lobbyNodes),
      _objects(objects),
      _customWindows(std::move(customWindows)) {
  auto on = [&](const char* type, auto handler) { events.Register(type, {*this, handler}); };
  for (const char* type : {"set_purchase_data", "update_purchase_data"}) {
    on(type, [this](const Data& data) {
      _coins.Take(data.coins);
      _gems.Take(data.gems);
      _items.Take(data.items);
      _subscriptions.Take(data.subscription_cards);
      _sales.Take(data.sale);
      _shopEndTime.Take(data.shop_end_time);
      SetGroups(data.promotions);
    });
  }
  on("update_promotion_group",
     [this](const UpdatePromotionGroupData& data) { SetGroup(data.iap_item_group, data.infos); });

  for (const char* type : {"update_gift", "update_iap_gift"}) {
    on(type, [this](const GiftData& gift) { UpdateGiftAsync(gift).Forget(); });
  }
  on("add_iap_gift", [this](const GiftData& gift) { return AddGiftAsync(gift); });
  on("remove_iap_gift", [this](const GiftData& gift) {
    if (!IsNewest(_ofGift[gift.name])) return;
    std::erase(_gifts, FindGift(gift.name));
    _offersChanged.Send();
  });
}

// In doubt, it asks: who asks for the inventory may get all that the store tells as well.
bool PurchaseDataSource::IsNewest(net::Newest& told, const net::Booking& event) {
  const bool isNewest = told.Take(event);
  if (told.IsUnclear()) _inventory->AskAgain();
  return isNewest;
}

// Those that were told by themselves since stay. They come with the whole catalogue.
void PurchaseDataSource::SetGroups(std::optional<Groups> groups) {
  if (!IsNewest(_allGroups)) return;
  for (auto& [name, told] : _ofGroup) {
    if (IsNewest(told)) continue;
    if (!groups) groups.emplace();
    (*groups)[name] = std::move((*_promotionProductGroups)[name]);
  }
  _promotionProductGroups = std::move(groups);
  _offersChanged.Send();
}

void PurchaseDataSource::SetGroup(const std::string& name, std::vector<PromotionProductInfo> products) {
  if (!IsNewest(_ofGroup.try_emplace(name, _allGroups).first->second)) return;
  if (!_promotionProductGroups) _promotionProductGroups.emplace();
  (*_promotionProductGroups)[name] = std::move(products);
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

// An event may be older than the one that has just taken this offer away. So it is back only when the server
// has been asked, and has told nothing newer of it.
Task<> PurchaseDataSource::UpdateGiftAsync(GiftData gift) {
  const net::Booking event = net::Booking::OfTelling();
  net::Newest& told = _ofGift[gift.name];
  if (!IsNewest(told, event)) co_return;
  if (told.IsUnclear() && !FindGift(gift.name)) {
    co_await _inventory->AskAgain().WhenEnded();
    if (!told.Take(event)) co_return;
  }
  SetGift(gift);
}

void PurchaseDataSource::SetGift(const GiftData& gift) {
  auto place = std::ranges::find(_gifts, gift.name, &GiftData::name);
  (place == _gifts.end() ? _gifts.emplace_back() : *place) = std::make_shared<GiftData>(gift);
  _offersChanged.Send();
}

Task<> PurchaseDataSource::AddGiftAsync(GiftData gift) {
  if (!_promotionProductGroups || !_promotionProductGroups->contains(gift.iap_item_group)) {
    co_return LogWarning(LogName(), "no promotion product group: {}", gift.iap_item_group);
  }
  if (gift.end_time > 0 && core::Utils::ServerTime().Left(gift.end_time) < 1) {
    co_return LogWarning(LogName(), "promotion time is over. {}  {}", gift.name, gift.end_time);
  }
  if (IsNewest(_ofGift[gift.name])) SetGift(gift);
  if (!FindGift(gift.name)) co_return;  // it has been taken away since
  if (gift.add_to_entrance) AddPromotionEntrance(gift.name);
  co_await ShowPromotionWindow(gift.name);
}

void PurchaseDataSource::AddPromotionEntrance(const std::string& name) {
  constexpr const char* pages = "page_container";
  if (_lobbyNodes.Contains(name)) return LogWarning(LogName(), "already has node with name {}", name);
  if (!_lobbyNodes.Contains(pages)) {
    _lobbyNodes.InsertNode(0, {pages, shell::LobbyNodeType::Default, "loop_scroll_container"});
  }
  _lobbyNodes.AddNode({name, shell::LobbyNodeType::PromotionEntrance, pages});
}

Task<> PurchaseDataSource::ShowPromotionWindow(std::string name) {
  auto custom = std::ranges::find(_customWindows, name, &CustomPromotionWindow::name);
  return custom == _customWindows.end()
             ? _objects.ShowCoveringTaskAsync(name, {}, net::SystemStatus::Type::None)
             : (*custom)->showAsync();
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

}  // namespace tidewheel::store
