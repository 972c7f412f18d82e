#pragma once

#include "server/club/clubs.h"

// Coming into a club, and going.
namespace tidewheel::server {

// The events that tell the player where he stands: all about his club, or that he has none, and who invites
// him.
Json ClubStanding(Casino& casino);
// Refuses the call of a member. As he may never have heard that he is one, or has paid for it, he is told.
void CheckInNoClub(Casino& casino);
// Those who wait, if the player is one who answers them.
Json ClubRequestsEvent(Casino& casino, const Json& club);

// Makes the player a member and tells the others; his requests and invitations end. Refuses the call when he
// is in a club, or this one is full. Gives his membership.
Json EnterClub(Casino& casino, const Json& club, ClubRole role = ClubRole::member);
void InviteToClub(Casino& casino, const Json& club);
void AskToJoinClub(Casino& casino, const Json& club);
// Those who have been away for longer than it allows. Its leader stays, and so do the house's players.
void RemoveTheAbsent(Casino& casino, const Json& club);

}  // namespace tidewheel::server
