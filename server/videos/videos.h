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

// Those that have rankings.
std::vector<std::string> RankedGames(Casino& casino);
// What the house's players are said to have won there, or in any game. These are kept nowhere: they follow
// from the clock, and change as it runs.
std::vector<Json> InventedVideos(Casino& casino, const std::string& game);

// Each player's best of the last seven days, the greatest ratio first. An empty game or level is any.
std::vector<Json> RankedVideos(Casino& casino, const std::string& game = {}, const std::string& level = {});
// As a ranking lists it, at that place: with its owner, its prize and its end.
Json RankInfoOf(Casino& casino, const Json& video, int order);
// When its time in the ranking of its level ends, its owner gets the prize of the place that it has then.
void PromisePrize(Casino& casino, const Json& video);

}  // namespace tidewheel::server
