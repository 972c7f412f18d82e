#include "store/bonus/install_bonus.h"

#include "engine/object/type_of.h"
#include "store/bonus/daily_wheel_bonus_double_window.h"
#include "store/bonus/daily_wheel_bonus_renderer.h"
#include "store/bonus/redeem_code.h"

namespace tidewheel::store {

void InstallBonus(Container& game) { game.Bind<DailyWheelBonusRenderer>(); }

void AddBonusTypes(Types& types) {
  types.Add<DailyWheelBonusDoubleWindow, DailyWheelBonusGame, DailyWheelBonusWheels, InputRedeemCodePanel,
            RedeemCodeEntry, RedeemQRCodeWindow>();
}

}  // namespace tidewheel::store
