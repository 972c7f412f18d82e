#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// The way into the operator's menus, which his key BS_GameLite opens. There is no way back into the game.
class BackstageEntry : public Component {
 public:
  // Guns rest at once, under a notice. After 3 s and the last bullet the game stops, and the menus are made.
  // Only the first call counts.
  void EnterBackstage();

 private:
  void Created() override;
  Task<> EnterAsync();

  Ref<Object> Prefab_GOPrepareEnterBS, Prefab_Backstage;

  BOOST_DESCRIBE_CLASS(BackstageEntry, (Component), (EnterBackstage), (),
                       (Prefab_GOPrepareEnterBS, Prefab_Backstage))
};

}  // namespace tidewheel::fishing
