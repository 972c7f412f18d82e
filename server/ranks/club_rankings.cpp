/*
 * Ranks the clubs in each level of a game by the scores of their members' videos, and finds from
 * that which levels a club holds. One ClubRankings serves one call: it first notes the club of
 * each member, then OfGame pairs levels with rules and OfLevel ranks players and clubs. On
 * entering a game its zone is kept under "ranks", where OfGame later looks for the level to
 * recommend.
 */
#include "server/ranks/club_rankings.h"

#include <algorithm>
#include <map>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/clubs.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr size_t clubsRanked = 4, playersRanked = 20, contributorsTold = 3;

// Works out the rankings of one call.
class ClubRankings {
 public:
  // A brief one names the players, but has nothing of their videos.
  ClubRankings(Casino& casino, bool isBrief) : _casino(casino), _isBrief(isBrief), _videos(casino) {
    // Should two clubs name the same member, the later one counts.
    for (const Json& club : AllClubs(casino)) {
      for (PlayerId member : ClubMembers(club)) _clubOf[member] = club;
    }
  }

  // The level that the player has entered last is recommended, if anybody asks.
  Json OfGame(const std::string& game) {
    const Json levels = _casino.data["games"][game]["info"]["game_levels"], ranking = Json::Array();
    const Json rules = _casino.data["ranks"]["levels"];
    // Kept belongs to a player, so it isn't asked when there is none.
    const Json played = _casino.player == nobody ? Json() : _casino.Kept("ranks")[game];
    Json recommended = rules[size_t{0}]["level"];
    // Levels and rules belong together by their position, and the shorter list ends the ranking.
    // If no level matches the zone played last, the first rule's level stays recommended.
    for (size_t i = 0; i < std::min(levels.Size(), rules.Size()); ++i) {
      ranking.Append(OfLevel(_videos.OfLevel(game, levels[i]["id"].Text()), rules[i]));
      if (levels[i]["game_zone_id"].Text() == played.Text()) recommended = rules[i]["level"];
    }
    return Json::Object({{"game", game}, {"best_fit", recommended}, {"ranking", ranking}});
  }

 private:
  Json OfLevel(const std::vector<Json>& videos, const Json& rules) {
    const Json level = rules.Copy(), users = ListIn(level, "users");
    std::map<std::string, int64_t> scores;
    int64_t total = 0;
    // Only these first videos count for the clubs too: the twenty-first adds nothing to its
    // owner's club.
    for (size_t i = 0; i < std::min(videos.size(), playersRanked); ++i) {
      const Json user = Player(videos[i], static_cast<int>(i) + 1);
      users.Append(user);
      // A player without a club is listed, but adds nothing to the total.
      if (user["club_id"].IsNone()) continue;
      scores[user["club_id"].Text()] += user["score"].Integer();
      total += user["score"].Integer();
    }
    std::vector<std::pair<std::string, int64_t>> ranked(scores.begin(), scores.end());
    // The map has put the clubs in order of their ids as text, and equal scores keep it: "10"
    // comes before "9".
    std::ranges::stable_sort(ranked, std::greater(), [](const auto& each) { return each.second; });
    const Json clubs = ListIn(level, "clubs");
    for (size_t i = 0; i < std::min(ranked.size(), clubsRanked); ++i) {
      // Ranking and score differ from level to level, so they go on a copy and not into the cached
      // record.
      const Json club = Club(ranked[i].first).Copy();
      club.Set("ranking", i + 1);
      club.Set("score", ranked[i].second);
      clubs.Append(club);
    }
    level.Set("total_score", total);
    return level;
  }

  Json Player(const Json& video, int order) {
    const PlayerId id = video["user_id"].Integer();
    const Json user = _isBrief ? Pick(BriefInfo(_casino.As(id)), {"avatar", "nickname", "nationality"})
                               : _videos.RankInfoOf(video, order);
    user.Set("user_id", id);
    user.Set("order", order);
    // The fraction is dropped: a ratio of 2.7 scores 2. A negative one scores 0, and 1,000,000 is
    // the most.
    user.Set("score", static_cast<int64_t>(std::clamp(video["ratio"].Real(), 0., 1e6)));
    if (auto club = _clubOf.find(id); club != _clubOf.end()) user.Set("club_id", club->second["id"]);
    return user;
  }

  Json Club(const std::string& id) {
    // A record is none until it is first asked for. Filling it goes through the purses of all
    // members, so it is kept for the other levels and games of the call.
    Json& record = _clubs[id];
    if (!record.IsNone()) return record;
    const Json club = FindClub(_casino, id);
    record = Pick(ClubRecord(_casino, club), {"id", "name", "icon", "member_count", "max_member"});
    for (PlayerId member : ClubMembers(club)) {
      const Json belongings = Belongings(_casino.As(member));
      for (const char* each : {"coin", "chip", "coffer"})
        Raise(record, each, FromJson<int64_t>(belongings[InPurse(each)]));
    }
    return record;
  }

  Casino& _casino;
  bool _isBrief;
  VideoRankings _videos;
  std::map<PlayerId, Json> _clubOf;
  std::map<std::string, Json> _clubs;  // as the rankings tell of them
};

Json GetClubRankings(Casino& casino, const Call& call) {
  const std::string game = call.Field("game");
  ClubRankings rankings(casino, game == "all");
  if (game != "all") return Events({Event("update_club_ranking", rankings.OfGame(game))});
  const Json order = Json::Array(), games = Json::Array();
  // Inserting at the front turns the order round: rules for a, b, c give c, b, a.
  for (Json rules : casino.data["ranks"]["levels"]) order.Insert(0, rules["level"]);
  for (const std::string& each : RankedGames(casino)) games.Append(rankings.OfGame(each));
  return Events(
      {Event("sync_club_rankings", Json::Object({{"rank_level_order", order}, {"rankings", games}}))});
}

}  // namespace

Json TerritoriesOf(Casino& casino, const Json& club) {
  const Json territories = Json::Array();
  ClubRankings rankings(casino, true);
  for (const std::string& game : RankedGames(casino)) {
    const Json ranking = rankings.OfGame(game)["ranking"];
    for (Json level : ranking) {
      const Json first = level["clubs"][size_t{0}];
      // Just the first club can hold a level, and a score equal to the required one is enough.
      // Where no club has scored, the id doesn't match.
      if (first["id"] != club["id"] || first["score"].Integer() < level["required_score"].Integer()) continue;
      const Json territory = Pick(level, {"level", "total_club_coin_prize"});
      territory.Set("game_name", game);
      territory.Set("order", 1);
      const Json best = ListIn(territory, "top_contributors");
      for (Json user : level["users"]) {
        // The users stand in ranked order, so the first three of this club are its best.
        if (user["club_id"] == club["id"] && best.Size() < contributorsTold) best.Append(user);
      }
      territories.Append(territory);
    }
  }
  return territories;
}

void AddClubRankings(Features& features) {
  features.On(Moment::entered, [](Casino& casino, const Occasion& occasion) {
    // Each entry overwrites the zone before it, so one zone is kept for each game.
    casino.Kept("ranks").Set(occasion.about["game"].Text(), occasion.about["zone"]);
  });
  features.Add("GET videos/ranking", GetClubRankings);
}

}  // namespace tidewheel::server
