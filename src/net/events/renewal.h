#pragma once

#include <utility>

#include "engine/task/handler.h"
#include "engine/task/waits.h"
#include "net/events/booking.h"

namespace tidewheel::net {

// Asks the server again how things stand, for who may have been told an old state:
//
//   if (_told.IsUnclear()) _renewal.Ask();
//
// One call is for all that is in doubt by then, for two answers would cast doubt on each other. Some servers
// tell something behind each answer, so after a few calls it pauses, and for longer each time.
class Renewal final : public Scoped {
 public:
  // `ask` ends when the answer has been dealt with.
  explicit Renewal(Handler<void()> ask) : _ask(std::move(ask)) {}
  ~Renewal() override { EndScope(); }

  // The task ends when it asks no more, or pauses.
  const Task<>& Ask() {
    _isDue = true;
    if (!_asking.IsRunning()) {
      _pausing.Cancel();
      _asking = AskWhileDueAsync(shortestPause);
    }
    return _asking;
  }

 private:
  static constexpr int mostInARow = 3;
  static constexpr double shortestPause = 4;  // seconds

  Task<> AskWhileDueAsync(double pause) {
    for (int calls = 0; _isDue && calls < mostInARow; ++calls) {
      co_await NextFrame();  // more of the same answer may be in doubt
      _isDue = false;
      co_await _ask().WhenEnded();
      co_await RealSeconds(Booking::longestOvertaking);
    }
    if (_isDue) _pausing = GoOnAfterAsync(pause);
  }

  Task<> GoOnAfterAsync(double pause) {
    co_await RealSeconds(pause);
    _asking = AskWhileDueAsync(2 * pause);
  }

  Handler<void()> _ask;
  bool _isDue = false;
  Task<> _asking, _pausing;
};

}  // namespace tidewheel::net
