#pragma once

#include <map>
#include <memory>

#include "account/current_user.h"
#include "engine/platform/preferences.h"
#include "engine/stream/property.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/bridges/purchase_service.h"
#include "shell/bridges/reports/attribution_manager.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "store/products.h"

namespace tidewheel::store {

// The content's "store/PurchaseSettings".
struct PurchaseSettings {
  bool enableRerOda = false;  // whether there may be channels beside the phone's store
};
BOOST_DESCRIBE_STRUCT(PurchaseSettings, (), (enableRerOda))

// Where every purchase begins. It goes on when whoever has asked for it is gone. BuyAsync, in the source
// file, is how money becomes coins.
class PurchaseManager : public Scoped {
 public:
  PurchaseManager(net::SystemStatus& systemStatus, account::CurrentUser& currentUser,
                  shell::DialogWindow::Factory& dialogs, shell::GameObjectFactory& objects,
                  net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                  shell::IPurchaseService& phone, shell::AttributionManager& attribution,
                  Preferences& preferences, const PurchaseSettings& settings);

  // In the phone's store; where there are other channels, the player chooses first. `onPurchaseCompleted`
  // runs when the server accepts it. True when he has all that it brings; false when he hasn't paid, or the
  // server has refused. It ends as cancelled when he closes what lies before the phone's store, or pays by
  // another channel.
  Task<bool> PurchaseAsync(ProductInfo info, Handler<void()> onPurchaseCompleted = {});
  // In the phone's store, in place of the one that he has; empty: none.
  Task<bool> SubscriptionAsync(ProductInfo info, std::string oldSku) {
    return BuyAsync(std::move(info), std::move(oldSku), {});
  }
  bool OpenSubscription() const { return _offered && _offered->open_subscription; }  // whether any are sold
  // A pack that he has bought often enough.
  void FreePurchase(const ProductInfo& info);

  // What the player is to read: now, then when it changes.
  Stream<std::string> PriceObservable(const ProductInfo& info) const;

  // Shows a gain, and gives it to the player.
  Task<> RenderFreeWheelBonus(WheelBonusData data);

 private:
  enum class Answer { None, Accepted, Refused, RefusedInSilence };

  void Init(InitPurchaseData data);
  Task<> StartPhoneAsync();
  Task<bool> IsPhoneReadyAsync();
  const shell::StoreProduct* FindProduct(const std::string& id) const;

  bool HasChoiceOfChannels() const;
  bool IsPaying() const { return !_paying.expired(); }
  Task<bool> PayByNativeAsync(ProductInfo info, Handler<void()> onPurchaseCompleted);
  // `subscription` is the one before, or empty; none for a pack, which alone has a record for the server.
  Task<bool> BuyAsync(ProductInfo info, std::optional<std::string> subscription,
                      Handler<void()> onPurchaseCompleted);
  void Remember(const ProductInfo& info);
  std::vector<std::string> Products() const;
  bool IsOfAnother(const std::string& product) const;
  bool SetAside(const std::string& product);
  bool IsOpen(const shell::StoreCharge& charge) const;
  bool Fail(const char* title, const std::string& reason);
  // `isAwaited`: he has just paid it.
  Task<Answer> RedeemAsync(shell::StoreCharge charge, Handler<void()> onPurchaseCompleted,
                           bool isAwaited = false);
  Task<Answer> PostReceiptAsync(Task<Answer> before, shell::StoreCharge charge,
                                Handler<void()> onPurchaseCompleted, bool isFirst, bool isAwaited);
  void Confirm(const shell::StoreCharge& charge);

  net::RunFromServerCallbacks ShowGains();
  Task<> ShowBalanceResult(net::BalanceData data);
  Task<> ShowVipUpReward(BalanceDataWithMessage data);
  Task<> ShowAssetsAsync(net::Assets assets);
  Task<> ShowWheelsAsync(WheelBonusData data);

  net::SystemStatus& _systemStatus;
  account::CurrentUser& _currentUser;
  shell::DialogWindow::Factory& _dialogs;
  shell::GameObjectFactory& _objects;
  net::EventQueueHttpClient& _httpClient;
  shell::IPurchaseService& _phone;
  shell::AttributionManager& _attribution;
  Preferences& _preferences;
  const PurchaseSettings& _settings;

  std::optional<InitPurchaseData> _offered;  // once the server has said it
  Property<bool> _isPhoneReady;
  std::weak_ptr<Subscription> _paying;                  // while he is in the phone's store
  Task<Answer> _receipts;                               // the last of them
  std::map<std::string, shell::StoreCharge> _ofOthers;  // by product: they wait for who has paid
  Task<> _errorNotice;
};

}  // namespace tidewheel::store
