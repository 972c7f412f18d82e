#pragma once

#include "net/game_sync_service.h"
#include "shell/dialog_window.h"

namespace tidewheel::slots {

// Leads the player out of the game: when he wants to, when the server wants it, and when the server can't be
// reached and he has had enough.
class GameLeaveManager : public Scoped {
 public:
  GameLeaveManager(net::GameSyncService& session, shell::DialogWindow::Factory& dialogs);

  void Leave() { _session.Leave(); }

 private:
  Task<bool> AskRetryOrLeaveAsync();
  Task<> ForceLeaveAsync(std::string title, std::string message);

  net::GameSyncService& _session;
  shell::DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::slots
