#include "shell/lobby/entering/game_entrance_click_handler.h"

#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

void GameEntranceClickHandler::OnClick(std::string game) { OpenAsync(std::move(game)).Forget(); }

Task<> GameEntranceClickHandler::OpenAsync(std::string game) {
  auto info = _games->GetLobbyGameInfo(game);
  if (!info) co_return;
  const auto& levels = info->game_levels;
  if (!levels.empty() && _catalog->Has(ContentKind::Template, "games/" + game + "/game_entrance"))
    co_return _entrance->Enter(game, levels[0]);
  std::string window = info->IsRoom ? RoomListOf(game) : "lobby/level_selection";
  Ref<Object> made = co_await _factory->CreateTaskAsync(window);
  if (made) ShowNode(*made, game);
}

// The game's own, unless the server or the content has one under the name that servers know it by.
std::string GameEntranceClickHandler::RoomListOf(const std::string& game) const {
  std::string name = "RoomListWindow_" + game;
  return _catalog->Has(ContentKind::Template, _names->Get(name)) ? name : "games/" + game + "/room_list";
}

}  // namespace tidewheel::shell
