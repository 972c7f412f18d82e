#pragma once

#include "engine/controls/control.h"
#include "engine/controls/toggle.h"
#include "engine/object/scene_event.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

// Shows the chosen one of several options. A tap opens their list, over all that surrounds it; a choice, or a
// tap anywhere else, closes it.
class Dropdown : public Control, public IPointerClick {
 public:
  const std::vector<std::string>& GetOptions() const { return options; }
  // The number of the chosen one; -1 for none.
  int GetValue() const { return value; }
  // Tells of it if that is a change, as the player's choice does.
  void SetValue(int index);

  bool IsOpen() const { return !_items.empty(); }
  void Open();
  void Close();

  SceneEvent<int>& ValueChanged() { return changed; }

  void PointerClicked(const PointerEvent& event) override;

 private:
  void Created() override;
  void Disabled() override;
  void ShowValue();
  void AddItem(int index);
  void RemoveItems();
  void Choose(int index);

  std::vector<std::string> options;
  int value = 0;
  Ref<Text> label;
  Ref<Object> list;  // shown while it is open
  Ref<Toggle> item;  // in the list: what each option is copied from, with a text below it
  SceneEvent<int> changed;

  std::vector<Ref<Object>> _items;  // a field, so that the copy of an open one can remove its own
  Ref<Object> _around;              // takes the taps beside the list
  Subscriptions _choices;
  CanvasBox _listBox;  // as the scene has it

  BOOST_DESCRIBE_CLASS(Dropdown, (Control), (SetValue, Open, Close), (),
                       (options, value, label, list, item, changed, _items))
};

}  // namespace tidewheel
