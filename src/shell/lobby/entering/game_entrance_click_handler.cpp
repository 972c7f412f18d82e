#include "shell/lobby/entering/game_entrance_click_handler.h"

#include <algorithm>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "shell/lobby/nodes/node_view.h"
#include "widgets/time/time_left.h"

namespace tidewheel::shell {

void GameEntranceClickHandler::OnClick(const std::string& game) {
  auto info = _games->GetLobbyGameInfo(game);
  if (!info) return;
  const auto& levels = info->game_levels;
  if (!levels.empty() && _catalog->Has(ContentKind::Template, "games/" + game + "/game_entrance"))
    return _entrance->Enter(game, levels[0]);
  auto show = [info, &manager = *_entrance](Component& window) {
    ShowNode(window.GetObject(), info->name);
    const int64_t openUntil = std::max(info->experience_until, info->public_until);
    if (core::Utils::ServerTime().Now() >= openUntil) return;
    auto closeIfLocked = [&window, &manager, info] {
      if (manager.IsLevelLock(*info)) window.GetObject().Destroy();
    };
    widgets::CountDownTo(openUntil, {}, {window, closeIfLocked}).EndWith(window);
  };
  _factory->ShowTaskAsync<Component>(info->IsRoom ? RoomListOf(game) : "lobby/level_selection", show)
      .Forget();
}

// The game's own, unless the server or the content has one under the name that servers know it by.
std::string GameEntranceClickHandler::RoomListOf(const std::string& game) const {
  std::string name = "RoomListWindow_" + game;
  return _catalog->Has(ContentKind::Template, _names->Get(name)) ? name : "games/" + game + "/room_list";
}

}  // namespace tidewheel::shell
