/*
 * Walks the games in the order of their members, remembers which game claimed each id first, and
 * makes a line for each later claim. Game ids and zone ids don't collide with each other, as the
 * kind is part of the key.
 */
#include "server/lobby/collisions.h"

#include <fmt/format.h>

#include <map>

namespace tidewheel::server {

std::vector<std::string> FindCollisions(const Json& games) {
  std::vector<std::string> lines;
  std::map<std::string, std::string> owners;  // by what they have: "zone 7"
  for (auto [name, game] : games.Members()) {
    auto claim = [&, name = name](const char* what, const Json& id) {
      if (id.IsNone()) return;
      // An emplace leaves an existing owner as it is, so a third game with zone 7 is reported
      // against the first too.
      const auto [first, isNew] = owners.emplace(fmt::format("{} {}", what, id.Text()), name);
      if (isNew) return;
      lines.push_back(fmt::format("games/{}.json: the {} is also in {}", name, first->first, first->second));
    };
    claim("game id", game["info"]["id"]);
    for (Json level : game["info"]["game_levels"]) claim("zone", level["game_zone_id"]);
    for (Json room : game["rooms"]) claim("zone", room["game_zone_id"]);
    claim("zone", game["vip"]["game_zone_id"]);
  }
  return lines;
}

}  // namespace tidewheel::server
