#pragma once

#include <functional>
#include <map>

#include "server/base/casino.h"

// An uploaded video is kept as {"id", "user_id", "guid", "game", "level", "date", "win", "ratio",
// "uploaded"}, with the paths of its "film" and "thumbnail". The house's own are in
// content/server/videos.json.
namespace tidewheel::server {

// Keeps one that the caller uploads now, with what else is known of it.
Json EnterVideo(Casino& casino, const Json& facts);
// Of all players, the oldest first.
std::vector<Json> AllVideos(Casino& casino);
// How many more the caller can upload.
int64_t FreeSlots(Casino& casino);
// Tells him of all his slots, and of the one that is on its way.
Json QuotaEvent(Casino& casino);

// The games that have rankings. Films of others have none, and neither have those of the VIP hall.
std::vector<std::string> RankedGames(Casino& casino);
bool IsRanked(Casino& casino, const std::string& game, const std::string& level);
// What the house's players are said to have won. These are kept nowhere: they follow from the clock, and
// change as it runs.
std::vector<Json> InventedVideos(Casino& casino, int64_t at);

// The rankings as they stand now, or stood at that moment. Each call makes its own, and only one: whoever
// asks it first has all videos read.
class VideoRankings {
 public:
  explicit VideoRankings(Casino& casino) : VideoRankings(casino, casino.Now()) {}
  VideoRankings(Casino& casino, int64_t at) : _casino(casino), _at(at) {}

  // Each player's best of the seven days before, the greatest ratio first: of a level, or of all videos for
  // which this holds.
  std::vector<Json> OfLevel(const std::string& game, const std::string& level) const;
  std::vector<Json> OfAll(const std::function<bool(const Json& video)>& counts = {}) const;
  // The video's place in the ranking of its level, which is what wins the prize; 0 when it has none.
  int PlaceOf(const Json& video) const;

  // As a client gets it: with addresses and labels.
  Json ReplayOf(const Json& video) const;
  // As a ranking lists it, at that place: with its owner, its prize and its end.
  Json RankInfoOf(const Json& video, int order) const;

 private:
  using Ranking = std::vector<Json>;
  void Read() const;

  Casino& _casino;
  int64_t _at;
  mutable Ranking _videos;                          // that are ranked; none until somebody asks
  mutable std::map<std::string, Ranking> _ofLevel;  // by the names of game and level
};

// When its time in the ranking of its level ends, its owner gets the prize of the place that it has then.
void PromisePrize(Casino& casino, const Json& video);

}  // namespace tidewheel::server
