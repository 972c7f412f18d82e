/*
 * Shows a light that brakes along a ring and one that leaps at random, each from a way and a pace.
 */
#include "slots/titles/common/motion/motion_demo.h"

namespace tidewheel::legacy {

void MotionDemo::RunAround(int end) {
  constexpr int braking = 10;  // steps
  light->Run(WayAround(light->PlaceCount(), light->Place(), end, 30), [](int step, int steps) {
    const int left = steps - step;
    // The last steps take 0.125, 0.167, 0.25 and 0.5 seconds.
    return LightStep{.lit = left < braking ? 0.5 / (left + 1) : 0.04};
  });
}

void MotionDemo::RunAtRandom(int end) {
  light->Run(WayAtRandom(light->PlaceCount(), 9, end),
             [](int step, int) { return LightStep{.dark = 0.03 * step, .lit = 0.2}; });
}

}  // namespace tidewheel::legacy
