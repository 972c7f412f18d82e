/*
 * Sorts the events of a batch into one scheduler for each tag and waits until those have run out.
 * All events are handed over before the first wait, so a slow category doesn't keep the others
 * from getting theirs.
 */
#include "slots/kit/bus/event_bus.h"

#include "engine/base/log.h"
#include "slots/reels/add_once.h"

namespace tidewheel::legacy {

EventBus::EventBus() {
  for (const char* each : {"default", "lobby", "spin", "entrance", "room", "chat", "broadcast", "message"}) {
    CreateScheduler(each);
  }
}

void EventBus::CreateScheduler(const std::string& category) {
  // An existing scheduler of this name is ended first, and its queue with it.
  DestroyScheduler(category);
  _schedulers[category] = MakeOwned<EventScheduler>();
}

void EventBus::DestroyScheduler(const std::string& category) {
  // It leaves the map before it is ended, so a lookup made meanwhile doesn't find it.
  if (auto gone = _schedulers.extract(category)) gone.mapped()->TernimateAndClear();
}

Task<> EventBus::HandleBatchEvent(Json batch) {
  if (batch["events"].IsNone()) {
    LogWarning("EventBus", "event data doesn't contain the events key ! batchData : {}", batch.Write());
  }
  auto categoryOf = [](const Json& event) { return event["tag"].IsNone() ? "default" : event["tag"].Text(); };
  std::vector<std::string> categories;
  // Categories are in the order of first appearance: with the tags b, a, b, the first and third
  // event go out before the second.
  for (const Json& event : batch["events"]) slots::AddOnce(categories, categoryOf(event));
  for (const std::string& category : categories) {
    for (const Json& event : batch["events"]) {
      if (categoryOf(event) != category || event["type"].IsNone() || !_schedulers.contains(category))
        continue;
      GetScheduler(category).HandleEvent(event["type"].Text(), event);
    }
  }
  for (const std::string& category : categories) {
    // This is checked again, since a scheduler may have been destroyed during an earlier wait.
    if (_schedulers.contains(category)) co_await GetScheduler(category).WhenRunOut().WhenEnded();
  }
}

void EventBus::ClearAllQueuedActions() {
  for (auto& [category, scheduler] : _schedulers) scheduler->TernimateAndClear();
}

}  // namespace tidewheel::legacy
