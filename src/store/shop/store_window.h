#pragma once

#include "engine/controls/tab_bar.h"
#include "store/purchase_data_source.h"
#include "store/shop/purchase_list.h"
#include "store/shop/subscription_card_list.h"

namespace tidewheel::store {

// The store: a tab for each kind of product, and the sale while there is one.
class StoreWindow : public Component {
 public:
  class Factory;

  // Without subscriptions there is no tab for them: it opens on the first.
  void Set(StoreProductType defaultTab);

 private:
  void Started() override;
  StoreProductType CurrentTab() const;
  void SelectTab(int index);
  void ShowPromotion(bool isPromotion);

  Ref<TabBar> tabs;
  Ref<PurchaseList> coinList, gemList;
  Ref<PurchaseList_Item> itemList;
  Ref<SubscriptionCardList> subscriptionCardList;
  Ref<Text> title;
  Ref<Text> promotionTimeLeft;  // its parent shows during a sale only
  Ref<Object> bankruptEntrance;
  Ref<Object> emptyHint;  // while the tab has nothing
  Injected<PurchaseDataSource> _source;
  Injected<PurchaseManager> _purchaseManager;

  Subscription _currentTab;

  BOOST_DESCRIBE_CLASS(StoreWindow, (Component), (), (),
                       (tabs, coinList, gemList, itemList, subscriptionCardList, title, promotionTimeLeft,
                        bankruptEntrance, emptyHint, _source, _purchaseManager))
};

class StoreWindow::Factory : public Scoped {
 public:
  struct Settings {
    bool useStoreWindowV = true;  // a standing screen gets a window of its own
  };
  Factory(shell::GameObjectFactory& objects, const Settings& settings)
      : _objects(objects), _settings(settings) {}

  // When the screen turns, the other window takes its place, on the same tab.
  void Create(StoreProductType product = StoreProductType::Coin);

 private:
  bool WantsStanding() const;
  Task<> ReplaceWhenTurnedAsync(Ref<StoreWindow> window, bool isStanding);

  shell::GameObjectFactory& _objects;
  const Settings& _settings;
};

}  // namespace tidewheel::store
