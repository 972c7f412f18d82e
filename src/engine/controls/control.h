#pragma once

#include "engine/controls/touch/pointer.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/alpha_group.h"

namespace tidewheel {

// What players use with their fingers: base of buttons, toggles, sliders and fields.
//
// It answers to a press at once: it shrinks a little and darkens, and springs back when it is let go. That is
// for the eye only; a quick tap is seen, too. What can't be used is dimmed, and still keeps fingers from what
// lies behind it.
class Control : public Component, public IPointerPress, public IPointerHover, public IGroupMember {
 public:
  // Whether players can use it now: it is shown, neither it nor a group around it is closed to them.
  bool IsInteractable() const;
  void SetInteractable(bool value);

  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent& event) override;
  void PointerEntered(const PointerEvent& event) override;
  void PointerLeft(const PointerEvent& event) override;
  void GroupChanged() override { ShowState(); }

 protected:
  void Enabled() override { ShowState(); }
  void Disabled() override;

  // By the finger that pressed it last.
  bool IsHeldBy(int finger) const { return _finger == finger; }

  bool interactable = true;
  Ref<Object> look;  // what answers; all of it when it is none
  float pressedZoom = 0.94f;
  Color pressedTint{0.8f, 0.8f, 0.8f};
  Color disabledTint{0.55f, 0.55f, 0.55f};

 private:
  void Answer(bool pressed);
  void SetDepth(float depth);
  void ShowState() { SetDepth(_depth); }

  std::optional<int> _finger;
  bool _isPressed = false;  // the finger is on it
  float _depth = 0;         // 1 when all pressed down
  Tween _answer;
  Ref<AlphaGroup> _group;

  BOOST_DESCRIBE_CLASS(Control, (Component), (SetInteractable),
                       (interactable, look, pressedZoom, pressedTint, disabledTint), ())
};

}  // namespace tidewheel
