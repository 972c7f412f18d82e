#include "engine/controls/toggle.h"

namespace tidewheel {

void Toggle::Created() {
  SetGroup(group.Get());
  Show(false);
}

void Toggle::SetGroup(ToggleGroup* value) {
  group = value;
  if (!value) return;
  value->Add(*this);
  if (isOn) SwitchOthersOff(true);
}

void Toggle::SetIsOn(bool value) {
  if (!Change(value, false)) return;
  Show(true);
  changed.Raise(value);
}

void Toggle::SetStatus(bool value, bool animate) {
  if (Change(value, true)) Show(animate);
}

void Toggle::Flip() {
  if (IsInteractable()) SetIsOn(!isOn);
}

bool Toggle::Change(bool value, bool quietly) {
  if (value == isOn) return false;
  if (!value && group && !group->AllowsNone() && group->OthersOn(*this).empty()) return false;
  isOn = value;
  if (isOn && group) {
    group->Add(*this);  // it may never have been shown yet
    SwitchOthersOff(quietly);
  }
  return true;
}

void Toggle::SwitchOthersOff(bool quietly) {
  for (const Ref<Toggle>& other : group->OthersOn(*this)) {
    if (other && quietly) other->SetStatus(false);
    if (other && !quietly) other->SetIsOn(false);
  }
}

void Toggle::Show(bool) {
  if (onLook) onLook->SetActive(isOn);
  if (offLook) offLook->SetActive(!isOn);
}

}  // namespace tidewheel
