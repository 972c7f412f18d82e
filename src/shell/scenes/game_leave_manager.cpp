#include "shell/scenes/game_leave_manager.h"

#include "core/text/localize_manager.h"
#include "engine/task/waits.h"
#include "shell/dialogs/failure_words.h"

namespace tidewheel::shell {

using core::Localized;

GameLeaveManager::GameLeaveManager(net::GameSyncService& session, DialogWindow::Factory& dialogs,
                                   Launcher& launcher)
    : _session(session), _dialogs(dialogs), _launcher(launcher) {
  _session.SetAskRetryOrLeave({*this, [this] {
                                 if (!_question.IsRunning()) _question = AskRetryOrLeaveAsync();
                                 return _question;
                               }});
  _session.SetForceLeave({*this, [this](std::string title, std::string content) {
                            return ForceLeaveAsync(std::move(title), std::move(content));
                          }});
  _session.SetLosePlace({*this, [this] { return LosePlaceAsync(); }});
  _session.SetOfferToLeave({*this, [this](bool isKept) {
                              if (!_leaveOffer.IsRunning()) _leaveOffer = OfferToLeaveAsync(isKept);
                            }});
  _session.SetAskToLeaveAgain(
      {*this, [this](const net::ServerResponse& answer) { return AskToLeaveAgainAsync(answer); }});
}

Task<bool> GameLeaveManager::AskRetryOrLeaveAsync() {
  const bool isRefused = _session.IsOutOfStep();
  do {
    const auto [title, content] = OrDeviceIsFull(
        isRefused ? FailureWords{Localized("game_halted_title"), Localized("refused")}
                  : FailureWords{Localized("connection_failure"), Localized("reboot_description_network")});
    if (co_await _dialogs.CreateOkCancelAsync(title, content, Localized("retry"), Localized("quit"))) {
      co_return true;
    }
  } while (!co_await _session.LeaveAsync());
  co_return false;
}

// Who has left has none to lose: what he asked before may hear that he is gone.
Task<> GameLeaveManager::LosePlaceAsync() {
  if (co_await _session.HasLeftAsync()) co_return;
  co_await ForceLeaveAsync(Localized("Widgets/server_timeout"),
                           Localized("Widgets/server_timeout_description"));
}

Task<> GameLeaveManager::ForceLeaveAsync(std::string title, std::string message) {
  co_await _dialogs.CreateForceOkAsync(std::move(title), std::move(message), "", [this] { Leave(); });
}

Task<> GameLeaveManager::OfferToLeaveAsync(bool isKept) {
  co_await _question.WhenEnded();  // by which he may leave, too
  if (_session.Leaving().Current()) co_return;
  if (co_await _dialogs.CreateOkCancelAsync(Localized("game_halted_title"),
                                            Localized(isKept ? "game_halted" : "game_out_of_step"),
                                            Localized("quit")))
    Leave();
}

Task<bool> GameLeaveManager::AskToLeaveAgainAsync(net::ServerResponse answer) {
  const bool isReached = !answer.isError || answer.status,
             isOver = _session.IsOver() || (_question.IsRunning() && _session.IsOutOfStep());
  if (!isReached && _question.IsRunning()) co_return false;  // that goes on
  if (answer.explanation) {
    // He reads it before he is asked again.
    if (isOver || _question.IsRunning()) co_await answer.explanation->WhenEnded();
    if (!isOver) co_return false;
  }
  FailureWords words;
  if (!isReached) {
    words =
        OrDeviceIsFull({Localized("network_error_title"), Localized("network_not_reachable_description")});
  } else if (answer.isError) {
    words = WordsOfServerError(answer.status);
  } else {
    words =
        OrDeviceIsFull({Localized("leave_refused_title"), Localized(isOver ? "leave_refused" : "refused")});
  }
  if (co_await _dialogs.CreateOkCancelAsync(words.title, words.content, Localized(isOver ? "retry" : "stay"),
                                            Localized("reboot"))) {
    co_return isOver;
  }
  _launcher.Reboot();
  co_await Forever();
  co_return false;
}

void InstallGameSession(Container& scene) {
  scene.Bind<net::GameSyncService>();
  scene.Bind<GameLeaveManager>().AtStart();
}

}  // namespace tidewheel::shell
