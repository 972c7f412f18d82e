#pragma once

#include "engine/controls/button.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/games/download_view.h"

namespace tidewheel::fishing {

// The game's tile in the lobby: a tap downloads it, or enters its first level.
class FishingEntrance : public Component {
 private:
  void Created() override;
  void Started() override;
  void OnClick();

  Ref<shell::DownloadView> _DownloadView;
  Ref<Button> _Button;
  Injected<shell::GameInfoDataSource> _games;
  Injected<shell::GameEntranceManager> _entrance;

  BOOST_DESCRIBE_CLASS(FishingEntrance, (Component), (), (), (_DownloadView, _Button, _games, _entrance))
};

}  // namespace tidewheel::fishing
