#include "engine/controls/tab_bar.h"

#include "engine/object/world.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

void TabBar::Created() {
  if (button) button->GetObject().SetActive(false);
}

void TabBar::Started() {
  if (!_isSet) SetTabs(tabs);
}

void TabBar::SetTabs(std::vector<Tab> value) {
  _isSet = true;
  _taps.Clear();
  for (const Ref<Toggle>& each : std::exchange(_buttons, {})) {
    if (each) each->GetObject().Destroy();
  }
  for (const Tab& tab : tabs) {
    if (tab.content) tab.content->SetActive(false);
  }
  tabs = std::move(value);
  _selected = -1;
  for (int i = 0; i < static_cast<int>(tabs.size()); ++i) AddButton(i);
  int first = Find(defaultTab);
  Select(first < 0 ? 0 : first);
}

void TabBar::AddButton(int index) {
  if (!button) return;
  Toggle& copy = World::Get().Copy(*button, button->GetObject().Parent());
  _buttons.emplace_back(copy);
  copy.GetObject().SetActive(true);
  ShowLabel(index);
  copy.ValueChanged()
      .Subscribe([this, index] {
        Select(index);
        Show();
      })
      .EndWith(_taps);
}

void TabBar::SetLabel(int index, const std::string& text) {
  tabs.at(index).label = text;
  if (index < static_cast<int>(_buttons.size())) ShowLabel(index);
}

void TabBar::ShowLabel(int index) {
  const Tab& tab = tabs[index];
  Text* text = _buttons[index] ? _buttons[index]->GetObject().GetInChildren<Text>(true) : nullptr;
  if (text) text->SetText(tab.label.empty() ? tab.name : tab.label);
}

int TabBar::Find(std::string_view name) const {
  auto found = std::ranges::find(tabs, name, &Tab::name);
  return found == tabs.end() ? -1 : static_cast<int>(found - tabs.begin());
}

void TabBar::Select(int index) {
  if (index == _selected || index < 0 || index >= static_cast<int>(tabs.size())) return;
  _selected = index;
  Show();
  selected.Raise(index);
}

void TabBar::Show() {
  for (int i = 0; i < static_cast<int>(_buttons.size()); ++i) {
    if (_buttons[i]) _buttons[i]->SetStatus(i == _selected);
  }
  // Two tabs may have the same content.
  const Ref<Object>& shown = tabs[_selected].content;
  for (const Tab& tab : tabs) {
    if (tab.content && tab.content != shown) tab.content->SetActive(false);
  }
  if (shown) shown->SetActive(true);
}

}  // namespace tidewheel
