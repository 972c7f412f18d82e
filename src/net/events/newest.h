#pragma once

#include <optional>

#include "net/events/booking.h"

namespace tidewheel::net {

// Which of the events that tell of one thing is the newest. Answers and messages have lines of their own, and
// some events wait behind a window, so the last to be handled may be an old one:
//
//   events.Register("sync_level", {*this, [this](const Level& level) { if (_told.Take()) _level.Set(level); }});
class Newest {
 public:
  // For what takes the place of all that was told before. False when something newer has: then it is dropped.
  // To be called before the first wait.
  bool Take(const Booking& event = Booking::OfTelling()) {
    if (_latest && event.Ended() < _latest->Ended()) return false;
    _isUnclear = _latest && !_latest->IsBefore(event);
    _latest = event;
    return true;
  }
  // Whether the last one taken may be older than the one before: it answers a call that was under way when
  // that came, or is a message right behind an answer. So who can ask how things stand does so again, and
  // only once at a time: two answers cast doubt on each other.
  bool IsUnclear() const { return _isUnclear; }

 private:
  std::optional<Booking> _latest;
  bool _isUnclear = false;
};

}  // namespace tidewheel::net
