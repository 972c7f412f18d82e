#pragma once

#include <string>
#include <vector>

namespace tidewheel::server {

// A line for each deal in this content of the server that couldn't be played or booked, and for each game
// that has nothing to deal: "deals/derby.json: free: it never ends".
std::vector<std::string> FindBadDeals(const std::string& content);

}  // namespace tidewheel::server
