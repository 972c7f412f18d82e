#pragma once

#include "account/current_user.h"
#include "engine/platform/preferences.h"
#include "shell/bridges/reports/attribution_manager.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/nodes/lobby_node_data_source.h"
#include "shell/resources/game_object_factory.h"
#include "store/in_app_purchase_sdk.h"
#include "store/purchase_data_source.h"

namespace tidewheel::store {

// Where every purchase begins. It goes on when whoever has asked for it is gone.
class IPurchaseManager {
 public:
  virtual ~IPurchaseManager() = default;

  // In the phone's store; where there are other channels, the player chooses first.
  virtual void Purchase(const ProductInfo& info) = 0;
  // The same. `onPurchaseCompleted` runs when the server accepts it. True when the player has all that it
  // brings, false after a failure. Never ends when he pays by another channel, or walks away before the
  // store.
  virtual Task<bool> PurchaseAsync(ProductInfo info, Handler<void()> onPurchaseCompleted = {}) = 0;
  // In the phone's store. Who has only a device account reads a notice first.
  virtual void PayByNative(const std::string& productId) = 0;

  // In place of the one that he has; empty: none.
  virtual void Subscription(const std::string& sku, const std::string& oldSku) = 0;
  virtual bool OpenSubscription() const = 0;  // whether any are sold

  // For products that don't come with the catalogue.
  virtual void SetProductInfoLocalizePrice(ProductInfo& info) = 0;
};

// The content's "store/PurchaseSettings".
struct PurchaseSettings {
  bool enableRerOda = false;  // whether there may be channels beside the phone's store
};
BOOST_DESCRIBE_STRUCT(PurchaseSettings, (), (enableRerOda))

// Bound for an offer that is shown in a way of its own.
struct CustomPromotionWindow {
  std::string name;
  std::function<Task<>()> showAsync;
};

// Takes a purchase from the button to the balance.
class PurchaseManager : public IPurchaseManager,
                        public IPurchaseListener,
                        private InAppPurchaseSdk::IListener,
                        public Scoped {
 public:
  PurchaseManager(net::SystemStatus& systemStatus, PurchaseDataSource& source,
                  account::CurrentUser& currentUser, shell::LobbyNodeDataSource& lobbyNodes,
                  shell::DialogWindow::Factory& dialogs, shell::GameObjectFactory& objects,
                  std::vector<CustomPromotionWindow*> customWindows, net::IEventQueueHttpClient& httpClient,
                  shell::IPurchaseService& service, shell::AttributionManager& attribution,
                  Preferences& preferences, const PurchaseSettings& settings);

  void Purchase(const ProductInfo& info) override;
  Task<bool> PurchaseAsync(ProductInfo info, Handler<void()> onPurchaseCompleted = {}) override;
  void PayByNative(const std::string& productId) override;
  void Subscription(const std::string& sku, const std::string& oldSku) override {
    _sdk->Subscription(sku, oldSku);
  }
  bool OpenSubscription() const override { return _openSubscription; }
  void SetProductInfoLocalizePrice(ProductInfo& info) override {
    info.ObserveLocalizedPrice(ObserveLocalizedPrice(info.sku));
  }

  void Init(const InitPurchaseData& data) override;
  LocalizedPrice ObserveLocalizedPrice(const std::string& productId) override {
    return _sdk->ObserveLocalizePrice(productId);
  }
  Task<> ShowPurchaseErrorRetry() override;
  Task<> ChangeAssets(account::ChangeAssetsData data) override;
  Task<> ShowBalanceResult(net::BalanceData data) override;
  Task<> ShowVipUpReward(BalanceDataWithMessage data) override;
  Task<> RenderFreeWheelBonus(WheelBonusData data) override;
  void OnPurchaseCompleted(const std::string& productId, Payment payment) override;
  void OnPurchaseError(const std::string& productId) override { _purchaseError.Send(productId); }
  void OnPurchaseEventsCompleted(const std::string& productId) override {
    _purchaseEventsRunCompleted.Send(productId);
  }
  Task<> ShowPromotionWindow(std::string name) override;
  void AddPromotionEntrance(const std::string& name) override;

 private:
  void OnPurchaseStarted() override { _purchasingBusy = _systemStatus.EnterBusy(); }
  void OnPurchaseCompleted() override { _purchasingBusy.End(); }
  void OnPurchasePending(const std::string& productId, const std::string& receipt) override;
  void OnPurchaseError_NotInitialized() override;
  void OnPurchaseError_NoProduct() override;
  void OnPurchaseError_PurchaseFailed(const std::string& error) override;

  void Fail(std::string title, std::string message);
  bool HasChoiceOfChannels() const;
  Task<> ShowAssetsAsync(net::Assets assets);

  net::SystemStatus& _systemStatus;
  PurchaseDataSource& _source;
  account::CurrentUser& _currentUser;
  shell::LobbyNodeDataSource& _lobbyNodes;
  shell::DialogWindow::Factory& _dialogs;
  shell::GameObjectFactory& _objects;
  std::vector<CustomPromotionWindow*> _customWindows;
  net::IEventQueueHttpClient& _httpClient;
  shell::AttributionManager& _attribution;
  Preferences& _preferences;
  const PurchaseSettings& _settings;

  std::vector<std::string> _currentPays;
  PeiDescription _iapDescriptions;
  bool _openSubscription = false;
  tidewheel::Subscription _purchasingBusy;
  Signal _sdkPurchaseError;
  Subject<std::string> _purchaseCompleted, _purchaseEventsRunCompleted, _purchaseError;  // of products
  Owned<InAppPurchaseSdk> _sdk;
};

}  // namespace tidewheel::store
