#pragma once

#include <string>

#include "server/casino.h"

namespace tidewheel::server {

// The next result of a game, as its client will play it, under an id above all before.
Json MakeResult(Casino& casino, const std::string& game);

}  // namespace tidewheel::server
