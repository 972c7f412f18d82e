#pragma once

#include <string>
#include <vector>

#include "engine/json/json.h"

namespace tidewheel::server {

// A line for each game id and each zone id that stands in the games of a house for the second time:
// "games/b.json: the zone 7 is also in a". To the server, two places with one id would be one, so it doesn't
// start.
std::vector<std::string> FindCollisions(const Json& games);

}  // namespace tidewheel::server
