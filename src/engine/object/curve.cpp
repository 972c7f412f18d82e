/*
 * Evaluates a smooth curve through points, and reads one from a bare array or from a record that
 * also says whether it repeats. Read insists on rising times, because the search and the slopes in
 * At depend on them.
 */
#include "engine/object/curve.h"

#include <algorithm>
#include <cmath>

namespace tidewheel {
namespace {

struct CurveRecord {
  std::vector<Vector2> points;
  bool repeats = false;
  BOOST_DESCRIBE_CLASS(CurveRecord, (), (points, repeats), (), ())
};

float Slope(Vector2 from, Vector2 to) { return (to.y - from.y) / (to.x - from.x); }

}  // namespace

float Curve::At(float time) const {
  if (points.empty()) return 0;
  float first = points.front().x, length = points.back().x - first;
  // With points from 1 to 4, time 9 becomes 3; rounding down brings times before the start in as
  // well, so 0 becomes 3 too.
  if (repeats && length > 0) time = first + (time - first) - std::floor((time - first) / length) * length;
  auto after = std::ranges::upper_bound(points, time, {}, &Vector2::x);
  if (after == points.begin()) return points.front().y;
  if (after == points.end()) return points.back().y;

  size_t i = after - points.begin() - 1;
  Vector2 from = points[i], to = points[i + 1];
  float slope = Slope(from, to);
  // Through a point it goes with the harmonic mean of the slopes beside it; at a peak it is level.
  auto through = [&](float before, float behind) {
    // Slopes of 1 and 3 give 1.5, nearer to the flatter one.
    return before * behind <= 0 ? 0 : 2 * before * behind / (before + behind);
  };
  // The outer points have a neighbour on one side only and take the slope of their own piece, so
  // two points make a straight line.
  float begin = i == 0 ? slope : through(Slope(points[i - 1], from), slope);
  float end = i + 2 == points.size() ? slope : through(slope, Slope(to, points[i + 2]));
  float width = to.x - from.x, t = (time - from.x) / width, rest = 1 - t;
  return from.y * rest * rest * (1 + 2 * t) + to.y * t * t * (3 - 2 * t) +
         width * t * rest * (begin * rest - end * t);
}

void Field<Curve>::Read(Curve& field, const Json& value, FieldReader& reader) {
  CurveRecord record{field.points, field.repeats};
  if (value.IsArray())
    ReadField(record.points, value, reader);
  else
    ReadField(record, value, reader);
  for (size_t i = 1; i < record.points.size(); ++i) {
    // Put as a negation, so that a time that is not a number fails like an equal one.
    if (!(record.points[i].x > record.points[i - 1].x))
      return reader.Fail("needs points in the order of time");
  }
  field = {std::move(record.points), record.repeats};
}

}  // namespace tidewheel
