/*
 * Places a handle within its parent from the area's position once a frame, and turns a finger's
 * place there back into a fraction of the area's range. LateUpdate leaves the room, length and
 * start behind; PointerPressed and Follow measure against these, so they work with the last
 * layout.
 */
#include "engine/lists/scroll_bar.h"

namespace tidewheel {

void ScrollBar::Created() {
  if (!look) look = handle;
}

void ScrollBar::LateUpdate() {
  if (!area || !handle) return;
  Axis axis = area->Direction();
  bool isNeeded = area->Range() > 0;
  handle->SetActive(isNeeded);
  if (!isNeeded) return;
  _room = Along(handle->Parent()->Size(), axis);
  // In a room of 400, a view of 200 on content of 1000 gives 80; content of 10000 would give 8,
  // which `shortest` raises to 30.
  _length = std::min(_room, std::max(shortest, _room * area->ViewSize() / area->ContentSize()));
  _start = (_room - _length) * std::clamp(area->Fraction(), 0.f, 1.f);

  CanvasBox box = handle->GetBox();
  bool isHorizontal = area->IsHorizontal();
  Along(box.anchorMin, axis) = Along(box.anchorMax, axis) = Along(box.pivot, axis) = isHorizontal ? 0 : 1;
  Along(box.size, axis) = _length;
  Along(box.position, axis) = isHorizontal ? _start : -_start;
  handle->SetBox(box);
}

// From the start of the room.
float ScrollBar::PlaceOf(Vector2 screen) const {
  const Object& room = *handle->Parent();
  Vector2 at = PointOn(room, screen).value_or(Vector2());
  Rect box = room.LocalRect();
  return area->IsHorizontal() ? at.x - box.x : box.y + box.height - at.y;
}

void ScrollBar::PointerPressed(const PointerEvent& event) {
  Control::PointerPressed(event);
  if (!area || !handle) return;
  float grip = PlaceOf(event.screen) - _start;
  // Pressed beside the handle, it is taken by its middle.
  _grip = grip >= 0 && grip <= _length ? grip : _length / 2;
}

void ScrollBar::Follow(const PointerEvent& event) {
  if (!area || !handle || !IsInteractable() || _room <= _length) return;
  area->SetFraction(std::clamp((PlaceOf(event.screen) - _grip) / (_room - _length), 0.f, 1.f));
}

}  // namespace tidewheel
