#pragma once

#include "server/club/clubs.h"

// A club's bank. Whatever goes in or out stands in the book of the member who has moved it.
namespace tidewheel::server {

// Takes from the bank, {"coffer": 2}, and gives it to the player. Gives the event that tells him so.
Json PayOut(Casino& casino, const Json& club, const Json& amounts);

}  // namespace tidewheel::server
