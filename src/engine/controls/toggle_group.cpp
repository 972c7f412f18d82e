#include "engine/controls/toggle_group.h"

#include "engine/controls/toggle.h"

namespace tidewheel {

void ToggleGroup::Add(Toggle& toggle) {
  std::erase_if(_toggles, [&](const Ref<Toggle>& each) { return !each || each == &toggle; });
  _toggles.emplace_back(toggle);
}

std::vector<Ref<Toggle>> ToggleGroup::OthersOn(const Toggle& toggle) const {
  std::vector<Ref<Toggle>> others;
  for (const Ref<Toggle>& each : _toggles) {
    if (each && each->GetGroup() == this && each->IsOn() && each != &toggle) others.push_back(each);
  }
  return others;
}

Toggle* ToggleGroup::Current() const {
  auto isOn = [this](const Ref<Toggle>& each) { return each && each->GetGroup() == this && each->IsOn(); };
  auto found = std::ranges::find_if(_toggles, isOn);
  return found == _toggles.end() ? nullptr : found->Get();
}

}  // namespace tidewheel
