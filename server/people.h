#pragma once

#include "server/casino.h"

// The other players of the house: content/server/people.json.
namespace tidewheel::server {

// Whom the player has blocked, to be read and written.
Json BlockList(Casino& casino);

}  // namespace tidewheel::server
