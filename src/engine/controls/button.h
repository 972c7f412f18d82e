#pragma once

#include "engine/controls/control.h"
#include "engine/object/scene_event.h"

namespace tidewheel {

// Something to press. Each press is at most one click; a press that becomes a drag is none.
class Button : public Control, public IPointerClick {
 public:
  SceneEvent<>& Clicked() { return clicked; }
  // A finger goes down on it, and up again, wherever it is then.
  SceneEvent<>& Pressed() { return pressed; }
  SceneEvent<>& Released() { return released; }

  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent& event) override;
  void PointerClicked(const PointerEvent& event) override;

 private:
  SceneEvent<> clicked, pressed, released;

  BOOST_DESCRIBE_CLASS(Button, (Control), (), (), (clicked, pressed, released))
};

}  // namespace tidewheel
