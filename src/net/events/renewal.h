#pragma once

#include <utility>

#include "engine/task/handler.h"
#include "engine/task/waits.h"
#include "net/events/booking.h"

namespace tidewheel::net {

// Asks the server how things stand, for who has been told something that may be old (see Newest). One call is
// for all that is in doubt by then, for two answers would cast doubt on each other. A server may as well tell
// something behind each answer; so it ends after a few, until there is doubt again.
class Renewal final : public Scoped {
 public:
  // `ask` ends when the answer has been dealt with.
  explicit Renewal(Handler<void()> ask) : _ask(std::move(ask)) {}
  ~Renewal() override { EndScope(); }

  // The task ends when that is settled.
  const Task<>& Ask() {
    _isDue = true;
    if (!_asking.IsRunning()) _asking = AskWhileDueAsync();
    return _asking;
  }

 private:
  static constexpr int mostCalls = 3;

  Task<> AskWhileDueAsync() {
    for (int calls = 0; _isDue && calls < mostCalls; ++calls) {
      co_await NextFrame();  // more of the same answer may be in doubt
      _isDue = false;
      co_await _ask().WhenEnded();
      co_await RealSeconds(Booking::longestOvertaking);
    }
  }

  Handler<void()> _ask;
  bool _isDue = false;
  Task<> _asking;
};

}  // namespace tidewheel::net
