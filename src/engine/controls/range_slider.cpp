#include "engine/controls/range_slider.h"

#include <algorithm>
#include <cmath>

namespace tidewheel {

void RangeSlider::SetValues(int from, int to) {
  from = std::max(min, std::min(from, max));
  to = std::max(from, std::min(to, max));
  const bool isChange = from != lower || to != upper;
  lower = from;
  upper = to;
  Stretch(*lowerHandle, lower, lower);
  Stretch(*upperHandle, upper, upper);
  if (fill) Stretch(*fill, lower, upper);
  if (isChange) changed.Raise();
}

void RangeSlider::SetLimits(int least, int most) {
  min = least;
  max = most;
  SetValues(lower, upper);
}

void RangeSlider::Stretch(Object& object, int from, int to) const {
  auto partOf = [this](int value) { return max > min ? float(value - min) / float(max - min) : 0; };
  CanvasBox box = object.GetBox();
  box.anchorMin.x = partOf(from);
  box.anchorMax.x = partOf(to);
  object.SetBox(box);
}

std::optional<float> RangeSlider::ValueAt(Vector2 screen) const {
  const Object& track = *lowerHandle->Parent();
  const std::optional<Vector2> at = PointOn(track, screen);
  const Rect room = track.LocalRect();
  if (!at || room.width <= 0) return std::nullopt;
  return min + std::clamp((at->x - room.x) / room.width, 0.f, 1.f) * (max - min);
}

void RangeSlider::PointerPressed(const PointerEvent& event) {
  Control::PointerPressed(event);
  // Of two in one place, the way that the finger goes tells which it has.
  _taken = Handle::Either;
  if (lower < upper)
    _taken = 2 * ValueAt(event.screen).value_or(min) < lower + upper ? Handle::Lower : Handle::Upper;
}

bool RangeSlider::WantsDrag(const PointerEvent& event) {
  const Vector2 way = WayOn(GetObject(), event);
  return IsInteractable() && std::abs(way.x) >= std::abs(way.y);
}

void RangeSlider::Dragged(const PointerEvent& event) {
  const std::optional<float> at = ValueAt(event.screen);
  if (!at || !IsInteractable()) return;
  const int value = static_cast<int>(std::lround(*at));
  if (_taken == Handle::Either && value != lower) _taken = value < lower ? Handle::Lower : Handle::Upper;
  _taken == Handle::Lower ? SetValues(std::min(value, upper), upper) : SetValues(lower, value);
}

}  // namespace tidewheel
