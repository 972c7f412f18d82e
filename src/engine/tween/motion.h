#pragma once

#include <vector>

#include "engine/tween/value.h"

namespace tidewheel {

// From where it is through all the points, smoothly and at an even speed.
Tween TweenPath(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                std::vector<Vector3> points, double seconds);

// Throws a value about and brings it back to where it was.
struct Shaking {
  Vector3 strength;
  int times = 10;
  float randomness = 90;  // degrees by which a throw may miss the direction opposite to the one before
  bool fades = true;
};
Tween TweenShake(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                 const Shaking& shaking, double seconds);

// Pushes a value by an amount, and lets it swing back to where it was.
struct Punching {
  Vector3 amount;
  int times = 10;
  float elasticity = 1;  // how far it swings to the other side: 0 is not at all
};
Tween TweenPunch(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                 const Punching& punching, double seconds);

}  // namespace tidewheel
