#pragma once

#include "engine/content/catalog.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/alpha_group.h"

namespace tidewheel::shell {

// Where a feature's entrance stands in the lobby. The feature brings it as a template of the place's name,
// lobby/entrances/<name>; without one the place stays empty.
class EntrancePlace : public Component {
 public:
  // None when there is none, or while it hides itself.
  Object* Entrance() const { return _entrance && _entrance->IsActive() ? _entrance.Get() : nullptr; }

 private:
  void Created() override;

  Injected<Catalog> _catalog;
  Ref<Object> _entrance;

  BOOST_DESCRIBE_CLASS(EntrancePlace, (Component), (), (), (_catalog))
};

// Spreads the entrances that there are to both sides of the bar's middle. Those that don't fit, the innermost
// first, lie in a drawer behind one more button. They go on running there, and that button has a badge while
// one of them has.
class EntranceBar : public Component {
 public:
  void ToggleDrawer() { _isOpen = !_isOpen; }

 private:
  using Places = std::vector<Object*>;

  void Started() override;
  void LateUpdate() override;
  void Spread(const Places& places, float from, float room, float height, bool isShown);

  std::vector<Ref<EntrancePlace>> left, right;  // each from left to right
  float middle = 0, narrowest = 1;              // widths: what is left free, and what an entrance needs
  Ref<Object> more, moreBadge;
  Ref<Object> drawer;  // at the right end of the bar; it becomes as wide as what it holds
  bool _isOpen = false;

  BOOST_DESCRIBE_CLASS(EntranceBar, (Component), (ToggleDrawer), (),
                       (left, right, middle, narrowest, more, moreBadge, drawer))
};

}  // namespace tidewheel::shell
