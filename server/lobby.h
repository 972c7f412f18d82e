#pragma once

#include <string>

#include "server/casino.h"

// The games of the house. Each lies in a file of its own, content/server/games/<name>.json:
//
//   {"order": 20, "node": {"type": "game_entrance", "parent": "loop_scroll_container"},
//    "info": {"id": "7", "game_levels": […], …}, "results": […]}
//
// Its scene is games/<name>/main, unless it has a "scene"; without "results" it gets the common ones. It may
// also have "rooms", and "vip", its place in the VIP hall.
namespace tidewheel::server {

// What the event "render_scene_lobby" brings: the nodes of lobby.json and those of the games by their order.
Json MakeLobby(Casino& casino);
// The content's keys for the names that the server uses.
Json MakeResources(Casino& casino);
// The game that has this zone, in the lobby, a room or the VIP hall.
std::string GameOf(Casino& casino, const std::string& zone);

}  // namespace tidewheel::server
