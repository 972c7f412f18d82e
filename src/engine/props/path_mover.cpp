/*
 * Lays a curve through the waypoints and drives an object along it by distance. StartMove measures
 * the path and starts a tween over its length; at each step Place turns the distance into a
 * waypoint number, moves the object there and raises the waypoints passed. The lengths stay as
 * measured for the whole move, while the curve follows the waypoints as they are at the moment.
 */
#include "engine/props/path_mover.h"

#include <algorithm>
#include <numbers>

#include "engine/tween/value.h"

namespace tidewheel {

Object& WaypointPath::Waypoint(size_t index) const {
  if (index >= Count()) throw std::out_of_range(LogName() + " has no waypoint " + std::to_string(index));
  return *GetObject().Children()[index];
}

Vector3 WaypointPath::At(float waypoint) const {
  int last = static_cast<int>(Count()) - 1, from = static_cast<int>(waypoint);
  // Beyond either end the outermost waypoint is used again, so the curve needs no extra points
  // there.
  auto point = [&](int after) { return Waypoint(std::max(0, std::min(from + after, last))).Position(); };
  Vector3 start = point(0), way = point(1) - start;
  Vector3 out = (point(1) - point(-1)) * 0.5f, in = (point(2) - start) * 0.5f;  // its directions at both ends
  float t = waypoint - static_cast<float>(from);
  // A cubic with the given directions at its ends: t = 0 gives start, and at t = 1 the terms add
  // up to start + way.
  return start + (out + (way * 3 - out * 2 - in + (out + in - way * 2) * t) * t) * t;
}

void PathMover::Started() {
  if (startsByItself) StartMove();
}

void PathMover::SetPath(Ref<WaypointPath> value) {
  Stop();
  path = value;
}

Tween PathMover::StartMove() {
  Stop();
  if (!path || path->Count() < 2) return {};
  _distances = {0};
  for (size_t i = 1; i < path->Count(); ++i) {
    float way = (path->Waypoint(i).Position() - path->Waypoint(i - 1).Position()).Length();
    // Above 0 even where two waypoints coincide, since Place divides by it.
    _distances.push_back(_distances.back() + std::max(way, 0.001f));
  }
  // Place compares with the last `_at`; one left from an earlier move could raise waypoints at the
  // start.
  _at = 0;
  Place(0);
  _move = TweenValue<float>(
      *this, {}, [this](float distance) { Place(distance); }, Between(0.f, _distances.back()), seconds);
  return _move.SetEase(ease).SetLoops(rounds, loop);
}

void PathMover::Place(float distance) {
  if (!path) return Stop();
  // With distances 0, 3 and 5, a distance of 4 finds the 5, is half way there from the 3, and
  // gives 1.5. The first and last are left out of the search, so that there is a neighbour on both
  // sides at the ends too.
  auto next = std::upper_bound(_distances.begin() + 1, _distances.end() - 1, distance);
  float part = std::clamp((distance - next[-1]) / (*next - next[-1]), 0.f, 1.f);
  float before = std::exchange(_at, static_cast<float>(next - _distances.begin() - 1) + part);
  auto last = static_cast<float>(_distances.size() - 1);
  bool isBack = _at < before && loop == LoopKind::BackAndForth;

  GetObject().SetPosition(path->At(_at));
  if (facesAhead) {
    Vector3 ahead =
        (path->At(std::min(_at + 0.01f, last)) - path->At(std::max(_at - 0.01f, 0.f))) * (isBack ? -1 : 1);
    Vector3 angles = GetObject().LocalAngles();
    GetObject().SetLocalAngles(
        {angles.x, angles.y, std::atan2(ahead.y, ahead.x) * 180 / std::numbers::pi_v<float>});
  }

  auto reach = [this](float waypoint) { waypointReached.Raise(static_cast<int>(waypoint)); };
  // From 2.3 back to 0.9 this raises 2 and 1. A waypoint that it stood on exactly isn't raised
  // again.
  if (isBack) {
    for (float each = std::ceil(before) - 1; each >= _at; --each) reach(each);
  } else {
    float upTo = _at < before ? last : _at;  // it has begun anew
    for (float each = std::floor(before) + 1; each <= upTo; ++each) reach(each);
  }
}

}  // namespace tidewheel
