#pragma once

#include "server/club/clubs.h"

// What a club's members bring about by playing: its missions, and its places in the games.
namespace tidewheel::server {

// The player founds it. While the day runs that his last club had, there is nothing new for him: else he
// would found one after the other.
void AwaitFirstDay(Casino& casino, const Json& club);
// Unless its day still runs: new missions, a gift on the wall, and the loot of its territories.
void BeginClubDay(Casino& casino, const Json& club);
Json ClubMissionsEvent(Casino& casino, const Json& club);
// To all members, each with what he gets.
void TellMissions(Casino& casino, const Json& club);

}  // namespace tidewheel::server
