#include "store/install_store.h"

#include "engine/content/catalog.h"
#include "engine/object/type_of.h"
#include "store/free_coin_manager.h"
#include "store/pei_qr_window.h"
#include "store/purchase_data_source.h"
#include "store/purchase_free_wheel_bonus.h"
#include "store/purchase_manager.h"
#include "store/purchase_result_window.h"
#include "store/qr_pei_window.h"

namespace tidewheel::store {

void InstallStore(Container& game) {
  constexpr const char* settings = "store/PurchaseSettings";
  auto& catalog = game.Get<Catalog>();
  game.BindValue(FromJson<PurchaseSettings>(
      catalog.Has(ContentKind::Data, settings) ? catalog.GetData(settings) : Json()));

  game.Bind<PurchaseDataSource>().AtStart();
  game.Bind<PurchaseManager>().AtStart();
  game.Bind<PayManager>().AtStart();
  game.Bind<FreeCoinManager>().AtStart();
}

void AddStoreTypes(Types& types) {
  types.Add<BonusGameWheelBase, BonusGameWheelItem, PeiQRWindow, PurchaseFreeWheelBonus, PurchaseResultWindow,
            QRPeiWindow, VipUpRewardWindow>();
}

}  // namespace tidewheel::store
