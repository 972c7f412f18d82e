/*
 * Turns the server's seconds into label text. ShowCountdownTo passes the time left until its
 * deadline on to ShowCountdown.
 */
#include "club/widgets/clock_labels.h"

#include "club/widgets/rows.h"
#include "core/scene/stream_binding.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::club {

Subscription ShowCountdown(const Stream<int64_t>& seconds, Text& label) {
  return core::SubscribeToText(
      seconds.Map([](int64_t left) { return core::ToAutoFormatCountdownText(left); }), label);
}

Subscription ShowCountdownTo(int64_t deadline, Text& label) {
  return ShowCountdown(core::Utils::ServerTime().ObserveLeft(deadline), label);
}

Subscription ShowAge(int64_t time, Text& label) {
  // The stream's value serves just as a tick: TimeSince reads the clock itself.
  return core::SubscribeToText(
      core::Utils::ServerTime().ObserveNow().Map([time](int64_t) { return TimeSince(time); }), label);
}

}  // namespace tidewheel::club
