/*
 * Sets up a scene that stands for a game: Install adds the game session and web pages to its
 * container, and Created shows the machine and level, each only if bound.
 */
#include "shell/lobby/game_stand_in.h"

#include "core/localize_manager.h"
#include "shell/bridges/install_bridges.h"
#include "shell/game_leave_manager.h"

namespace tidewheel::shell {

void GameStandIn::Install(Container& scene) {
  InstallGameSession(scene);
  InstallGameWebPages(scene);
}

void GameStandIn::Created() {
  if (_game) ShowNode(*machine, _game->name);
  if (_level) level->SetText(core::Localized(_level->Name));
  leave->Clicked().Subscribe([this] { _session->Leave(); }).EndWith(*this);
}

}  // namespace tidewheel::shell
