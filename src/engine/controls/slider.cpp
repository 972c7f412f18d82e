#include "engine/controls/slider.h"

#include "engine/controls/touch/reactions.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {

void Slider::Created() {
  if (!look) look = handle;
  Put(value);
  Show();
}

void Slider::SetValue(float to) {
  if (Put(to)) changed.Raise(value);
}

void Slider::SetRange(float least, float most) {
  min = least;
  max = most;
  SetValue(value);
  Show();
}

void Slider::SetWhole(bool to) {
  whole = to;
  SetValue(value);
}

bool Slider::Put(float to) {
  if (whole) to = std::round(to);
  to = std::max(min, std::min(to, max));
  if (std::exchange(value, to) == to) return false;
  Show();
  return true;
}

float Slider::Part() const { return max > min ? (value - min) / (max - min) : 0; }

void Slider::Show() {
  float part = IsReversed() ? 1 - Part() : Part();
  Axis axis = IsUpright() ? Axis::Y : Axis::X;
  Image* picture = fill ? fill->Get<Image>() : nullptr;
  if (picture && picture->GetKind() == ImageKind::Filled) {
    picture->SetFillAmount(Part());
  } else if (fill) {
    CanvasBox box = fill->GetBox();
    Along(box.anchorMin, axis) = IsReversed() ? part : 0;
    Along(box.anchorMax, axis) = IsReversed() ? 1 : part;
    fill->SetBox(box);
  }
  if (handle) {
    CanvasBox box = handle->GetBox();
    Along(box.anchorMin, axis) = Along(box.anchorMax, axis) = part;
    handle->SetBox(box);
  }
}

// What part of the way a finger is on: over the room that the handle moves in.
std::optional<float> Slider::PartAt(Vector2 screen) const {
  const Object* track = handle ? handle->Parent() : fill ? fill->Parent() : &GetObject();
  std::optional<Vector2> at = PointOn(*track, screen);
  Rect room = track->LocalRect();
  float length = IsUpright() ? room.height : room.width;
  if (!at || length <= 0) return std::nullopt;
  float part = (IsUpright() ? at->y - room.y : at->x - room.x) / length;
  return IsReversed() ? 1 - part : part;
}

void Slider::PointerPressed(const PointerEvent& event) {
  Control::PointerPressed(event);
  std::optional<Vector2> onHandle = handle ? PointOn(*handle, event.screen) : std::nullopt;
  bool isTaken = onHandle && handle->LocalRect().Contains(*onHandle);
  _grip = isTaken ? PartAt(event.screen).value_or(Part()) - Part() : 0;
  // In a list the finger may only be about to scroll: then it has to move along, or tap.
  bool mayScroll = GetObject().Parent() && FindReacting<IPointerDrag>(GetObject().Parent());
  if (!isTaken && !mayScroll) Follow(event);
}

bool Slider::WantsDrag(const PointerEvent& event) {
  Vector2 way = WayOn(GetObject(), event);
  return IsInteractable() && (std::abs(way.y) > std::abs(way.x)) == IsUpright();
}

void Slider::Follow(const PointerEvent& event) {
  std::optional<float> part = PartAt(event.screen);
  if (part && IsInteractable()) SetValue(min + (*part - _grip) * (max - min));
}

}  // namespace tidewheel
