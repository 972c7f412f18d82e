#pragma once

#include "engine/object/object.h"

namespace tidewheel {

class Toggle;

// Toggles of which one is on at a time, wherever they are in the tree.
class ToggleGroup : public Component {
 public:
  // Whether the one that is on can be switched off. If not, there may still be none until the first is
  // chosen.
  bool AllowsNone() const { return allowNone; }

  // The one that is on, if there is one.
  Toggle* Current() const;

 private:
  friend class Toggle;
  void Add(Toggle& toggle);
  std::vector<Ref<Toggle>> OthersOn(const Toggle& toggle) const;

  bool allowNone = false;
  std::vector<Ref<Toggle>> _toggles;

  BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (), (), (allowNone))
};

}  // namespace tidewheel
