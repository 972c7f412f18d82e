#pragma once

#include "engine/controls/toggle.h"

namespace tidewheel {

struct Tab {
  std::string name;
  Ref<Object> content;  // shown while the tab is chosen
  std::string label{};  // what its button says; empty: the name
};
BOOST_DESCRIBE_STRUCT(Tab, (), (name, content, label))

// A row of tabs, of which one is chosen. What the scene lists is there from the start, unless code has set
// others before.
class TabBar : public Component {
 public:
  const std::vector<Tab>& GetTabs() const { return tabs; }
  // Replaces all and chooses the default one, and tells of it.
  void SetTabs(std::vector<Tab> value);
  void SetLabel(int index, const std::string& text);
  // By its name. Counts when tabs are set; without one, the first is chosen.
  void SetDefault(std::string name) { defaultTab = std::move(name); }

  // The number of the chosen one; -1 when there are none.
  int Selected() const { return _selected; }
  // Tells of it if that is a change, as a tap does. A tab that is not there changes nothing.
  void Select(int index);
  void SelectByName(std::string_view name) { Select(Find(name)); }

  SceneEvent<int>& TabSelected() { return selected; }

 private:
  void Created() override;
  void Started() override;
  int Find(std::string_view name) const;
  void AddButton(int index);
  void ShowLabel(int index);
  void Show();

  std::vector<Tab> tabs;
  std::string defaultTab;
  Ref<Toggle> button;  // what each tab's is copied from, with a text below it for the name
  SceneEvent<int> selected;

  std::vector<Ref<Toggle>> _buttons;  // a field, so that a copy can replace its own
  Subscriptions _taps;
  int _selected = -1;
  bool _isSet = false;

  BOOST_DESCRIBE_CLASS(TabBar, (Component), (Select), (), (tabs, defaultTab, button, selected, _buttons))
};

}  // namespace tidewheel
