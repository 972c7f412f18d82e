#include "slots/framework/install_slots.h"

#include "slots/framework/auto_spin_manager.h"
#include "slots/framework/bet_manager.h"
#include "slots/framework/cache_mode_manager_boost.h"
#include "slots/framework/fast_spin_manager.h"
#include "slots/framework/game_leave_manager.h"
#include "slots/framework/game_manager.h"

namespace tidewheel::slots {
namespace {

class ConfirmInfoSetterEmpty : public IConfirmInfoSetter, public Scoped {
 public:
  void Set(Json&, const SpinResult&) override {}
};

}  // namespace

void InstallSlots(Container& game) {
  game.Bind<GameCommonDataSource>().AtStart();
  game.BindFrom<net::SessionLimits>(
      [](Container& found) { return &found.Get<GameCommonDataSource>().Limits(); });
}

void InstallSpinFlow(Container& scene) {
  scene.BindValue(SpinResultProcessor(scene.Get<shell::GameInfo>().OldName()));
  scene.Bind<CacheModeManagerBoost>().As<ICacheModeManager>().IfMissing();
  scene.Bind<ConfirmInfoSetterEmpty>().As<IConfirmInfoSetter>().IfMissing();
  scene.Bind<GameDataSource>();
  scene.Bind<FastSpinManager>().As<IFastSpinManager>();
  scene.Bind<GameManager>();
  scene.Bind<AutoSpinManager>();
}

void InstallSlotsGame(Container& scene) {
  InstallSpinFlow(scene);
  scene.Bind<BetManager>();
  scene.Bind<GameLeaveManager>().AtStart();
}

}  // namespace tidewheel::slots
