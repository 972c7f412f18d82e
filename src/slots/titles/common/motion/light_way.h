#pragma once

#include <functional>
#include <vector>

namespace tidewheel::legacy {

// Which places a light passes, by their numbers from 0, to its end: the last one.

// From one to the next, and from the last on to the first: along a ring, or a row that begins anew. First
// `least` steps, then on to the start of the row, and from there to the end.
std::vector<int> WayAround(int places, int from, int end, int least);

// From any to any other, `leaps` of them and then to the end. The last two aren't like the end: those that
// hold for this number, or the end itself. Where no place is left, it goes to the end.
std::vector<int> WayAtRandom(int places, int leaps, int end, const std::function<bool(int)>& isLikeEnd = {});

}  // namespace tidewheel::legacy
