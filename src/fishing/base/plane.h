#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/base/random.h"

// The sea is a plane: angles are degrees about z, counter-clockwise from the right, and z is only the depth
// at which something is drawn.
namespace tidewheel::fishing {

inline Vector3 AtDepth(Vector2 point, float z) { return {point.x, point.y, z}; }
// A scale.
inline Vector3 Evenly(float factor) { return {factor, factor, 1}; }
inline Quaternion AboutZ(float degrees) { return Quaternion::FromAxis({0, 0, 1}, degrees); }
float AngleOf(Vector2 direction);
Vector2 DirectionOf(float degrees);
Vector2 Turned(Vector2 vector, float degrees);
// Of length 1; none stays none.
Vector2 Normalized(Vector2 vector);
// The rotation whose right axis points that way, and the one whose up axis does.
inline Quaternion RightToRotation(Vector2 right) { return AboutZ(AngleOf(right)); }
inline Quaternion UpToRotation(Vector2 up) { return AboutZ(AngleOf(up) - 90); }

// By so much on every side.
inline Rect Grown(Rect rect, float margin) {
  return {rect.x - margin, rect.y - margin, rect.width + 2 * margin, rect.height + 2 * margin};
}

// All evenly spread.
inline float RandomWithin(float eitherWay) { return Random::Float(-eitherWay, eitherWay); }
inline bool RandomBool() { return Random::Int(0, 2) == 1; }
inline Vector2 RandomDirection() { return DirectionOf(Random::Float(0, 360)); }
Vector2 RandomInDisc(float radius);
Vector2 RandomIn(Rect rect);
// Takes it out of the list. Throws std::out_of_range when there is none.
template <class T>
T TakeRandom(std::vector<T>& all) {
  const int64_t index = Random::Int(0, std::ssize(all));
  T taken = std::move(all.at(index));
  all.erase(all.begin() + index);
  return taken;
}

}  // namespace tidewheel::fishing
