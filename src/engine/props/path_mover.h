#pragma once

#include <vector>

#include "engine/object/scene_event.h"
#include "engine/tween/tween.h"

namespace tidewheel {

// A smooth way through the places of its object's children. They may be moved at any time, also under
// somebody who is on the way.
class WaypointPath : public Component {
 public:
  size_t Count() const { return GetObject().Children().size(); }
  Object& Waypoint(size_t index) const;  // throws std::out_of_range
  // In the world: 0 is the first waypoint, 1.5 halfway between the second and the third.
  Vector3 At(float waypoint) const;

  BOOST_DESCRIBE_CLASS(WaypointPath, (Component), (), (), ())
};

// Takes its object along a path, at about an even speed.
class PathMover : public Component {
 public:
  void SetPath(Ref<WaypointPath> value);             // which may be none; it stops
  void SetSeconds(float value) { seconds = value; }  // for the whole path

  // From the first waypoint, also when it is on its way. Nothing without a path of two at least.
  Tween StartMove();
  void Stop() { _move.Kill(); }
  bool IsMoving() const { return _move.IsActive(); }

  SceneEvent<int>& WaypointReached() { return waypointReached; }  // each but the one that it sets out from

 private:
  void Started() override;
  void Destroyed() override { Stop(); }
  void Place(float distance);

  Ref<WaypointPath> path;
  float seconds = 1;
  Ease ease = Ease::Linear;
  int rounds = 1;  // -1: without end
  LoopKind loop = LoopKind::Restart;
  bool facesAhead = false;  // its right side does
  bool startsByItself = false;
  SceneEvent<int> waypointReached;

  std::vector<float> _distances;  // of the waypoints from the first, as they were when it set out
  float _at = 0;                  // see WaypointPath::At
  Tween _move;

  BOOST_DESCRIBE_CLASS(PathMover, (Component), (StartMove, Stop), (),
                       (path, seconds, ease, rounds, loop, facesAhead, startsByItself, waypointReached))
};

}  // namespace tidewheel
