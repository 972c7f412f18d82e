/*
 * Turns points of the screen into an object's own coordinates, through the view that shows it, and
 * finds the object under a point.
 */
#include "engine/controls/touch/pointer.h"

#include "engine/ui/stage.h"

namespace tidewheel {

std::optional<Vector2> PointOn(const Object& object, Vector2 screen) {
  return Stage::Get().ViewOf(object).ToLocal(screen, object);
}

Vector2 WayOn(const Object& object, const PointerEvent& event) {
  auto from = PointOn(object, event.pressed), to = PointOn(object, event.screen);
  // No way at all when either point can't be placed on the object.
  return from && to ? *to - *from : Vector2();
}

Object* ObjectAt(Vector2 screen, const Object* except) {
  for (Object* object : Stage::Get().ObjectsAt(screen)) {
    if (!except || !IsWithin(object, *except)) return object;
  }
  return nullptr;
}

bool IsWithin(const Object* object, const Object& outer) {
  while (object && object != &outer) object = object->Parent();
  return object;
}

}  // namespace tidewheel
