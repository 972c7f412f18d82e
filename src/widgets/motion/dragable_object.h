#pragma once

#include "engine/controls/touch/pointer.h"

namespace tidewheel::widgets {

// Follows the finger that drags it, and stays where it is let go.
class DragableObject : public Component, public IPointerDrag {
 public:
  bool Moveable = true;  // else the drag goes to what lies around it

  bool WantsDrag(const PointerEvent&) override { return Moveable; }
  void DragBegun(const PointerEvent& event) override { Dragged(event); }
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override { Dragged(event); }

  BOOST_DESCRIBE_CLASS(DragableObject, (Component), (Moveable), (), ())
};

}  // namespace tidewheel::widgets
