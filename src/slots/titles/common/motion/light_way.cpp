/*
 * Lays out the places a running light passes, either in turn around a ring or in random leaps, as
 * a list that leaves out the start.
 */
#include "slots/titles/common/motion/light_way.h"

#include "core/data/collections.h"

namespace tidewheel::legacy {

std::vector<int> WayAround(int places, int from, int end, int least) {
  if (places < 1) return {};
  // With 20 places, from 3 to 5 and least 30: step 30 is on 13, 7 more reach 0, 5 more the end, 42
  // in all.
  const int steps = least + places - (from + least) % places + end;
  std::vector<int> way;
  for (int step = 1; step <= steps; ++step) way.push_back((from + step) % places);
  return way;
}

std::vector<int> WayAtRandom(int places, int leaps, int end, const std::function<bool(int)>& isLikeEnd) {
  std::vector<int> way;
  for (int leap = 0; leap < leaps; ++leap) {
    std::vector<int> allowed;
    for (int place = 0; place < places; ++place) {
      const bool isKept = leap >= leaps - 2 && (place == end || (isLikeEnd && isLikeEnd(place)));
      if (!isKept && (way.empty() || way.back() != place)) allowed.push_back(place);
    }
    if (allowed.empty()) break;
    way.push_back(core::RandomItem(allowed));
  }
  // With a single place the leaps may already stop on the end, which isn't listed twice.
  if (way.empty() || way.back() != end) way.push_back(end);
  return way;
}

}  // namespace tidewheel::legacy
