/*
 * Ties the server's events to dialogs, windows, content updates and restarts, and tells the player
 * of failed requests. Initialize registers it all; a handler that returns a task lets the event's
 * sender wait for the player. OnError sorts failures into two dialog slots, and TellUnknownAsync
 * uses the count of balance events to choose its words.
 */
#include "shell/common_event_handler.h"

#include "core/data/record_values.h"
#include "engine/task/waits.h"
#include "shell/dialogs/failure_words.h"
#include "shell/dialogs/open_page.h"

namespace tidewheel::shell {
namespace {

constexpr double longestWaitForBalance = 3;  // seconds

struct ShowDialogData {
  core::LocalizeString title, content;
};
BOOST_DESCRIBE_STRUCT(ShowDialogData, (), (title, content))

struct RedirectData {
  core::LocalizeString title, content, label;
  std::string url;
  bool force = false;
};
BOOST_DESCRIBE_STRUCT(RedirectData, (), (title, content, label, url, force))

struct ForceQuitOrRebootData {
  bool is_quit = false;
  core::LocalizeString title, content;
};
BOOST_DESCRIBE_STRUCT(ForceQuitOrRebootData, (), (is_quit, title, content))

struct TryUpdateResData {
  bool reboot = false;
  core::LocalizeString title, content;
};
BOOST_DESCRIBE_STRUCT(TryUpdateResData, (), (reboot, title, content))

struct ShowWindowData {
  std::string window;
};
BOOST_DESCRIBE_STRUCT(ShowWindowData, (), (window))

struct RunEventsWhenBetFinishData {
  Json events;
};
BOOST_DESCRIBE_STRUCT(RunEventsWhenBetFinishData, (), (events))

struct ErrorData {
  std::string msg;
};
BOOST_DESCRIBE_STRUCT(ErrorData, (), (msg))

}  // namespace

void CommonEventHandler::Initialize() {
  auto on = [this](const char* type, auto handle) { _events.Register(type, {*this, std::move(handle)}); };

  auto showMessage = [this](const ShowDialogData& data) {
    return _dialogs.CreateOkAsync(data.title, data.content);
  };
  on("render_error", showMessage);
  on("render_dialog", showMessage);
  // The message is a term to look up here, and the empty title is hidden by the dialog.
  on("error",
     [this](const ErrorData& data) { return _dialogs.CreateOkAsync("", core::Localized(data.msg)); });

  on("render_redirect", [this](const RedirectData& data) -> Task<> {
    // The address is copied because a forced window calls this again at each press, long after the
    // event came in.
    auto open = [this, url = data.url] { OpenPage(_urls, _dialogs, url); };
    if (data.force) {
      // This wait doesn't end: the window stays after a press, so the player can open the address
      // again.
      co_await _dialogs.CreateLastingForceOkAsync(data.title, data.content, data.label, open);
    } else if (co_await _dialogs.CreateOkCancelAsync(data.title, data.content, data.label)) {
      open();
    }
  });
  on("force_quit_or_reboot", [this](const ForceQuitOrRebootData& data) {
    auto end = [this, quits = data.is_quit] { quits ? _launcher.Quit() : _sceneLoader.Reboot(); };
    // A second event while the window stands opens no other: it gets the first one's task, and the
    // first one's choice between quitting and rebooting holds.
    if (!_end.IsRunning()) _end = _dialogs.CreateLastingForceOkAsync(data.title, data.content, "", end);
    return _end;
  });
  on("try_update_res", [this](const TryUpdateResData& data) -> Task<> {
    if (!data.reboot) {
      // Without a reboot the catalogs are updated on the spot. With one they are only checked
      // here, and the player sees the message, then the restart, just when an update is needed.
      co_await _resources.TryUpdateCatalogs();
    } else if (co_await _resources.IsNeedUpdateCatalogs()) {
      co_await _dialogs.CreateOkAsync(data.title, data.content);
      _sceneLoader.Reboot();
    }
  });

  on("render_window", [this](const ShowWindowData& data) {
    return _objects.ShowCoveringTaskAsync(data.window, {}, net::SystemStatus::Type::None);
  });
  auto queue = [this](const RunEventsWhenBetFinishData& data) { _eventRunner.QueueRun(data.events); };
  on("run_events_when_no_betting", queue);
  on("queue_events", queue);

  // Only counts that a balance event has started; TellUnknownAsync compares the count before and
  // after its wait.
  for (const char* telling : {"sync_balance", "sync_balance_values"}) {
    _events.AddOnStart(telling, {*this, [this] { ++_tellings; }});
  }
  _httpClient.SetDefaultErrorHandler(
      {*this, [this](const WebResponse& result, bool isUnknown) { OnError(result, isUnknown); }});
}

void CommonEventHandler::OnError(const WebResponse& result, bool isUnknown) {
  // Each kind has its own slot, so an open notice of a plain failure doesn't hold back the one
  // about money. Within a kind, failures that come while its dialog runs are dropped.
  Task<>& dialog = isUnknown ? _moneyDialog : _errorDialog;
  if (dialog.IsRunning()) return;
  if (isUnknown) {
    dialog = TellUnknownAsync();
  } else if (result.failure == WebFailure::None && result.status < 500) {
    dialog = _dialogs.TellAsync("", core::Localized("refused"));
  } else if (result.failure != WebFailure::None) {
    dialog = _dialogs.TellAsync(core::Localized("network_error_title"),
                                core::Localized("network_not_reachable_description"));
  } else {
    const FailureWords words = WordsOfServerError(result.status);
    dialog = _dialogs.TellAsync(words.title, words.content);
  }
}

// His balance shows what has become of it only if the server has told it since; a new start always does.
Task<> CommonEventHandler::TellUnknownAsync() {
  const int before = _tellings;
  const double latest = Time::Now() + longestWaitForBalance;
  // Ends at the first of three: a balance event, nothing lost any more, or three seconds gone by.
  co_await Until(
      [=, this] { return _tellings != before || !_httpClient.HasLost() || Time::Now() >= latest; });
  co_await _eventRunner.OnceThereAsync();
  const std::string title = core::Localized("no_answer_title");
  // Compared again after both waits, so a balance that came during the second counts too: with 4
  // before and 5 now, the player is only informed. With 4 still, he is offered a restart, and may
  // decline it.
  if (_tellings != before) {
    co_await _dialogs.CreateOkAsync(title, core::Localized("no_answer_of_money"));
  } else if (co_await _dialogs.CreateOkCancelAsync(title, core::Localized("no_answer_restart"),
                                                   core::Localized("reboot"))) {
    _sceneLoader.Reboot();
  }
}

}  // namespace tidewheel::shell
