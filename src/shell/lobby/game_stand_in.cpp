#include "shell/lobby/game_stand_in.h"

#include "core/localize_manager.h"
#include "net/install_net.h"
#include "shell/bridges/install_bridges.h"

namespace tidewheel::shell {

void GameStandIn::Install(Container& scene) {
  net::InstallGameSession(scene);
  InstallGameWebPages(scene);
}

void GameStandIn::Created() {
  if (_game) ShowNode(*machine, _game->name);
  if (_level) level->SetText(core::Localized(_level->Name));
  leave->Clicked().Subscribe([this] { _session->Leave(); }).EndWith(*this);
}

}  // namespace tidewheel::shell
