#pragma once

#include <vector>

#include "engine/object/field.h"

namespace tidewheel {

// A value over time, drawn smoothly through its points: it never goes beyond them, and two points make a
// straight line. In scenes [[0, 0], [0.3, 1.2], [1, 1]], or {"points": […], "repeats": true}.
struct Curve {
  std::vector<Vector2> points;  // by time
  // Before and after its points it begins anew, instead of keeping the first and last value.
  bool repeats = false;

  // 0 without points.
  float At(float time) const;

  friend bool operator==(const Curve&, const Curve&) = default;
};

template <>
struct Field<Curve> {
  static void Read(Curve& field, const Json& value, FieldReader& reader);
  static void Copy(Curve& to, const Curve& from, const CopyMap&) { to = from; }
};

}  // namespace tidewheel
