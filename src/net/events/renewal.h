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
// tell something behind each answer, so after a few calls it leaves it at that, until there is doubt again.
class Renewal final : public Scoped {
 public:
  // `ask` ends when the answer has been dealt with.
  explicit Renewal(Handler<void()> ask) : _ask(std::move(ask)) {}
  ~Renewal() override { EndScope(); }

  // The task ends when it asks no more.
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
