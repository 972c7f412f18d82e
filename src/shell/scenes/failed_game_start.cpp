#include "shell/scenes/failed_game_start.h"

#include "core/text/localize_manager.h"

namespace tidewheel::shell {

void FailedGameStart::Initialize() {
  _dialogs
      .CreateForceOkAsync("", core::Localized("game_not_started"), core::Localized("quit"),
                          {*this, [this] { GoBack(); }})
      .Forget();
}

void FailedGameStart::GoBack() {
  if (_session.GameSessionId().empty()) {
    _scenes.LoadAsync("Lobby").Forget();
  } else {
    _session.Leave();
  }
}

}  // namespace tidewheel::shell
