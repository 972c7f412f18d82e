/*
 * Runs the clock: each tick works out the time from the real seconds since Set, so late ticks
 * don't add up.
 */
#include "core/time/server_time.h"

#include <algorithm>

#include "engine/stream/timers.h"
#include "engine/task/loop.h"

namespace tidewheel::core {

void ServerTime::Set(int64_t time) {
  _longestDelay = 0;
  _timer = EveryReal(1).Subscribe(*this, [this, time, since = Time::Real()] {
    // A tick may come a rounding error early.
    _now.Set(Sum(time, ToAmount(Time::Real() - since + 0.001)));
  });
  _now.Set(time);
}

void ServerTime::CatchUp(int64_t time) {
  const int64_t delay = std::min(Left(time), _longestDelay), rest = _longestDelay - delay;
  if (delay <= 0) return;
  Set(Now() + delay);
  // Set clears the delay, so the rest goes back afterwards: of 10 seconds, catching up 4 leaves 6.
  SetLongestDelay(rest);
}

}  // namespace tidewheel::core
