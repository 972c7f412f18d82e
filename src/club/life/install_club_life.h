#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_info.h"

namespace tidewheel::club {

// What goes on in the player's club: its feed, rewards, donations, missions and league.
void InstallClubLife(Container& game);
void AddClubLifeTypes(Types& types);

}  // namespace tidewheel::club
