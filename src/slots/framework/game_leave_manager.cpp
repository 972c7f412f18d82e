/*
 * Puts up the dialogs through which the session lets the player out of the game. The constructor
 * registers both handlers, and the session then calls them.
 */
#include "slots/framework/game_leave_manager.h"

#include "core/localize_manager.h"

namespace tidewheel::slots {

using core::Localized;

GameLeaveManager::GameLeaveManager(net::GameSyncService& session, shell::DialogWindow::Factory& dialogs)
    : _session(session), _dialogs(dialogs) {
  _session.SetAskRetryOrLeave({*this, [this] { return AskRetryOrLeaveAsync(); }});
  _session.SetForceLeave({*this, [this](std::string title, std::string content) {
                            return ForceLeaveAsync(std::move(title), std::move(content));
                          }});
}

// Gives true to try again, and false once the session has been left. If the player quits but
// LeaveAsync gives false, he is asked again and may still retry.
Task<bool> GameLeaveManager::AskRetryOrLeaveAsync() {
  do {
    if (co_await _dialogs.CreateOkCancelAsync(Localized("connection_failure"),
                                              Localized("reboot_description_network"), Localized("retry"),
                                              Localized("quit"))) {
      co_return true;
    }
  } while (!co_await _session.LeaveAsync());
  co_return false;
}

Task<> GameLeaveManager::ForceLeaveAsync(std::string title, std::string message) {
  // The dialog gets Leave as a callback; nothing after the wait leaves the game.
  co_await _dialogs.CreateForceOkAsync(std::move(title), std::move(message), "", [this] { Leave(); });
}

}  // namespace tidewheel::slots
