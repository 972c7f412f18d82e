#pragma once

#include <optional>

#include "engine/object/object.h"

namespace tidewheel {

// What a finger, or the mouse, does to an object. A press goes to the front-most graphic or collider under
// it, and from there up to the first object whose components react to presses or clicks. That one gets all of
// it, the release too, wherever it happens.
struct PointerEvent {
  int finger = 0;
  Vector2 screen;      // where it is, in pixels from the lower left corner
  Vector2 pressed;     // where it went down
  Vector2 moved;       // since the last event
  Ref<Object> target;  // the front-most object under it when it went down; of a hover, the one under it now
  double pressedFor = 0;  // real seconds
  int clicks = 1;         // counts on while the same object is pressed again quickly
};

// The place of a point of the screen on an object, in the object's own coordinates. None when that is seen
// from the edge.
std::optional<Vector2> PointOn(const Object& object, Vector2 screen);
// The way of a finger since it went down, in the object's own coordinates: it may be turned.
Vector2 WayOn(const Object& object, const PointerEvent& event);
// The front-most object that takes the pointer there; with `except`, that one and all below it are left out.
Object* ObjectAt(Vector2 screen, const Object* except = nullptr);
bool IsWithin(const Object* object, const Object& outer);

// Components implement those that they want, and get them while they run.

class IPointerPress {
 public:
  virtual ~IPointerPress() = default;
  virtual void PointerPressed(const PointerEvent& event) = 0;
  // Once for each press: when the finger is lifted, when a drag takes it away, or when the object is hidden.
  virtual void PointerReleased(const PointerEvent& event) {}
};

// Pressed and released on the same object, without a drag between.
class IPointerClick {
 public:
  virtual ~IPointerClick() = default;
  virtual void PointerClicked(const PointerEvent& event) = 0;
};

// From the moment on when the finger has moved a little way; the click is then off. The drag goes to the
// first that wants it, from the pressed object up. What was pressed below is released.
class IPointerDrag {
 public:
  virtual ~IPointerDrag() = default;
  // A finger goes down on it or on something below it. True keeps the press from that: the finger has only
  // stopped what was still moving.
  virtual bool Touched(const PointerEvent& event) { return false; }
  // Asked with each move until somebody wants it.
  virtual bool WantsDrag(const PointerEvent& event) { return true; }
  virtual void DragBegun(const PointerEvent& event) {}
  virtual void Dragged(const PointerEvent& event) = 0;
  // Once for each drag, also when the object is hidden.
  virtual void DragEnded(const PointerEvent& event) {}
};

// Something dragged was let go over it, or over something below it. The drag ends after that.
class IPointerDrop {
 public:
  virtual ~IPointerDrop() = default;
  virtual void Dropped(const PointerEvent& event, Object& dragged) = 0;
};

// It, or something below it, is the front-most under the pointer. A finger counts while it is down.
class IPointerHover {
 public:
  virtual ~IPointerHover() = default;
  virtual void PointerEntered(const PointerEvent& event) = 0;
  virtual void PointerLeft(const PointerEvent& event) = 0;
};

class IPointerWheel {
 public:
  virtual ~IPointerWheel() = default;
  virtual void Wheeled(const PointerEvent& event, Vector2 notches) = 0;
};

}  // namespace tidewheel
