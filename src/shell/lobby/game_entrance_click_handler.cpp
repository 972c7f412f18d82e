/*
 * Opens the window that leads into a clicked game: the game's own room list if it is played in
 * rooms, else the common level selection, in its "_v" form on a standing screen. An unknown game
 * opens nothing.
 */
#include "shell/lobby/game_entrance_click_handler.h"

#include "engine/ui/stage.h"
#include "shell/lobby/node_view.h"

namespace tidewheel::shell {

void GameEntranceClickHandler::OnClick(std::string game) { OpenAsync(std::move(game)).Forget(); }

Task<> GameEntranceClickHandler::OpenAsync(std::string game) {
  auto info = _games->GetLobbyGameInfo(game);
  if (!info) co_return;
  std::string window = "lobby/level_selection";
  if (!Stage::Get().GetScreen().IsLandscape().Current()) window += "_v";
  if (info->IsRoom) window = "games/" + game + "/room_list";
  Ref<Object> made = co_await _factory->CreateTaskAsync(window, net::SystemStatus::Type::All);
  if (made) ShowNode(*made, game);
}

}  // namespace tidewheel::shell
