#pragma once

#include "engine/controls/button.h"
#include "engine/object/context.h"
#include "engine/ui/text.h"
#include "net/game_sync_service.h"
#include "shell/lobby/game_info.h"
#include "shell/lobby/initialize_game_data.h"
#include "shell/lobby/node_view.h"

namespace tidewheel::shell {

// Stands for a game that isn't there yet: shows which one the player has entered, and lets him leave.
class GameStandIn : public Component, public Installer {
 public:
  void Install(Container& scene) override;

 private:
  void Created() override;

  Ref<Object> machine;
  Ref<Text> level;
  Ref<Button> leave;
  InjectedIfBound<GameInfo> _game;
  InjectedIfBound<GameLevelInfo> _level;
  Injected<net::GameSyncService> _session;

  BOOST_DESCRIBE_CLASS(GameStandIn, (Component), (), (), (machine, level, leave, _game, _level, _session))
};

}  // namespace tidewheel::shell
