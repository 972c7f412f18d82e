#pragma once

#include "server/club/clubs.h"

// What a club's members bring about by playing: its missions, and its places in the games.
namespace tidewheel::server {

// Unless its day still runs: new missions, a gift on the wall, and the loot of its territories.
void BeginClubDay(Casino& casino, const Json& club);
Json ClubMissionsEvent(Casino& casino, const Json& club);

}  // namespace tidewheel::server
