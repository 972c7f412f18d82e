#include "net/events/event_queue.h"

#include <stdexcept>

#include "core/data/credentials.h"
#include "engine/base/log.h"

namespace tidewheel::net {

void EventQueue::Subscribe(const std::string& type, EventHandler handler) {
  EventHandler& own = _handlers[type];
  if (!own.IsOver()) throw std::invalid_argument("the queue has a handler for " + type);
  own = std::move(handler);
}

void EventQueue::Enqueue(const Json& event) {
  _eventsWaiting.push_back(event);
  if (!_isRunning) HandleWaitingAsync().Forget();
}

Task<> EventQueue::HandleWaitingAsync() {
  _isRunning = true;
  while (!_eventsWaiting.empty()) {
    const Json event = _eventsWaiting.front();
    _eventsWaiting.pop_front();
    auto found = _handlers.find(event["type"].Text());
    if (found == _handlers.end()) continue;
    if (IsLogInfoOn())
      LogInfo("EventQueue", "start handle {}\n{}", found->first, core::WithoutCredentials(event));
    co_await found->second(event).WhenEnded();
  }
  _isRunning = false;
}

}  // namespace tidewheel::net
