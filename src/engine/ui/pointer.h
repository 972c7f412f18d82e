#pragma once

#include "engine/object/object.h"

namespace tidewheel {

// What a finger, or the mouse, does to an object. A press goes to the front-most graphic or collider under
// it, and from there up to the first object whose components react; that one also gets the release, wherever
// it happens.
struct PointerEvent {
  int finger = 0;
  Vector2 screen;         // where it is, in pixels from the lower left corner
  Vector2 pressed;        // where it went down
  Vector2 moved;          // since the last event
  Ref<Object> target;     // the front-most object under it
  double pressedFor = 0;  // real seconds
  int clicks = 1;
};

// Components implement those that they want.
class IPointerPress {
 public:
  virtual ~IPointerPress() = default;
  virtual void PointerPressed(const PointerEvent& event) = 0;
  virtual void PointerReleased(const PointerEvent& event) {}
};
// Pressed and released on the same object, without a drag between.
class IPointerClick {
 public:
  virtual ~IPointerClick() = default;
  virtual void PointerClicked(const PointerEvent& event) = 0;
};
// From the moment on when the finger has moved a little way; the click is then off.
class IPointerDrag {
 public:
  virtual ~IPointerDrag() = default;
  virtual void DragBegun(const PointerEvent& event) {}
  virtual void Dragged(const PointerEvent& event) = 0;
  virtual void DragEnded(const PointerEvent& event) {}
};
// Something dragged was let go over it.
class IPointerDrop {
 public:
  virtual ~IPointerDrop() = default;
  virtual void Dropped(const PointerEvent& event, Object& dragged) = 0;
};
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
