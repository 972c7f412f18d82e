#pragma once

#include "server/club/clubs.h"

// What goes on in a club. Its rules and words are in content/server/club_life.json.
namespace tidewheel::server {

// {"conversation", "wall", "loot", "missions", "day_ends"}, as far as the club has them yet. To be read and
// written.
Json LifeOf(Casino& casino, const Json& club);
// What a member needs of all this, also where that is nothing: only so does he lose that of his last club.
void AppendClubLife(Casino& casino, const Json& club, const Json& events);
// The player is no longer one of its members.
void LeaveClubLife(Casino& casino, const Json& club);

// Writes the words for this tag into its log, about the player unless he is nobody, and tells the members.
void LogInClub(Casino& casino, const Json& club, const std::string& tag, int64_t amount = 0);

}  // namespace tidewheel::server
