/*
 * Raises the button's events from what the pointer does.
 */
#include "engine/controls/button.h"

namespace tidewheel {

void Button::PointerPressed(const PointerEvent& event) {
  Control::PointerPressed(event);
  if (IsHeldBy(event.finger)) pressed.Raise();
}

void Button::PointerReleased(const PointerEvent& event) {
  // Asked before the base handles the release, because that forgets the finger.
  bool wasHeld = IsHeldBy(event.finger);
  Control::PointerReleased(event);
  if (wasHeld) released.Raise();
}

void Button::PointerClicked(const PointerEvent&) {
  if (IsInteractable()) clicked.Raise();
}

}  // namespace tidewheel
