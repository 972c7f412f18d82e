#pragma once

#include "server/base/casino.h"

// An uploaded video is kept as {"id", "user_id", "guid", "game", "level", "date", "win", "ratio",
// "uploaded"}, with the paths of its "film" and "thumbnail". The house's own are in
// content/server/videos.json.
namespace tidewheel::server {

// Of all players, the oldest first.
std::vector<Json> AllVideos(Casino& casino);
// As a client gets it: with addresses and labels.
Json ReplayOf(Casino& casino, const Json& video);

// Each player's best of the last seven days, the greatest ratio first. An empty game or level is any.
std::vector<Json> RankedVideos(Casino& casino, const std::string& game = {}, const std::string& level = {});
// As a ranking lists it, at that place: with its owner, its prize and its end.
Json RankInfoOf(Casino& casino, const Json& video, int order);

}  // namespace tidewheel::server
