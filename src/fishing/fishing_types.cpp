/*
 * Gathers the registration of the game's components in one call: each function called here adds
 * one group to the same Types, as AddFishTypes does for the fish folder. A new group needs its own
 * call here before scenes can name its components.
 */
#include "fishing/fishing_types.h"

#include "fishing/app/install_fishing.h"
#include "fishing/backstage/backstage_types.h"
#include "fishing/effects/effect_types.h"
#include "fishing/fish/fish_types.h"
#include "fishing/game/game_types.h"
#include "fishing/hunts/hunt_types.h"
#include "fishing/menus/menu_types.h"
#include "fishing/preludes/prelude_types.h"
#include "fishing/shots/shot_types.h"
#include "fishing/table/table_types.h"
#include "fishing/touch/touch_types.h"
#include "fishing/workbench/workbench_types.h"

namespace tidewheel::fishing {

void AddFishingTypes(Types& types) {
  AddGameTypes(types);
  AddEffectTypes(types);
  AddFishTypes(types);
  AddShotTypes(types);
  AddPreludeTypes(types);
  AddTouchTypes(types);
  AddMenuTypes(types);
  AddBridgeTypes(types);
  AddTableTypes(types);
  AddBackstageTypes(types);
  AddHuntTypes(types);
  AddWorkbenchTypes(types);
}

}  // namespace tidewheel::fishing
