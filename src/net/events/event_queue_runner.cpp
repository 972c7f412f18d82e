#include "net/events/event_queue_runner.h"

#include "core/data/credentials.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "net/playing_list.h"

namespace tidewheel::net {
namespace {

int64_t listsSoFar = 0, playingList = 0;

std::string Written(const Json& event) {
  return event["type"].Text() + "\n\n" + core::WithoutCredentials(event);
}

// Whether there was one.
bool LogFailure(const char* what, const Json& event, const Task<>& task) {
  if (task.Status() != TaskStatus::Failed) return false;
  LogError("EventRunner", "<color=red> {} error </color>{}", what, Written(event));
  LogError("EventRunner", "{}", Describe(task.Failure()));
  return true;
}

using Reactions = EventHandleMethodMap::Reactions;

// The list's own first, then the app's. What an action adds waits for the next event.
void RunActions(const char* what, std::vector<EventHandler> Reactions::*actions, const Reactions* own,
                const Reactions* common, const Json& event) {
  std::vector<EventHandler> all;
  for (const Reactions* reactions : {own, common}) {
    if (reactions) all.insert(all.end(), (reactions->*actions).begin(), (reactions->*actions).end());
  }
  for (const EventHandler& action : all) {
    if (LogFailure(what, event, action(event))) break;
  }
}

}  // namespace

int64_t PlayingList() { return playingList; }

Task<> EventQueueRunner::RunAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special) {
  if (!events.IsArray()) {
    if (!events.IsNone()) LogError("EventRunner", "expected a list of events, got {}", NameOf(events.Kind()));
    co_return;
  }
  int cancellations = _cancellations;
  ++_runningCount;
  Task<> list = RunListAsync(std::move(events), std::move(special));
  co_await list.WhenEnded();
  while (cancellations == _cancellations && --_runningCount == 0 && _eventsWaiting.Size() > 0 &&
         !GetScope().HasEnded()) {
    LogInfo("EventRunner", "run events waiting");
    ++_runningCount;
    co_await RunListAsync(std::exchange(_eventsWaiting, Json::Array()), nullptr).WhenEnded();
  }
  co_await std::move(list);
}

Task<> EventQueueRunner::RunListAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special) {
  const int64_t number = ++listsSoFar;
  int cancellations = _cancellations;
  for (Json event : events) {
    Json type = event["type"];
    if (type.Kind() != JsonKind::Text) throw JsonError("an event without a type: " + Written(event));

    // Types stay where they are in a map, also when handlers are added.
    const Reactions* own = special ? special->Find(type.View()) : nullptr;
    const Reactions* common = _common.Find(type.View());
    RunActions("event onStart", &Reactions::onStart, own, common, event);

    const Reactions* handling = own && !own->handler.IsOver() ? own : common;
    if (handling && !handling->handler.IsOver()) {
      if (IsLogInfoOn()) LogInfo("EventRunner", "<color=green> handling event </color>{} ", Written(event));
      const int64_t outer = std::exchange(playingList, number);
      Task<> task = handling->handler(event);
      playingList = outer;
      if (task.IsRunning()) {
        co_await task.WhenEnded();
        // Its scene may be going. The next event is for those who are still there then.
        if (task.Status() == TaskStatus::Cancelled) co_await NextFrame();
      }
      LogFailure("handling event", event, task);
    } else {
      LogWarning("EventRunner", "<color=red> unhandled event </color>{} ", Written(event));
    }
    if (cancellations != _cancellations) co_return;

    RunActions("event onFinish", &Reactions::onFinish, own, common, event);
  }
}

void EventQueueRunner::QueueRun(Json events) {
  if (_runningCount == 0) return RunAsync(std::move(events)).Forget();
  for (Json event : events) _eventsWaiting.Append(event);
  LogInfo("EventRunner", "add events waiting {}", _eventsWaiting.Size());
}

void EventQueueRunner::CancelRunningTask() {
  ++_cancellations;
  _runningCount = 0;
}

void Run(IEventQueueRunner& runner, Json events, Handler<void()> onCompleted,
         std::shared_ptr<const EventHandleMethodMap> special) {
  auto run = [](Task<> list, Handler<void()> onCompleted) -> Task<> {
    co_await std::move(list);
    onCompleted().Forget();
  };
  run(runner.RunAsync(std::move(events), std::move(special)), std::move(onCompleted)).Forget();
}

}  // namespace tidewheel::net
