#include "net/events/event_queue_runner.h"

#include "core/data/credentials.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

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

// What the player has doesn't depend on the scene that he leaves.
bool IsOfMoney(std::string_view type) {
  return type == "change_balance" || type == "change_assets" || type == "sync_balance" ||
         type == "sync_balance_values" || type == "sync_inventory_data";
}

bool NamesScene(const Json& events) {
  for (const Json& event : events) {
    if (event["type"] == "load_scene") return true;
  }
  return false;
}

// Whether the list has it in store for the scene that it leads to.
bool TellsThere(const Json& events, const Json& event) {
  bool isThere = false;
  for (const Json& each : events) {
    if (isThere && each == event) return true;
    isThere |= each["type"] == "load_scene";
  }
  return false;
}

using Reactions = EventHandleMethodMap::Reactions;

// The list's own, or else the app's; none when there is nobody.
const EventHandler* HandlerOf(const Reactions* own, const Reactions* common) {
  for (const Reactions* reactions : {own, common}) {
    if (reactions && !reactions->handler.IsOver()) return &reactions->handler;
  }
  return nullptr;
}

// Whether it shows the player something there. Where there is nobody for it, the next scene may have him.
bool IsForScene(const Json& event, const Reactions* own, const Reactions* common) {
  if (common && common->isKept) return true;
  const EventHandler* handler = HandlerOf(own, common);
  if (handler && !handler->IsAwaited()) return false;
  const Json type = event["type"];
  const bool isForAnyScene =
      type == "force_quit_or_reboot" || (IsOfMoney(type.View()) && event["display"].IsNone());
  return !isForAnyScene || (own && handler == &own->handler);
}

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

Task<> EventQueueRunner::RunAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special,
                                  Booking booking) {
  if (!events.IsArray()) {
    if (!events.IsNone()) LogError("EventRunner", "expected a list of events, got {}", NameOf(events.Kind()));
    co_return;
  }
  int cancellations = _cancellations;
  ++_runningCount;
  Task<> list = RunListAsync(std::move(events), std::move(special), std::move(booking));
  co_await list.WhenEnded();
  RunKept({});
  while (cancellations == _cancellations && --_runningCount == 0 && !_waiting.empty() && !_way.IsRunning() &&
         !GetScope().HasEnded()) {
    LogInfo("EventRunner", "run events waiting");
    ++_runningCount;
    auto [next, since] = std::move(_waiting.front());
    _waiting.pop_front();
    co_await RunListAsync(std::move(next), nullptr, std::move(since)).WhenEnded();
  }
  co_await std::move(list);
}

Task<> EventQueueRunner::RunListAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special,
                                      Booking booking) {
  int cancellations = _cancellations;
  const bool isLasting = special && special->outlivesScenes, isWay = isLasting && NamesScene(events);
  bool isStopped = false;
  for (Json event : events) {
    Json type = event["type"];
    if (type.Kind() != JsonKind::Text) throw JsonError("an event without a type: " + Written(event));
    if (isStopped && !IsOfMoney(type.View())) continue;
    booking = booking.Next();

    auto isForScene = [&] {
      return IsForScene(event, special->Find(type.View()), _common.Find(type.View()));
    };
    // Those that wait go on in the order in which they came.
    if (isLasting && (_load.IsRunning() || (_way.IsRunning() && !isWay && isForScene())))
      co_await OnceThereAsync();

    // Types stay where they are in a map, also when handlers are added.
    const Reactions* own = special ? special->Find(type.View()) : nullptr;
    const Reactions* common = _common.Find(type.View());
    booking.Do([&] { RunActions("event onStart", &Reactions::onStart, own, common, event); });
    if (common && common->isKept && !HandlerOf(own, common)) {
      _kept.emplace_back(Json::Array({event}), booking);
      continue;
    }

    if (const EventHandler* handler = HandlerOf(own, common)) {
      if (IsLogInfoOn()) LogInfo("EventRunner", "<color=green> handling event </color>{} ", Written(event));
      Task<> task = booking.Do([&] { return (*handler)(event); });
      if (type.View() == "load_scene") {
        _load = task;
        _way = {};
      }
      if (task.IsRunning()) {
        co_await task.WhenEnded();
        // Its scene may be going. The next event is for those who are still there then.
        if (task.Status() == TaskStatus::Cancelled) co_await NextFrame();
      }
      LogFailure("handling event", event, task);
      if (type.View() == "load_scene") RunKept(events);
    } else {
      LogWarning("EventRunner", "<color=red> unhandled event </color>{} ", Written(event));
    }
    isStopped = cancellations != _cancellations && !isLasting;
    if (isStopped) continue;

    RunActions("event onFinish", &Reactions::onFinish, own, common, event);
  }
}

void EventQueueRunner::RunKept(const Json& told) {
  for (auto& [list, booking] : std::exchange(_kept, {})) {
    if (TellsThere(told, list[0])) continue;
    if (IsOnWay() || !_common.IsRegistered(list[0]["type"].Text())) {
      _kept.emplace_back(list, booking);
    } else {
      RunAsync(list, nullptr, booking).Forget();
    }
  }
}

Task<> EventQueueRunner::OnceThereAsync() const {
  if (IsOnWay()) co_await Until([this] { return !IsOnWay(); });
}

void EventQueueRunner::QueueRun(Json events) {
  if (_runningCount == 0 && !_way.IsRunning()) return RunAsync(std::move(events)).Forget();
  Booking booking = Booking::Present();
  for (Json event : events) {
    _waiting.emplace_back(Json::Array({event}), booking);
    booking = booking.Next();
  }
  LogInfo("EventRunner", "add events waiting {}", _waiting.size());
}

void EventQueueRunner::CancelRunningTask() {
  ++_cancellations;
  _runningCount = 0;
}

Subscription EventQueueRunner::BeginWay() {
  const Completion<> end;
  _way = end.GetTask();
  return Subscription::AtEnd([this, end] {
    end.Set();
    RunAsync(Json::Array()).Forget();  // with what is queued
  });
}

void Run(EventQueueRunner& runner, Json events, Handler<void()> onCompleted,
         std::shared_ptr<const EventHandleMethodMap> special) {
  auto run = [](Task<> list, Handler<void()> onCompleted) -> Task<> {
    co_await std::move(list);
    onCompleted().Forget();
  };
  run(runner.RunAsync(std::move(events), std::move(special)), std::move(onCompleted)).Forget();
}

}  // namespace tidewheel::net
