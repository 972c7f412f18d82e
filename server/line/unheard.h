#pragma once

#include "server/base/casino.h"

// For what a player has to see, once, whatever his line does: it waits until his game has read it.
namespace tidewheel::server {

void Tell(Casino& casino, const Json& events);
// The same for what only the lobby can show. Who is elsewhere sees it when he is next there.
void TellInLobby(Casino& casino, const Json& events);
// Of what is booked already.
void TellOfWin(Casino& casino, const std::string& currency, int64_t amount);
// Books what he has won at a table or in a room where he no longer is, and tells him.
void PayWhoIsAway(Casino& casino, const std::string& currency, int64_t amount);

}  // namespace tidewheel::server
