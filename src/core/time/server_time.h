#pragma once

#include <concepts>
#include <cstdint>

#include "core/data/amounts.h"
#include "core/device.h"
#include "engine/stream/property.h"

namespace tidewheel::core {

// The server's time, in seconds since 1970 (UTC). Whatever is limited in time compares with it.
class ServerTime : public Scoped {
 public:
  explicit ServerTime(const Device& device) { Set(device.now); }

  int64_t Now() const { return _now.Current(); }
  // Below 0 once the end has passed.
  int64_t Left(int64_t endTime) const { return Difference(endTime, Now()); }

  // Counts on from here, in real seconds: a pause of the app or of the game doesn't put it behind.
  void Set(int64_t time);
  // What was set has been so many seconds on its way, at most.
  void SetLongestDelay(int64_t seconds) { _longestDelay = seconds; }
  // The server has named its time again: the clock catches up with it, by no more than that delay.
  void CatchUp(int64_t time);

  // Each of these sends at once, then when the second changes.
  Stream<int64_t> ObserveNow() const { return _now.Values(); }
  Stream<int64_t> ObservableNow() const { return ObserveNow(); }
  Stream<int64_t> ObserveLeft(int64_t endTime) const {
    return ObserveLeft([endTime] { return endTime; });
  }
  // Asks for the end each time.
  template <std::invocable F>
  Stream<int64_t> ObserveLeft(F endTime) const {
    return ObserveNow().Map([endTime](int64_t now) { return Difference(endTime(), now); });
  }
  // While more than 0 seconds are left; then it completes.
  Stream<int64_t> ObserveCountDown(int64_t endTime) const {
    return ObserveLeft(endTime).TakeWhile([](int64_t left) { return left > 0; });
  }

 private:
  Property<int64_t> _now;
  int64_t _longestDelay = 0;
  Subscription _timer;
};

}  // namespace tidewheel::core
