#pragma once

#include "net/session/game_sync_service.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/launcher.h"

namespace tidewheel::shell {

// Leads the player out of the game: when he wants to, when the server wants it, when it can't be reached and
// he has had enough, and when it takes nothing more of what he plays. Where it won't let him go, he may play
// on, or start anew: that sign-in brings it what is unconfirmed.
class GameLeaveManager : public Scoped {
 public:
  GameLeaveManager(net::GameSyncService& session, DialogWindow::Factory& dialogs, Launcher& launcher);

  void Leave() { _session.Leave(); }
  // When the server no longer waits for the player. Ends only if he has left.
  Task<> LosePlaceAsync();

 private:
  Task<> ForceLeaveAsync(std::string title, std::string message);
  Task<bool> AskRetryOrLeaveAsync();
  Task<> OfferToLeaveAsync(bool isKept);
  Task<bool> AskToLeaveAgainAsync(net::ServerResponse answer);

  net::GameSyncService& _session;
  DialogWindow::Factory& _dialogs;
  Launcher& _launcher;
  // One of each at a time.
  Task<bool> _question;
  Task<> _leaveOffer;
};

// Binds the net::GameSyncService and its GameLeaveManager in the container of a game's scene.
void InstallGameSession(Container& scene);

}  // namespace tidewheel::shell
