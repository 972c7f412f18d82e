/*
 * Makes the store's windows known to the rest of the game. `InstallShop` puts the window factory,
 * its settings and `StoreWindows` in the container, and `AddShopTypes` registers the components
 * that scenes may name.
 */
#include "store/shop/install_shop.h"

#include "engine/object/type_of.h"
#include "store/shop/free_coin_collector.h"
#include "store/shop/inventory_views.h"
#include "store/shop/promotion_window.h"
#include "store/shop/store_entrance.h"
#include "store/shop/store_windows.h"
#include "store/shop/vip_table_window.h"
#include "store/shop/vip_views.h"

namespace tidewheel::store {

void InstallShop(Container& game) {
  game.BindValue(StoreWindow::Factory::Settings());
  game.Bind<StoreWindow::Factory>();
  // Account and shell code ask for their own interfaces, and so needn't know this class.
  game.Bind<StoreWindows>().As<account::IStoreWindows, shell::ISubscriptions>();
}

void AddShopTypes(Types& types) {
  // A new component of this folder has to be added here before a scene can name it.
  types
      .Add<BankruptOfferMetaView, FloatingGiftEntranceView, FreeCoinCollectorCommon, FreeCoinCollectorLobby,
           FreeCoinCollectorStore, InventoryItemAmountView, InventoryListItemView, InventoryListView,
           InventoryWindow, PromotionItem, PromotionWindow, PurchaseList, PurchaseList_Item, PurchaseListItem,
           PurchaseListItem_Item, StoreEntrance, StoreEntranceView, StoreVipController, StoreWindow,
           SubscriptionCardItem, SubscriptionCardList, VipInfoMessage, VipTableItemView, VipTableWindow>();
}

}  // namespace tidewheel::store
