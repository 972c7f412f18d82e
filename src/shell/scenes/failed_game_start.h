#pragma once

#include "net/session/game_sync_service.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// Tells the player that the game of this scene can't start, and leads him back. An installer binds it when it
// misses what its game needs.
class FailedGameStart : public Scoped, public IInitializable {
 public:
  FailedGameStart(net::GameSyncService& session, DialogWindow::Factory& dialogs, ISceneLoader& scenes)
      : _session(session), _dialogs(dialogs), _scenes(scenes) {}
  void Initialize() override;

 private:
  void GoBack();

  net::GameSyncService& _session;
  DialogWindow::Factory& _dialogs;
  ISceneLoader& _scenes;
};

}  // namespace tidewheel::shell
