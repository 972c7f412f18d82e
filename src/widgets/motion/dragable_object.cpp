/*
 * Moves an object to the point under the pointer, if PointOn finds one and Moveable is set.
 */
#include "widgets/motion/dragable_object.h"

namespace tidewheel::widgets {

void DragableObject::Dragged(const PointerEvent& event) {
  Object& object = GetObject();
  if (auto at = PointOn(object, event.screen); at && Moveable) object.SetPosition(object.PointToWorld(*at));
}

}  // namespace tidewheel::widgets
