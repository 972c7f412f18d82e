/*
 * Converts between angles in degrees and vectors, and draws random points, all on the plane of the
 * sea.
 */
#include "fishing/base/plane.h"

#include <numbers>

namespace tidewheel::fishing {

namespace {

constexpr float degree = std::numbers::pi_v<float> / 180;

}  // namespace

float AngleOf(Vector2 direction) { return std::atan2(direction.y, direction.x) / degree; }

Vector2 DirectionOf(float degrees) { return {std::cos(degrees * degree), std::sin(degrees * degree)}; }

Vector2 Turned(Vector2 vector, float degrees) {
  Vector2 right = DirectionOf(degrees);
  // The second axis is the first turned by 90 degrees: at 90, right is (0, 1) and up is (-1, 0),
  // so (1, 0) becomes (0, 1).
  return right * vector.x + Vector2{-right.y, right.x} * vector.y;
}

Vector2 Normalized(Vector2 vector) {
  float length = vector.Length();
  return length > 0 ? vector * (1 / length) : vector;
}

Vector2 RandomInDisc(float radius) {
  Vector2 direction = RandomDirection();
  // Area grows with the square of the radius; without the root, points would crowd at the centre.
  return direction * (radius * std::sqrt(Random::Float(0, 1)));
}

Vector2 RandomIn(Rect rect) {
  return {Random::Float(rect.x, rect.x + rect.width), Random::Float(rect.y, rect.y + rect.height)};
}

}  // namespace tidewheel::fishing
