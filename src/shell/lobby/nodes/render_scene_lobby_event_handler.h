#pragma once

#include "net/events/newest.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/lobby/nodes/lobby_node_data_source.h"

namespace tidewheel::shell {

// The event "render_scene_lobby" brings the games and the lobby that they lie in, all anew.
class RenderSceneLobbyEventHandler : public Scoped {
 public:
  RenderSceneLobbyEventHandler(net::EventHandleMethodMap& events, GameInfoDataSource& games,
                               LobbyNodeDataSource& nodes);

 private:
  net::Newest _told;
};

}  // namespace tidewheel::shell
