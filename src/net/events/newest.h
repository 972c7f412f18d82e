#pragma once

#include <algorithm>
#include <vector>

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
    std::erase_if(_latest, [&](const Booking& each) { return each.IsBefore(event); });
    const bool isOld =
        std::ranges::any_of(_latest, [&](const Booking& each) { return event.IsBefore(each); });
    const bool isLate =
        std::ranges::any_of(_latest, [&](const Booking& each) { return event.Ended() < each.Ended(); });
    _isUnclear = !isOld && !_latest.empty();
    if (!isOld) _latest.push_back(event);
    return !isLate;
  }
  // Whether nobody can tell if that one, taken or dropped, is newer than the others: one answers a call that
  // was under way when another came, or is a message right behind an answer. So who can ask how things stand
  // does so again, by a Renewal. Of what only grows, the larger is the newer.
  bool IsUnclear() const { return _isUnclear; }
  // Whether that one is surely newer than all that was told.
  bool IsBefore(const Booking& event) const {
    return std::ranges::all_of(_latest, [&](const Booking& each) { return each.IsBefore(event); });
  }

 private:
  std::vector<Booking> _latest;  // several while each of them may be the newest
  bool _isUnclear = false;
};

}  // namespace tidewheel::net
