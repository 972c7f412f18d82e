#pragma once

#include "server/club/clubs.h"

// Clubs of a division are ranked by the points of the season. Rivals, who have no players, fill each table.
namespace tidewheel::server {

// Adds to its points, of all times and of the season, and tells the members.
void ScoreForClub(Casino& casino, const Json& club, int64_t points);
// When the season ends. The first one begins when this is first asked.
Json SeasonEvent(Casino& casino);
// As a club of the player's division; none when there is no such rival.
Json FindRival(Casino& casino, const std::string& id);

}  // namespace tidewheel::server
