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
  _eventsWaiting.emplace_back(event, Booking::Present());
  if (!_isRunning) HandleWaitingAsync().Forget();
}

Task<> EventQueue::HandleWaitingAsync() {
  _isRunning = true;
  while (!_eventsWaiting.empty()) {
    const auto [event, booking] = _eventsWaiting.front();
    _eventsWaiting.pop_front();
    auto found = _handlers.find(event["type"].Text());
    if (found == _handlers.end()) continue;
    if (IsLogInfoOn())
      LogInfo("EventQueue", "start handle {}\n{}", found->first, core::WithoutCredentials(event));
    Task<> task = booking.Do([&] { return found->second(event); });
    co_await task.WhenEnded();
  }
  _isRunning = false;
}

}  // namespace tidewheel::net
