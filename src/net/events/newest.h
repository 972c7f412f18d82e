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
    const bool isLate = _latest && event.Ended() < _latest->Ended();
    _isUnclear = !(isLate ? event.IsBefore(*_latest) : IsBefore(event));
    if (!isLate) _latest = event;
    return !isLate;
  }
  // Whether nobody can tell if that one, taken or dropped, is newer than the other: one answers a call that
  // was under way when the other came, or is a message right behind an answer. So who can ask how things
  // stand does so again, by a Renewal. Of what only grows, the larger is the newer.
  bool IsUnclear() const { return _isUnclear; }
  // Whether that one is surely newer than all that was taken.
  bool IsBefore(const Booking& event) const { return !_latest || _latest->IsBefore(event); }

 private:
  std::optional<Booking> _latest;
  bool _isUnclear = false;
};

}  // namespace tidewheel::net
