#pragma once

#include "server/base/call.h"
#include "server/base/casino.h"

// The clubs, and who is in which. The rules and the house's own clubs are in content/server/clubs.json. A
// club is
//
//   {"id", "name", "description", "icon", "join_type", "join_level", "guard_day", "division", "level",
//    "club_score", "bank": {"coffer", "chip", "coin"}, "requests": [{"id", "user_id", "created_at"}],
//    "members": [{"id", "user_id", "role", "contributions", "activity", "can_withdraw_time", "limit":
//    {"coin": 5}}]}
namespace tidewheel::server {

enum class ClubRole { member, coLeader, leader };

// These are to be read and written. None when there is no such club, or the player is in none.
Json FindClub(Casino& casino, const std::string& id);
Json ClubOf(Casino& casino);
std::vector<Json> AllClubs(Casino& casino);
// These refuse the call in place of that; the second also when the player's role is too low.
Json ExistingClub(Casino& casino, const std::string& id);
Json OwnClub(Casino& casino, ClubRole atLeast = ClubRole::member);
// Says no, with the text that the game has for "Club/" and this.
Refusal ClubRefusal(int status, const std::string& term);

// None for whom it doesn't have.
Json MemberOf(const Json& club, PlayerId player);
ClubRole RoleIn(const Json& member);
std::vector<PlayerId> ClubMembers(const Json& club, ClubRole atLeast = ClubRole::member);
// What its level, or one above, gives and costs: {"members", "coleaders", "cost"}. None above the last.
Json ClubLevel(Casino& casino, const Json& club, int above = 0);

// As the player is to see them.
Json ClubRecord(Casino& casino, const Json& club);
Json ClubWithMembers(Casino& casino, const Json& club);
Json ClubChangedEvent(Casino& casino, const Json& club);
Json ClubMemberEvent(Casino& casino, const Json& club, const Json& member,
                     std::string_view type = "update_club_member");
Json ClubBankEvent(Casino& casino, const Json& club);

// Pushes events that may come twice to all members, and gives the answer that has them too: so the caller has
// them even if that is lost.
Json TellClub(Casino& casino, const Json& club, std::initializer_list<Json> events);

// All members' shares change when one comes or goes.
void TellShares(Casino& casino, const Json& club);

// What a player's balance calls a currency of the clubs.
std::string InPurse(std::string_view currency);

// One without members, at the first level and with an empty bank, but for what `record` says.
Json OpenClub(Casino& casino, int64_t id, const Json& record);

}  // namespace tidewheel::server
