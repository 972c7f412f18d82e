#pragma once

#include <cstdint>

namespace tidewheel {

// The random source of the whole game. Starts differently each time, unless seeded. Main thread only.
class Random {
 public:
  // The same seed gives the same numbers, on every machine.
  static void Seed(uint64_t seed);

  // From the first bound up to, but not including, the second; with swapped bounds down to it. Equal ones
  // give that number.
  static int64_t Int(int64_t from, int64_t to);
  // Between the bounds, in either order, both included.
  static float Float(float from, float to);
};

}  // namespace tidewheel
