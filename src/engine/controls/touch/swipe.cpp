/*
 * Measures the stroke of a dragging finger and raises the event when it is long and fast enough.
 */
#include "engine/controls/touch/swipe.h"

#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

// In parts of the screen's shorter side, and of that in a second.
constexpr float shortest = 0.1f, slowest = 0.4f;

}  // namespace

void Swipe::DragBegun(const PointerEvent& event) {
  _starts[event.finger] = {event.pressed, Time::Real() - event.pressedFor};
}

void Swipe::Dragged(const PointerEvent& event) {
  if (end != SwipeEnd::WhenLifted) Tell(event);
}

void Swipe::DragEnded(const PointerEvent& event) {
  // Told before the erasing, as the number of starts must still match the fingers.
  if (end == SwipeEnd::WhenLifted) Tell(event);
  _starts.erase(event.finger);
}

void Swipe::Tell(const PointerEvent& event) {
  Start& start = _starts[event.finger];
  if (start.isTold || static_cast<int>(_starts.size()) != fingers) return;
  Vector2 way = event.screen - start.at, size = Stage::Get().GetScreen().Size().Current();
  float length = way.Length() / std::min(size.x, size.y);
  double seconds = Time::Real() - start.time;
  // On a shorter side of 1080 pixels, a stroke of 0.5 seconds needs 216, and none passes below
  // 108.
  if (length < shortest || length < slowest * seconds) return;
  start = {event.screen, Time::Real(), end != SwipeEnd::Continuously};
  swiped.Raise(way);
}

}  // namespace tidewheel
