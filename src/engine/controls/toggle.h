#pragma once

#include "engine/controls/control.h"
#include "engine/controls/toggle_group.h"
#include "engine/object/scene_event.h"

namespace tidewheel {

// Something that a tap switches on and off.
class Toggle : public Control, public IPointerClick {
 public:
  bool IsOn() const { return isOn; }
  // Tells of it if that is a change, as a tap does. Switched on, it switches the others of its group off; the
  // last one that is on stays so, unless the group allows none.
  void SetIsOn(bool value);
  // The same, but nobody is told.
  void SetStatus(bool value, bool animate = false);
  // As a tap: only when players can use it.
  void Flip();

  ToggleGroup* GetGroup() const { return group.Get(); }
  void SetGroup(ToggleGroup* value);

  SceneEvent<bool>& ValueChanged() { return changed; }

  void PointerClicked(const PointerEvent&) override { Flip(); }

 protected:
  void Created() override;
  // Shows the current state.
  virtual void Show(bool animate);

 private:
  bool Change(bool value, bool quietly);
  void SwitchOthersOff(bool quietly);

  bool isOn = false;
  Ref<ToggleGroup> group;
  Ref<Object> onLook, offLook;  // each shows in one of the states
  SceneEvent<bool> changed;

  BOOST_DESCRIBE_CLASS(Toggle, (Control), (SetIsOn, Flip), (), (isOn, group, onLook, offLook, changed))
};

}  // namespace tidewheel
