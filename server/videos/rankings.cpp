#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/clubs.h"
#include "server/giving/packages.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr int64_t secondsRanked = 7 * secondsOfDay;
constexpr size_t longestRanking = 20;

// In the player's language.
Json WordsOf(Casino& casino) { return InHisLanguage(casino, casino.data["videos"]["words"]); }

// Of the videos for which this holds.
template <class Counts>
std::vector<Json> BestOfEach(Casino& casino, const std::string& game, Counts counts) {
  std::vector<Json> videos = AllVideos(casino), best;
  std::ranges::copy(InventedVideos(casino, game), std::back_inserter(videos));
  std::erase_if(videos, [&](const Json& video) {
    return !counts(video) || video["uploaded"].Integer() + secondsRanked <= casino.Now();
  });
  std::ranges::stable_sort(videos, std::greater(), [](const Json& video) { return video["ratio"].Real(); });
  std::set<PlayerId> ranked;
  for (const Json& video : videos) {
    if (ranked.insert(video["user_id"].Integer()).second) best.push_back(video);
  }
  return best;
}

// Over all games, with the bets of one of the lists of "bet_lists".
std::vector<Json> RankedByBet(Casino& casino, size_t list) {
  const Json lists = casino.data["videos"]["bet_lists"], next = lists[list + 1]["from"];
  return BestOfEach(casino, {}, [&](const Json& video) {
    const double bet = 1.01 * video["win"].Real() / video["ratio"].Real();  // whose ratio is rounded
    return bet >= lists[list]["from"].Real() && (next.IsNone() || bet < next.Real());
  });
}

Json LevelsOfGame(Casino& casino, const std::string& game) {
  return casino.data["games"][game]["info"]["game_levels"];
}

Json LabelsOf(Casino& casino, const Json& video) {
  Json labels = Json::Array();
  const Json rules = casino.data["settings"]["slots"];
  for (std::string kind : {"mega_win", "big_win"}) {
    if (video["ratio"].Real() <= FromJson<double>(rules[kind + "_ratio"])) continue;
    labels.Append(Json::Object({{"type", kind}}));
    break;
  }
  const std::string game = video["game"].Text(), level = video["level"].Text();
  const std::vector<Json> ranked = RankedVideos(casino, game, level);
  for (size_t i = 0; i < std::min<size_t>(ranked.size(), 10); ++i) {
    if (ranked[i]["id"] != video["id"]) continue;
    labels.Append(Json::Object({{"type", "game_rank"}, {"name", game + "_" + level}, {"rank", i + 1}}));
  }
  return labels;
}

Json Leaders(Casino& casino, const std::vector<Json>& ranked, size_t most) {
  Json leaders = Json::Array();
  for (size_t i = 0; i < std::min(ranked.size(), most); ++i) {
    leaders.Append(RankInfoOf(casino, ranked[i], static_cast<int>(i) + 1));
  }
  return leaders;
}

Json RankList(Casino& casino, const Json& title, const std::vector<Json>& ranked) {
  Json personal = Json::Object({{"id", -1}});
  for (size_t i = 0; i < ranked.size(); ++i) {
    if (ranked[i]["user_id"].Integer() != casino.player) continue;
    personal = RankInfoOf(casino, ranked[i], i < longestRanking ? static_cast<int>(i) + 1 : 0);
    if (i < longestRanking) break;
    personal.Set("gap_hint", fmt::format(fmt::runtime(WordsOf(casino)["gap"].Text()),
                                         ranked[longestRanking - 1]["ratio"].Real()));
  }
  return Json::Object(
      {{"title", title}, {"videos", Leaders(casino, ranked, longestRanking)}, {"personal", personal}});
}

// Over all games, one list for each range of bets; of a game, one for each level.
Json GetRankings(Casino& casino, const Call& call) {
  const std::string game = call.Field("game");
  const Json lists = Json::Array();
  const Json ranges = casino.data["videos"]["bet_lists"];
  for (size_t i = 0; game == "all" && i < ranges.Size(); ++i)
    lists.Append(RankList(casino, ranges[i]["title"], RankedByBet(casino, i)));
  for (Json level : LevelsOfGame(casino, game)) {
    lists.Append(RankList(casino, level["title"], RankedVideos(casino, game, level["id"].Text())));
  }
  return Events({Event("render_videos_rank", Json::Object({{"ranks", lists}}))});
}

Answer EstimateRank(Casino& casino, const Call& call) {
  const auto ratio = FromJson<double>(call.Field("ratio"));
  const auto ahead = std::ranges::count_if(
      RankedVideos(casino, call.Field("game"), call.Field("game_sublevel_id")), [&](const Json& video) {
        return video["user_id"].Integer() != casino.player && video["ratio"].Real() >= ratio;
      });
  return Answer::Text(fmt::format(fmt::runtime(WordsOf(casino)["estimate"].Text()), ahead + 1));
}

void TellLeaders(Casino& casino, const Occasion& occasion) {
  const size_t last = casino.data["videos"]["bet_lists"].Size() - 1;
  const Json leaders = Json::Object({{"all", Leaders(casino, RankedByBet(casino, last), 3)}});
  occasion.events.Append(Event("render_lobby_rank", Json::Object({{"data", leaders}})));
}

Json PayPrize(Casino& casino, const Call& call) {
  const std::vector<Json> ranked = RankedVideos(casino, call.Field("game"), call.Field("level"));
  for (size_t i = 0; i < std::min(ranked.size(), longestRanking); ++i) {
    if (ranked[i]["id"].Text() != call.Field("id")) continue;
    const Json info = RankInfoOf(casino, ranked[i], static_cast<int>(i) + 1);
    DeliverPackage(casino, Json::Object({{"category", "transfer_rank"},
                                         {"coin", info["coin_prize"]},
                                         {"gem", info["gem_prize"]},
                                         {"metadata", Json::Object({{"rank", i + 1}})}}));
  }
  return {};
}

}  // namespace

Json ReplayOf(Casino& casino, const Json& video) {
  const Json replay = Pick(video, {"id", "win", "ratio", "date", "game"});
  replay.Set("thumbnail", casino.url + video["thumbnail"].Text());
  for (const char* each : {"url", "cn_url"}) replay.Set(each, casino.url + video["film"].Text());
  replay.Set("labels", LabelsOf(casino, video));
  return replay;
}

std::vector<Json> RankedVideos(Casino& casino, const std::string& game, const std::string& level) {
  return BestOfEach(casino, game, [&](const Json& video) {
    return (game.empty() || video["game"].Text() == game) &&
           (level.empty() || video["level"].Text() == level);
  });
}

Json RankInfoOf(Casino& casino, const Json& video, int order) {
  const Json info = ReplayOf(casino, video), owner = BriefInfo(casino.As(video["user_id"].Integer()));
  for (const char* each : {"avatar", "nickname", "nationality"}) info.Set(each, owner[each]);
  info.Set("user_id", video["user_id"]);
  info.Set("order", order);
  info.Set("expire_at", video["uploaded"].Integer() + secondsRanked);
  if (const Json club = ClubOf(casino.As(video["user_id"].Integer())); !club.IsNone()) {
    info.Set("club_id", club["id"]);
    info.Set("club_icon", club["icon"]);
  }
  if (order < 1) return info;
  const Json prizes = casino.data["videos"]["prizes"];  // the last is that of all further places
  const Json prize = prizes[std::min(static_cast<size_t>(order), prizes.Size()) - 1];
  for (auto [name, amount] : prize.Members()) info.Set(name, amount);
  return info;
}

void PromisePrize(Casino& casino, const Json& video) {
  casino.After(secondsRanked - 60, "videos/prize", Pick(video, {"id", "game", "level"}));
}

void AddVideoRankings(Features& features) {
  features.On(Moment::inLobby, TellLeaders);
  features.Add("GET videos", GetRankings);
  features.Add("GET videos/estimated_ranking", EstimateRank);
  features.Add("timer videos/prize", PayPrize);
}

}  // namespace tidewheel::server
