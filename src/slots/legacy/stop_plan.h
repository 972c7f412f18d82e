#pragma once

#include <string>
#include <vector>

#include "slots/legacy/reel.h"

namespace tidewheel::legacy {

// When a reel is told to stop, and how that sounds.
struct ReelStop {
  int reel;
  double seconds;
  std::string sound = "reel_stop";
  bool isExpected = false;  // it may bring the last scatter that is needed: the player is to hold his breath
};

struct StopRules {
  double interval;           // seconds from reel to reel; those that are held in step stop together
  std::string_view scatter;  // the symbol that is hoped for; may be empty
  double expectation = 0;    // how much longer an expected reel turns
};

constexpr size_t neededScatters = 3;  // for free spins

// By the results that the reels are to land on.
std::vector<ReelStop> PlanStops(const std::vector<Ref<Reel>>& reels, const StopRules& rules);

// What is still to come in a spin, such as the stops of its reels.
class StopHelperClass {
 public:
  void Delay(double seconds, Handler<void()> action);
  void Dispose();  // nothing of that comes any more

 private:
  std::vector<Tween> _timers;
};

}  // namespace tidewheel::legacy
