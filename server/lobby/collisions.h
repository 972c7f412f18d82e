#pragma once

#include <string>
#include <vector>

namespace tidewheel::server {

// A line for each game id and each zone id that stands in this content of the server for the second time:
// "games/b.json: the zone 7 is also in a". To the server, two places with one id would be one.
std::vector<std::string> FindCollisions(const std::string& content);

}  // namespace tidewheel::server
