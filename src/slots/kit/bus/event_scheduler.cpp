/*
 * Turns each incoming event into a row of path entries and plays these one after the other.
 * HandleEvent and PushAction fill two queues and wake a single loop, which expands an event into
 * _due only when _due is empty and then broadcasts the entries in turn. While _isExecuting is up,
 * a loop owns the queues and new arrivals only join them.
 */
#include "slots/kit/bus/event_scheduler.h"

#include <algorithm>

#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::legacy {
namespace {

// The part before the first "/", or the whole path without one: "spin/result~begin" gives "spin",
// while "spin~begin" stays whole.
std::string EventKeyOf(const std::string& path) { return path.substr(0, path.find('/')); }

void LogQueue(const char* kind, const KeyJsonDataPair& current, const auto& waiting) {
  if (waiting.empty()) return LogInfo("EventScheduler", "Now:no {}s to process.", kind);
  LogInfo("EventScheduler", "Current {} processing =====> key : {} , data : {}", kind, current.Key,
          current.Value.Write());
  for (const KeyJsonDataPair& each : waiting)
    LogInfo("EventScheduler", "name : {} , data : {}", each.Key, each.Value.Write());
}

}  // namespace

void EventScheduler::Add(const std::string& path, ActionBroadcaster::Entry entry) {
  auto& actions = _actionsMap[path];
  if (!actions) actions = std::make_shared<ActionBroadcaster>();
  actions->AddAction(std::move(entry));
  _focusedEvents.insert(EventKeyOf(path));
}

void EventScheduler::UnRegister(const std::string& path, const std::variant<BusAction, BlockAction>& action) {
  auto found = _actionsMap.find(path);
  if (found == _actionsMap.end() || !found->second->RemoveAction(action)) {
    return LogWarning("EventScheduler", "UnRegister action failed, actionKey : {}", path);
  }
  if (!found->second->IsEmpty()) return;
  std::string key = EventKeyOf(path);
  _actionsMap.erase(found);
  if (std::ranges::none_of(_actionsMap, [&](const auto& each) { return each.first.starts_with(key); })) {
    _focusedEvents.erase(key);
  }
}

void EventScheduler::HandleEvent(std::string key, Json data) {
  if (!_focusedEvents.contains(key))
    return LogInfo("EventScheduler", "No event handler, discard data. Key : {}", key);
  _events.push_back({std::move(key), std::move(data)});
  Process();
}

void EventScheduler::PushAction(Handler<void(EndAction)> action) {
  auto once = std::make_shared<ActionBroadcaster>();
  once->AddAction(
      {BlockAction(*this, [action](const Json&, EndAction end) { return action(std::move(end)); })});
  _due.push_back({{}, std::move(once)});
  Process();
}

void EventScheduler::Process() {
  if (Executing()) return;
  _isExecuting.Set(true);
  ProcessAsync(_run.Token()).Forget();
}

Task<> EventScheduler::ProcessAsync(CancelToken token) {
  while (!_due.empty() || !_events.empty()) {
    if (_due.empty()) {
      _curEvent = std::move(_events.front());
      _events.pop_front();
      Expand(_curEvent.Key, _curEvent.Value);
    } else if (_isPaused.Current()) {
      co_await _isPaused.Values().First([](bool isPaused) { return !isPaused; });
    } else {
      Due next = std::move(_due.front());
      _due.pop_front();
      _curAction = next;
      co_await next.actions->Broadcast(next.Value, token);
    }
    // After a wait the queues may already belong to a newer loop, so a cancelled one has to leave
    // before it looks at them again.
    token.ThrowIfCancelled();
  }
  RunOut();
}

void EventScheduler::RunOut() {
  // Lowered before the signal: if a listener sends an event at once, Process must find the flag
  // down, or no loop would play it.
  _isExecuting.Set(false);
  OnEventsRunOut.Send();
}

Task<> EventScheduler::WhenRunOut() {
  co_await _isExecuting.Values().First([](bool isExecuting) { return !isExecuting; });
}

void EventScheduler::TernimateAndClear() {
  _events.clear();
  _due.clear();
  std::exchange(_run, CancelSource()).Cancel();
  // The cancelled loop throws before it reaches its own RunOut, so those who wait are released
  // here.
  if (Executing()) RunOut();
}

// Walks depth first, with "~begin" and "~end" around the parts. If only "spin/result" has an
// action, "spin" isn't taken, so its members are walked and "spin/result" is queued with its
// value. In a list of two objects that nobody takes whole, an action on "~begin" is queued three
// times: for the list and for each object.
void EventScheduler::Expand(const std::string& path, const Json& value) {
  if (value.IsNone()) return;
  Enqueue(path + "~begin", value);
  if (!Enqueue(path, value)) {
    for (auto [name, member] : value.Members()) Expand(path + "/" + std::string(name), member);
    if (core::IsNestedArray(value)) {
      for (const Json& each : value) Expand(path, each);
    }
  }
  Enqueue(path + "~end", value);
}

bool EventScheduler::Enqueue(const std::string& path, const Json& value) {
  auto found = _actionsMap.find(path);
  if (found == _actionsMap.end() || found->second->IsEmpty()) return false;
  // The entry shares the broadcaster, which therefore lives on if UnRegister erases the path while
  // the entry waits.
  _due.push_back({{path, value}, found->second});
  return true;
}

void EventScheduler::LogCurEvents() const { LogQueue("event", _curEvent, _events); }
void EventScheduler::LogCurActions() const { LogQueue("action", _curAction, _due); }

}  // namespace tidewheel::legacy
