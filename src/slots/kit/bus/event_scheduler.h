#pragma once

#include <deque>
#include <map>
#include <set>

#include "engine/stream/property.h"
#include "slots/kit/bus/action_broadcaster.h"
#include "slots/legacy/record.h"

namespace tidewheel::legacy {

// Plays events strictly one after the other, to those who have registered for their parts. A path is a type,
// with "/" and a member for each step down, and perhaps "~begin" or "~end": "spin/result~begin". A list of
// objects is walked one by one, under its own path; a member that somebody takes whole isn't walked.
//
// An event is taken only when a path begins with its type, alone or before a "/".
class EventScheduler : public Scoped {
 public:
  // A registration ends with the action's owner. One that is made twice runs twice.
  void Register(const std::string& path, BusAction action) { Add(path, {std::move(action)}); }
  void RegisterJoinAction(const std::string& path, BusAction action, double blockDuration) {
    Add(path, {std::move(action), blockDuration});
  }
  void RegisterBlockAction(const std::string& path, BlockAction action) { Add(path, {std::move(action)}); }
  void UnRegister(const std::string& path, const std::variant<BusAction, BlockAction>& action);

  void HandleEvent(std::string key, Json data);
  // Once: after the parts that wait, before the next event.
  void PushAction(Handler<void(EndAction end)> action);
  // Ends when nothing runs or waits any more.
  Task<> WhenRunOut();
  Signal OnEventsRunOut;

  // What runs on a path ends; the next path waits.
  void Pause() { _isPaused.Set(true); }
  void Resume() { _isPaused.Set(false); }
  // Forgets all that waits. The end of an action that runs starts nothing.
  void TernimateAndClear();

  bool Executing() const { return _isExecuting.Current(); }
  const std::string& CurAction() const { return _curAction.Key; }  // its path
  void LogCurEvents() const;
  void LogCurActions() const;

 private:
  struct Due : KeyJsonDataPair {
    std::shared_ptr<const ActionBroadcaster> actions;
  };
  void Add(const std::string& path, ActionBroadcaster::Entry entry);
  void Process();
  Task<> ProcessAsync(CancelToken token);
  void RunOut();
  void Expand(const std::string& path, const Json& value);
  bool Enqueue(const std::string& path, const Json& value);

  std::map<std::string, std::shared_ptr<ActionBroadcaster>> _actionsMap;
  std::set<std::string> _focusedEvents;
  std::deque<KeyJsonDataPair> _events;
  std::deque<Due> _due;
  KeyJsonDataPair _curEvent, _curAction;
  Property<bool> _isExecuting, _isPaused;
  CancelSource _run;
};

}  // namespace tidewheel::legacy
