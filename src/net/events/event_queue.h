#pragma once

#include <deque>
#include <map>
#include <string>

#include "net/events/booking.h"
#include "net/events/event_handler.h"

namespace tidewheel::net {

// Server events of several types that are handled strictly one after another, in whatever lists they come:
//
//   events.Register("vote", {*this, [this](const Json& event) { _queue.Enqueue(event); }});
//   _queue.Subscribe("vote", {*this, [this](const Vote& vote) { return ShowAsync(vote); }});
class EventQueue : public Scoped {
 public:
  // Throws std::invalid_argument when the type has a handler.
  void Subscribe(const std::string& type, EventHandler handler);

  // Handled at once, if nothing is being handled. Nobody waits for it: the list that it came in goes on. A
  // failing handler is logged, and the queue goes on too.
  void Enqueue(const Json& event);

 private:
  Task<> HandleWaitingAsync();

  std::map<std::string, EventHandler, std::less<>> _handlers;
  std::deque<std::pair<Json, Booking>> _eventsWaiting;
  bool _isRunning = false;
};

}  // namespace tidewheel::net
