#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "net/events/event_handle_method_map.h"

namespace tidewheel::net {

// What its sender does with the answer to a request. A handle: copies are the same.
//
//   RunFromServerCallbacks()
//       .On("set_double_win_cost", [cost](const CostData& data) { cost.Set(data.cost); })
//       .OnErrorOrFailed([cost] { cost.Set(); })
//
// All of it ends with the scope that was current when it was given; see Handler.
class RunFromServerCallbacks {
 public:
  using Hook = Handler<void()>;

  // For the events of this answer: a handler in place of the app's, and actions before the app's.
  RunFromServerCallbacks& On(std::string type, EventHandler handler);
  RunFromServerCallbacks& OnStart(std::string type, EventHandler action);
  RunFromServerCallbacks& OnFinish(std::string type, EventHandler action);

  // See EventHandleMethodMap.
  RunFromServerCallbacks& OutliveScenes();

  // The server has done it; the events haven't run yet.
  RunFromServerCallbacks& OnSucceeded(Hook hook);
  // They have. Only the latest hook counts.
  RunFromServerCallbacks& OnSucceededEventsCompleted(Hook hook);
  // The server refuses (status 400 to 499); the events that say why have started.
  RunFromServerCallbacks& OnFailed(Hook hook);
  // No answer, or the server is out of order (500 and above).
  RunFromServerCallbacks& OnError(Hook hook);
  RunFromServerCallbacks& OnErrorOrFailed(Hook hook);
  // Nobody knows whether the server has done it: no answer came, or an earlier try got none and the repeat
  // was refused, which says nothing of the first. `ask` finds out, and may wait: true, and the call counts as
  // done, without events; false, and the refusal or the missing answer stands. None, and the call counts as
  // one without an answer, so neither its events nor OnFailed run. The same without `ask`, but then a refusal
  // that tells the player why stands.
  RunFromServerCallbacks& OnUnclear(Handler<std::optional<bool>()> ask);
  // The same for what brings the player a known amount. Where the server answers a repeat, the first try has
  // been booked, as a rule: `gain` gives him what that answer would have, and the call counts as done.
  RunFromServerCallbacks& OnMissed(Hook gain);
  // Runs before OnError, in place of what the app does for all, such as a dialog. Only the latest counts.
  RunFromServerCallbacks& OverrideErrorHandle(Hook hook);
  // The player reads the words of a refusal only once, however often the same come.
  RunFromServerCallbacks& SayOnce();

  // For whoever has the answer.
  void Succeeded() const { Run(_own->succeeded); }
  void SucceededEventsCompleted() const { _own->succeededEventsCompleted().Forget(); }
  void Failed() const { Run(_own->failed); }
  void Error() const { Run(_own->error); }
  bool HandleError() const;  // false: the app has to
  bool FindsOut() const { return _own->findOut || _own->missed; }
  Task<std::optional<bool>> FindOutAsync(bool isAnswered) const;
  bool HandlesRefusal() const { return !_own->failed.empty(); }
  bool SaysOnce() const { return _own->saysOnce; }
  std::shared_ptr<const EventHandleMethodMap> EventMap() const { return {_own, &_own->eventMap}; }

 private:
  struct Own {
    EventHandleMethodMap eventMap;
    std::vector<Hook> succeeded, failed, error;
    Hook succeededEventsCompleted, handleError, missed;
    Handler<std::optional<bool>()> findOut;
    bool saysOnce = false;
  };
  static void Run(const std::vector<Hook>& hooks);

  std::shared_ptr<Own> _own = std::make_shared<Own>();
};

}  // namespace tidewheel::net
