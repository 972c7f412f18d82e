#include "account/install_account.h"

#include "account/current_user_listener.h"
#include "account/items/asset_view.h"
#include "account/items/assets_view.h"
#include "account/levels/add_exp_manager.h"
#include "account/levels/current_user_level_exp_view.h"
#include "account/levels/unlock_new_game_window.h"
#include "account/levels/vip_grade_view.h"
#include "account/money/balance_top_bar.h"
#include "account/money/balance_views.h"
#include "account/money/currency_represent_view.h"
#include "engine/object/scene_reader.h"

namespace tidewheel::account {

void InstallAccount(Container& game) {
  game.Bind<CurrentUserListener>()
      .As<ICurrentUserBalanceListener, ICurrentUserVipListener, INotEnoughListener_Item,
          ICurrentUserListener>();
  game.Bind<CurrentUserInfo>();
  game.Bind<CurrentUserBalance>().As<net::ICurrentUserBalance>();
  game.Bind<CurrentUserLevelExp>();
  game.Bind<CurrentUserVip>();
  game.Bind<InventoryDataSource>();
  game.Bind<AssetInfoDataSource>();
  game.Bind<AssetProvider>();
  game.Bind<CurrentUser>().As<shell::IPlayer, net::ICurrentUser>().AtStart();
  game.Bind<CurrencyConfig>().AtStart();
  game.Bind<AddExpManager>().AtStart();
}

void AddAccountTypes(Types& types) {
  types.Add<AssetView, AssetView_Info, AssetsTextView, AssetsView, BalanceTopBar, CurrencyRepresentView,
            CurrentUserCoinView, CurrentUserGemView, CurrentUserLevelExpView, CurrentUserTypeBalanceView,
            LevelUpWindow, UnlockNewGameWindowV1, VipGradeView>();
}

}  // namespace tidewheel::account
