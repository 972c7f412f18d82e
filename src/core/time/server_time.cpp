#include "core/time/server_time.h"

#include "engine/stream/timers.h"
#include "engine/task/loop.h"

namespace tidewheel::core {

void ServerTime::Set(int64_t time) {
  _timer = EveryReal(1).Subscribe(*this, [this, time, since = Time::Real()] {
    // A tick may come a rounding error early.
    _now.Set(Sum(time, ToAmount(Time::Real() - since + 0.001)));
  });
  _now.Set(time);
}

}  // namespace tidewheel::core
