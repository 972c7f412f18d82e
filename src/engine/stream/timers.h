#pragma once

#include "engine/stream/stream.h"

namespace tidewheel {

// Streams on the game loop. Each subscriber has a timer of its own, which begins when it subscribes.

// Sends once, after this much game time, and completes.
Stream<Nothing> After(double seconds);
Stream<Nothing> AfterReal(double seconds);

// Sends 0, 1, 2, … each time when this much game time has passed. At most once a frame: what a long frame has
// missed is not made up for.
Stream<int64_t> Every(double seconds);
Stream<int64_t> EveryReal(double seconds);

// Sends in each frame, after its updates.
Stream<Nothing> EveryFrame();

}  // namespace tidewheel
