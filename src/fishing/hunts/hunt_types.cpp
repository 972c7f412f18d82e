/*
 * Adds the components of the hunts to the Types it is given; a component class added to a hunt
 * belongs in this list too.
 */
#include "fishing/hunts/hunt_types.h"

#include "fishing/hunts/dragon_slayer.h"
#include "fishing/hunts/fish_gather.h"
#include "fishing/hunts/fish_locker.h"
#include "fishing/hunts/gun_locker.h"
#include "fishing/hunts/thunder.h"

namespace tidewheel::fishing {

void AddHuntTypes(Types& types) {
  types.Add<Ef_FishLocker, Module_GunLocker, Player_FishLocker>();
  types.Add<Ef_FishGather, FishGather>();
  types.Add<DragonSlayer, FishEx_DragonSlayer, thunder>();
}

}  // namespace tidewheel::fishing
