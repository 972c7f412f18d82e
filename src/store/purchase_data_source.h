#pragma once

#include <memory>

#include "engine/stream/property.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"
#include "shell/lobby/nodes/lobby_node_data_source.h"
#include "shell/resources/game_object_factory.h"
#include "store/products.h"

namespace tidewheel::store {

// Bound for an offer that is shown in a way of its own.
struct CustomPromotionWindow {
  std::string name;
  std::function<Task<>()> showAsync;
};

// What the window of an offer shows.
struct PurchaseGiftData {
  std::vector<PromotionProductInfo> Infos;  // none when its group is unknown
  int64_t EndTime = 0;
  Json metadata;
};

// All that the store sells, as the server's events tell it.
class PurchaseDataSource : public Scoped {
 public:
  PurchaseDataSource(net::EventHandleMethodMap& events, Lazy<account::InventoryDataSource> inventory,
                     shell::LobbyNodeDataSource& lobbyNodes, shell::GameObjectFactory& objects,
                     std::vector<CustomPromotionWindow*> customWindows);

  // Each sends the list that there is, once there is one, then each later one.
  template <class Product>
  using List = Stream<std::vector<Product>>;
  List<StoreProductInfo> Coins() const;
  List<StoreProductInfo> Gems() const;
  List<StoreProductInfoV1> Items() const;
  List<SubscriptionCard> Subscriptions() const;
  Stream<bool> IsSubscriberObservable() const;

  // The sale of the whole store: whether it runs, its seconds while there are any, and what it promises.
  Stream<bool> IsStorePromotion() const;
  Stream<int64_t> StorePromotionTimeLeft() const;
  const std::string& StorePromotionSales() const { return _sales.Current(); }

  // An offer. It stays until the server takes it away, also after its end.
  struct GiftData {
    std::string name;            // also that of its window
    std::string iap_item_group;  // its products
    bool add_to_floating = false, add_to_entrance = false;
    int64_t end_time = 0;  // 0: none
    Json metadata;
  };
  using Gift = std::shared_ptr<const GiftData>;

  // These send at once, then when that changes.
  Stream<bool> HasBankruptGift() const;
  Stream<Gift> HasPromotionEntrance() const;  // the first that floats, or none
  // At once, then whenever offers or their products may have changed. None when there is no such offer.
  Stream<std::optional<PurchaseGiftData>> ObservePromotionGiftData(std::string name) const;

 private:
  struct Data;
  using Groups = std::map<std::string, std::vector<PromotionProductInfo>>;
  using Tellings = std::map<std::string, net::Newest>;
  // Each has its own newest event, for what an event leaves out stays as it is.
  template <class T>
  struct Told : Property<T> {
    template <class New>
    void Take(std::optional<New> news) {
      if (news && newest.Take()) this->Set(std::move(*news));
    }
    net::Newest newest;
  };
  template <class Product>
  using Held = Told<std::optional<std::vector<Product>>>;

  bool IsNewest(net::Newest& told, const net::Booking& event = net::Booking::OfTelling());
  void SetGroups(std::optional<Groups> groups);
  void SetGroup(const std::string& name, std::vector<PromotionProductInfo> products);
  Task<> UpdateGiftAsync(GiftData gift);
  void SetGift(const GiftData& gift);
  Task<> AddGiftAsync(GiftData gift);
  Gift FindGift(std::string_view name) const;
  Stream<int64_t> ObserveSaleLeft() const;
  void AddPromotionEntrance(const std::string& name);
  Task<> ShowPromotionWindow(std::string name);

  Lazy<account::InventoryDataSource> _inventory;
  shell::LobbyNodeDataSource& _lobbyNodes;
  shell::GameObjectFactory& _objects;
  std::vector<CustomPromotionWindow*> _customWindows;
  Held<StoreProductInfo> _coins, _gems;
  Held<StoreProductInfoV1> _items;
  Held<SubscriptionCard> _subscriptions;
  Told<int64_t> _shopEndTime;
  Told<std::string> _sales;
  std::optional<Groups> _promotionProductGroups;
  std::vector<Gift> _gifts;
  net::Newest _allGroups;
  Tellings _ofGroup, _ofGift;  // by their names
  Signal _offersChanged;       // either of them
};
BOOST_DESCRIBE_STRUCT(PurchaseDataSource::GiftData, (),
                      (name, iap_item_group, add_to_floating, add_to_entrance, end_time, metadata))

}  // namespace tidewheel::store
