#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_info.h"

namespace tidewheel::club {

// The services of clubs, for the whole game: their events come at sign-in.
void InstallClub(Container& game);
void AddClubTypes(Types& types);

}  // namespace tidewheel::club
