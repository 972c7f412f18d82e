/*
 * Works out when each reel stops and with what sound, and keeps the delayed actions of a spin so
 * that they can be dropped together.
 */
#include "slots/legacy/stop_plan.h"

#include <algorithm>

namespace tidewheel::legacy {

std::vector<ReelStop> PlanStops(const std::vector<Ref<Reel>>& reels, const StopRules& rules) {
  std::vector<ReelStop> stops;
  double seconds = 0;
  size_t scatters = 0;
  for (size_t i = 0; i < reels.size(); ++i) {
    bool isWithLast = i > 0 && reels[i]->Locker() && reels[i]->Locker() == reels[i - 1]->Locker();
    // Two reels with scatters make the next ones expected. With interval 0.2, expectation 1 and
    // scatters on reels 0 and 1, the stops come at 0, 0.2 and 1.4; a scatter on reel 2 ends it,
    // and reel 3 follows at 1.6.
    bool isExpected = reels[i]->IsTurning() && !isWithLast && scatters == neededScatters - 1;
    if (i > 0 && !isWithLast) seconds += rules.interval + (isExpected ? rules.expectation : 0);

    ReelStop& stop = stops.emplace_back(static_cast<int>(i), seconds);
    stop.isExpected = isExpected;
    if (std::ranges::find(reels[i]->Result(), rules.scatter) == reels[i]->Result().end()) continue;
    ++scatters;
    // A first scatter on reel 3 of five gives 1 + 1 = 2, too few for three, so it keeps the plain
    // sound.
    bool isHopeLeft = scatters + reels.size() - 1 - i >= neededScatters;
    if (isHopeLeft) stop.sound = "Scatter_stop_" + std::to_string(scatters);
  }
  return stops;
}

void StopHelperClass::Delay(double seconds, Handler<void()> action) {
  _timers.push_back(MakeSequence().Wait(seconds).Append(std::move(action)));
}

void StopHelperClass::Dispose() {
  for (const Tween& each : std::exchange(_timers, {})) each.Kill();
}

}  // namespace tidewheel::legacy
