#pragma once

#include "fishing/menus/menu_window.h"

namespace tidewheel::fishing {

// Starts the game, a second after the scene has opened, on the first of four fishing grounds. Its window
// offers the others, as the player's level and catches unlock them.
class Module_SceneSelect : public Component {
 public:
  void Handle_SceneSelect();
  void ActionGame(int ground);

  bool bSelect = false;  // a game was started

 private:
  void Started() override { StartSoonAsync().Forget(); }
  Task<> StartSoonAsync();

  Ref<Object> Prefab_Selcet;

  BOOST_DESCRIBE_CLASS(Module_SceneSelect, (Component), (Handle_SceneSelect, ActionGame), (), (Prefab_Selcet))
};

}  // namespace tidewheel::fishing
