#pragma once

#include "slots/kit/bus/event_scheduler.h"

namespace tidewheel::legacy {

// A scheduler for each category: "default", "lobby", "spin", "entrance", "room", "chat", "broadcast" and
// "message". They don't wait for each other. Nothing feeds it but the title that uses it.
class EventBus : public Scoped {
 public:
  EventBus();

  // Throws std::out_of_range for an unknown category.
  EventScheduler& GetScheduler(const std::string& category = "spin") const {
    return *_schedulers.at(category);
  }
  void CreateScheduler(const std::string& category);  // in place of the one that it has
  void DestroyScheduler(const std::string& category);

  // Each of the batch's "events" goes to the category that its "tag" names, or to "default"; where there is
  // no such, it is dropped. Ends when those categories have run out.
  Task<> HandleBatchEvent(Json batch);
  void ClearAllQueuedActions();

 private:
  std::map<std::string, Owned<EventScheduler>> _schedulers;
};

}  // namespace tidewheel::legacy
