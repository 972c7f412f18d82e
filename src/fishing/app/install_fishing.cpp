#include "fishing/app/install_fishing.h"

#include "fishing/app/fishing_entrance.h"
#include "fishing/app/fishing_game_controller.h"
#include "fishing/app/seat_balance_view.h"
#include "shell/scenes/failed_game_start.h"
#include "shell/scenes/game_leave_manager.h"

namespace tidewheel::fishing {

void FishingGameInstaller::Install(Container& scene) {
  shell::InstallGameSession(scene);
  if (!scene.Has<shell::GameInfo>()) scene.Bind<shell::FailedGameStart>();
}

void AddBridgeTypes(Types& types) {
  types.Add<FishingEntrance, FishingGameController, FishingGameInstaller, SeatBalanceView>();
}

}  // namespace tidewheel::fishing
