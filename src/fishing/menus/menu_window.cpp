/*
 * Copies a window from its template on the first Show and only switches it on and off afterwards,
 * so the actions given to later calls are ignored. While a window with a Canvas shows, _layer
 * holds its entry in the LayerSorter, which Hide ends.
 */
#include "fishing/menus/menu_window.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/controls/button.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "fishing/menus/menu_hub.h"

namespace tidewheel::fishing {

Object& NeededChild(const Object& window, const std::string& path) {
  if (Object* child = window.FindChild(path)) return *child;
  throw std::runtime_error(window.Path() + " has no " + path);
}

Object& MenuWindow::Show(Component& owner, const Object& prefab, const std::vector<Action>& actions) {
  if (!_window) {
    _window = World::Get().Copy(prefab, &owner.GetObject());
    for (const Action& action : actions)
      NeededChild(*_window, action.path)
          .GetNeeded<Button>()
          .Clicked()
          .Subscribe(owner, action.run)
          .EndWith(owner);
  }
  _window->SetActive(true);
  // Show may come twice without a Hide between, so the former entry ends before a new one is made.
  _layer.End();
  if (_window->Get<Canvas>()) _layer = core::Utils::LayerSorter().Set(*_window);
  return *_window;
}

void MenuWindow::Hide() {
  _layer.End();
  if (_window) _window->SetActive(false);
}

void MenuWindow::Close() {
  Hide();
  Moudle_main& hub = Moudle_main::Singlton();
  hub.ShowBackdrop(false);
  if (hub.IsAtStartScreen()) hub.EvtBackStart.Raise();
}

}  // namespace tidewheel::fishing
