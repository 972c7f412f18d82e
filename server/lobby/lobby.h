#pragma once

#include <string>
#include <vector>

#include "server/base/casino.h"

// The games of the house. Each lies in a file of its own, content/server/games/<name>.json:
//
//   {"order": 123, "node": {"type": "game_entrance_small", "parent": "grid_choose_2"},
//    "info": {"id": "7", "game_levels": […], …}, "machine": {…}}
//
// Its scene is games/<name>/main. What is played there comes from its "machine" (slots/machine.h,
// slots/results.cpp), or is dealt from a file of its own (slots/deals.h). It may also have "rooms", and
// "vip", its place in the VIP hall. What doesn't come with the app lies in content/server/offered/, under the
// same keys; "lobby_content" names what of that the lobby shows.
namespace tidewheel::server {

// What the event "render_scene_lobby" brings: the nodes of lobby.json and those of the games by their order.
// A node "sign_…" stands only where games follow. The "levels" of a grid lock its places, first to last.
Json MakeLobby(Casino& casino);
// The keys of what is to be downloaded before the lobby shows.
Json MakeLobbyContent(Casino& casino);
// The content's keys for the names that the server uses.
Json MakeResources(Casino& casino);

// A place to play at, in the lobby, a room or the VIP hall.
struct Zone {
  int64_t id = 0;
  std::string game, currency;
  std::vector<int64_t> bets;
  int64_t level = 0, vipLevel = 0;  // that the player needs; the latter in the VIP hall
  bool isInVipHall = false;
};
// Refuses the call when there is none.
Zone FindZone(Casino& casino, const std::string& id);
// Whether the player may go in there now.
bool IsOpen(Casino& casino, const Zone& zone);

}  // namespace tidewheel::server
