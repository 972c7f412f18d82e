#pragma once

#include <memory>

#include "engine/inject/container.h"
#include "engine/stream/property.h"
#include "net/calls/event_queue_http_client.h"
#include "store/products.h"

namespace tidewheel::store {

// Who shows the player what the server says about purchases. The events behind a task wait for it.
class IPurchaseListener {
 public:
  virtual ~IPurchaseListener() = default;

  virtual void Init(const InitPurchaseData& data) = 0;
  virtual LocalizedPrice ObserveLocalizedPrice(const std::string& productId) = 0;
  // A receipt had no answer. It is sent again when this has ended, however that is.
  virtual Task<> ShowPurchaseErrorRetry() = 0;

  // These show a gain, and give it to the player.
  virtual Task<> ChangeAssets(account::ChangeAssetsData data) = 0;
  virtual Task<> ShowBalanceResult(net::BalanceData data) = 0;
  virtual Task<> ShowVipUpReward(BalanceDataWithMessage data) = 0;
  virtual Task<> RenderFreeWheelBonus(WheelBonusData data) = 0;

  // The server has accepted a receipt, or given a free pack.
  enum class Payment { Receipt, Free };
  virtual void OnPurchaseCompleted(const std::string& productId, Payment payment) = 0;
  virtual void OnPurchaseError(const std::string& productId) = 0;
  virtual void OnPurchaseEventsCompleted(const std::string& productId) = 0;

  virtual Task<> ShowPromotionWindow(std::string name) = 0;
  virtual void AddPromotionEntrance(const std::string& name) = 0;
};

// What the window of an offer shows.
struct PurchaseGiftData {
  std::vector<PromotionProductInfo> Infos;  // none when its group is unknown
  int64_t EndTime = 0;
  Json metadata;
};

// All that the store sells, as the server's events tell it; and the requests by which the player gets it.
class PurchaseDataSource : public Scoped, public IInitializable {
 public:
  PurchaseDataSource(net::EventHandleMethodMap& events, net::IEventQueueHttpClient& httpClient)
      : _eventMap(events), _httpClient(httpClient) {}
  void Initialize() override;

  Ref<IPurchaseListener> Listener;  // set before the first event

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
  const std::string& StorePromotionSales() const { return _sales; }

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

  // Sent until the server has answered. The player is told of the first error; then it goes on unseen, after
  // longer and longer pauses. One goes after the other.
  void PostReceipt(std::string productId, std::string receipt, std::string purchaseInfoJson);
  void FreePurchase(std::string productId, std::string purchaseInfoJson = {});

 private:
  struct Data;
  using Groups = std::map<std::string, std::vector<PromotionProductInfo>>;
  template <class Product>
  using Held = Property<std::optional<std::vector<Product>>>;

  void SetData(Data data);
  void BindPrices(auto& products);
  void SetGift(const GiftData& gift);
  Task<> AddGiftAsync(GiftData gift);
  Gift FindGift(std::string_view name) const;
  Stream<int64_t> ObserveSaleLeft() const;
  Task<> PostAsync(Task<> before, std::string productId, std::string receipt, std::string purchaseInfoJson,
                   int failures);
  net::RunFromServerCallbacks CallbacksFor(const std::string& productId, IPurchaseListener::Payment payment);

  net::EventHandleMethodMap& _eventMap;
  net::IEventQueueHttpClient& _httpClient;
  Held<StoreProductInfo> _coins, _gems;
  Held<StoreProductInfoV1> _items;
  Held<SubscriptionCard> _subscriptions;
  Property<int64_t> _shopEndTime;
  std::string _sales;
  std::optional<Groups> _promotionProductGroups;
  std::vector<Gift> _gifts;
  Signal _offersChanged;  // either of them
  Task<> _receipts;       // the last of them
  Task<> _errorNotice;
};
BOOST_DESCRIBE_STRUCT(PurchaseDataSource::GiftData, (),
                      (name, iap_item_group, add_to_floating, add_to_entrance, end_time, metadata))

}  // namespace tidewheel::store
