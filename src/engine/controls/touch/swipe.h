#pragma once

#include <map>

#include "engine/controls/touch/pointer.h"
#include "engine/object/scene_event.h"

namespace tidewheel {

// When a swipe is told of: as soon as it is one, then again each time when the fingers have gone on as far,
// or when they are lifted.
enum class SwipeEnd { AtOnce, Continuously, WhenLifted };
BOOST_DESCRIBE_ENUM(SwipeEnd, AtOnce, Continuously, WhenLifted)

// Quick strokes over its object, or over things on it that don't want the drag themselves.
class Swipe : public Component, public IPointerDrag {
 public:
  // How many fingers it takes.
  void SetFingers(int value) { fingers = value; }
  void SetEnd(SwipeEnd value) { end = value; }

  // The way of the last finger, in pixels, up and right are positive.
  SceneEvent<Vector2>& Swiped() { return swiped; }

  void DragBegun(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override;

 private:
  struct Start {
    Vector2 at;
    double time = 0;
    bool isTold = false;
  };
  void Tell(const PointerEvent& event);

  int fingers = 1;
  SwipeEnd end = SwipeEnd::WhenLifted;
  SceneEvent<Vector2> swiped;

  std::map<int, Start> _starts;

  BOOST_DESCRIBE_CLASS(Swipe, (Component), (), (), (fingers, end, swiped))
};

}  // namespace tidewheel
