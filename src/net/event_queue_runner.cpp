#include "net/event_queue_runner.h"

#include "engine/base/log.h"
#include "net/credentials.h"

namespace tidewheel::net {
namespace {

constexpr const char* who = "EventRunner";

std::string Written(const Json& event) { return event["type"].Text() + "\n\n" + WithoutCredentials(event); }

void LogFailure(const char* what, const Json& event, const Task<>& task) {
  if (task.Status() != TaskStatus::Failed) return;
  LogError(who, "<color=red> {} error </color>{}", what, Written(event));
  LogError(who, "{}", Describe(task.Failure()));
}

// Of a copy: an action may add others, which wait for the next event.
void RunActions(const char* what, std::vector<EventHandler> actions, const Json& event) {
  for (const EventHandler& action : actions) LogFailure(what, event, action(event));
}

using Reactions = EventHandleMethodMap::Reactions;

}  // namespace

Task<> EventQueueRunner::RunAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special) {
  if (!events.IsArray()) {
    if (!events.IsNone()) LogError(who, "expected a list of events, got {}", NameOf(events.Kind()));
    co_return;
  }
  int cancellations = _cancellations;
  ++_runningCount;
  Task<> list = RunListAsync(std::move(events), std::move(special));
  co_await list.WhenEnded();
  while (cancellations == _cancellations && --_runningCount == 0 && _eventsWaiting.Size() > 0 &&
         !GetScope().HasEnded()) {
    LogInfo(who, "run events waiting");
    ++_runningCount;
    co_await RunListAsync(std::exchange(_eventsWaiting, Json::Array()), nullptr).WhenEnded();
  }
  co_await std::move(list);
}

Task<> EventQueueRunner::RunListAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special) {
  int cancellations = _cancellations;
  for (Json event : events) {
    Json type = event["type"];
    if (type.Kind() != JsonKind::Text) throw JsonError("an event without a type: " + Written(event));

    // Types stay where they are in a map, also when handlers are added.
    const Reactions* own = special ? special->Find(type.View()) : nullptr;
    const Reactions* common = _common.Find(type.View());
    if (own) RunActions("event onStart", own->onStart, event);
    if (common) RunActions("event onStart", common->onStart, event);

    const Reactions* handling = own && !own->handler.IsGone() ? own : common;
    if (handling && !handling->handler.IsGone()) {
      if (IsLogInfoOn()) LogInfo(who, "<color=green> handling event </color>{} ", Written(event));
      Task<> task = handling->handler(event);
      if (task.IsRunning()) co_await task.WhenEnded();
      LogFailure("handling event", event, task);
    } else {
      LogWarning(who, "<color=red> unhandled event </color>{} ", Written(event));
    }
    if (cancellations != _cancellations) co_return;

    if (own) RunActions("event onFinish", own->onFinish, event);
    if (common) RunActions("event onFinish", common->onFinish, event);
  }
}

void EventQueueRunner::QueueRun(Json events) {
  if (_runningCount == 0) return RunAsync(std::move(events)).Forget();
  for (Json event : events) _eventsWaiting.Append(event);
  LogInfo(who, "add events waiting {}", _eventsWaiting.Size());
}

void EventQueueRunner::CancelRunningTask() {
  ++_cancellations;
  _runningCount = 0;
}

}  // namespace tidewheel::net
