#pragma once

#include <functional>

#include "engine/object/object.h"
#include "engine/stream/subscription.h"

namespace tidewheel::fishing {

// A window or page of the menus: made of its template when it is first shown, and from then on only hidden
// and shown. One with a Canvas counts as an open window while it shows, so the gun rests behind it.
class MenuWindow {
 public:
  // What a tap does on the Button at this path.
  struct Action {
    std::string path;
    std::function<void()> run;
  };

  // Below the owner, whose code the actions are. They are bound once, when it is made.
  Object& Show(Component& owner, const Object& prefab, const std::vector<Action>& actions = {});
  void Hide();
  // Hides the backdrop too; and where the start screen is waiting, says EvtBackStart.
  void Close();

  // None before it was first shown.
  Object* Get() const { return _window.Get(); }

 private:
  Ref<Object> _window;
  Subscription _layer;
};

// Throws std::runtime_error when there is none at that path.
Object& NeededChild(const Object& window, const std::string& path);

}  // namespace tidewheel::fishing
