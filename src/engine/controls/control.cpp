/*
 * Follows the one finger that holds a control, and turns that into a depth from which zoom and
 * tint are worked out. Pointer calls go through Answer, which animates the depth; SetDepth applies
 * it and is also how a changed state is shown.
 */
#include "engine/controls/control.h"

#include "engine/tween/sequence.h"
#include "engine/tween/value.h"

namespace tidewheel {
namespace {

constexpr double pressSeconds = 0.06, backSeconds = 0.3;

}  // namespace

bool Control::IsInteractable() const {
  return interactable && IsRunning() && AlphaGroup::IsInteractable(GetObject());
}

void Control::SetInteractable(bool value) {
  interactable = value;
  if (IsRunning()) ShowState();
}

void Control::PointerPressed(const PointerEvent& event) {
  if (!IsInteractable()) return;
  _finger = event.finger;
  Answer(true);
}

void Control::PointerReleased(const PointerEvent& event) {
  if (_finger != event.finger) return;
  _finger.reset();
  Answer(false);
}

void Control::PointerEntered(const PointerEvent& event) {
  if (_finger == event.finger) Answer(true);
}

void Control::PointerLeft(const PointerEvent& event) {
  if (_finger == event.finger) Answer(false);
}

void Control::Disabled() {
  _isPressed = false;
  _answer.Kill();
  SetDepth(0);
}

void Control::Answer(bool pressed) {
  // A repeated state changes nothing, so entering right after a press doesn't restart the tween.
  if (std::exchange(_isPressed, pressed) == pressed) return;
  auto to = [this](float depth, double seconds) {
    return TweenValue<float>(
        *this, [this] { return _depth; }, [this](float value) { SetDepth(value); }, depth, seconds);
  };
  _answer.Kill();
  // The way down takes only the time that is left: 0.03 seconds from depth 0.5. A release plays it
  // to its end before springing back.
  Tween down = to(1, pressSeconds * (1 - std::clamp(_depth, 0.f, 1.f)));
  _answer = pressed ? down : MakeSequence().Append(down).Append(to(0, backSeconds).SetEase(Ease::Spring));
  _answer.SetRealTime();
}

void Control::SetDepth(float depth) {
  _depth = depth;
  bool isOpen = !IsRunning() || IsInteractable();
  if (!_group) {
    // The group is made only once there is something to show.
    if (depth == 0 && isOpen) return;
    _group = (look ? *look : GetObject()).GetOrAdd<AlphaGroup>();
  }
  _group->SetZoom(Lerp(1, pressedZoom, depth));
  Color tint = isOpen ? Color() : disabledTint;
  _group->SetTint(Lerp(tint, tint * pressedTint, std::clamp(depth, 0.f, 1.f)));
}

}  // namespace tidewheel
