#pragma once

#include "engine/stream/stream.h"
#include "engine/ui/graphics/text.h"

// Labels that follow the server's clock, for as long as the handle is kept.
namespace tidewheel::club {

// Each number of seconds that is left: 1h0m.
Subscription ShowCountdown(const Stream<int64_t>& seconds, Text& label);
Subscription ShowCountdownTo(int64_t deadline, Text& label);
// How long ago that was.
Subscription ShowAge(int64_t time, Text& label);

}  // namespace tidewheel::club
