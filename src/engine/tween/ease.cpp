/*
 * Maps a part of the time to a part of the way. Eased settles the ends, Linear and Spring by
 * itself; the others come from one "In" curve per family, turned around for "Out" and joined from
 * two halves for "InOut".
 */
#include "engine/tween/ease.h"

#include <cmath>
#include <numbers>

namespace tidewheel {
namespace {

constexpr double pi = std::numbers::pi;

double OutBounce(double t) {
  constexpr double steepness = 7.5625, width = 2.75;
  struct Hop {
    double end, middle, floor;
  };
  // Each hop is a parabola around its middle, with `floor` as its lowest value.
  constexpr Hop hops[] = {{1, 0, 0}, {2, 1.5, 0.75}, {2.5, 2.25, 0.9375}, {width, 2.625, 0.984375}};
  for (const Hop& hop : hops) {
    if (t >= hop.end / width) continue;
    t -= hop.middle / width;
    return steepness * t * t + hop.floor;
  }
  return 1;
}

// The families in the order of the enumeration, each as it sets off.
double In(int family, double t) {
  switch (family) {
    case 0:
      return t * t;
    case 1:
      return t * t * t;
    case 2:
      return t * t * t * t;
    case 3:
      return 1 - std::cos(t * pi / 2);
    case 4:
      // 2^10 - 1 is 1023, so the curve runs from 0 to 1.
      return (std::exp2(10 * t) - 1) / 1023;
    case 5:
      return 1 - std::sqrt(1 - t * t);
    default:
      return 1 - OutBounce(1 - t);
  }
}

}  // namespace

double Eased(Ease ease, double t) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::Linear) return t;
  if (ease == Ease::Spring) return 1 - std::pow(1 - t, 3) * std::cos(t * pi * 2.5);
  // InOutCubic is 6, so index 5: family 1, remainder 2. New families need all three, before
  // Spring.
  int index = static_cast<int>(ease) - 1, family = index / 3;
  switch (index % 3) {
    case 0:
      return In(family, t);
    case 1:
      return 1 - In(family, 1 - t);
    default:
      return t < 0.5 ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
  }
}

}  // namespace tidewheel
