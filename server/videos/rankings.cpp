#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr int64_t secondsRanked = 7 * 24 * 3600;
constexpr size_t longestRanking = 50;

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
  }
  return Json::Object(
      {{"title", title}, {"videos", Leaders(casino, ranked, longestRanking)}, {"personal", personal}});
}

// In the player's language.
Json WordsOf(Casino& casino) { return InHisLanguage(casino, casino.data["videos"]["words"]); }

// One list over all games; of a game, one for each level.
Json GetRankings(Casino& casino, const Call& call) {
  const std::string game = call.Field("game");
  const Json lists = Json::Array();
  if (game == "all") lists.Append(RankList(casino, WordsOf(casino)["all"], RankedVideos(casino)));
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
  const std::vector<Json> all = RankedVideos(casino);
  const Json leaders = Json::Object({{"all", Leaders(casino, all, 3)}});
  for (const Json& video : AllVideos(casino)) {
    const std::string game = video["game"].Text();
    if (leaders[game].IsNone()) leaders.Set(game, Leaders(casino, RankedVideos(casino, game), 3));
  }
  occasion.events.Append(Event("render_lobby_rank", Json::Object({{"data", leaders}})));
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
  std::vector<Json> videos = AllVideos(casino), best;
  std::ranges::stable_sort(videos, std::greater(), [](const Json& video) { return video["ratio"].Real(); });
  std::set<PlayerId> ranked;
  for (const Json& video : videos) {
    const bool counts = (game.empty() || video["game"].Text() == game) &&
                        (level.empty() || video["level"].Text() == level) &&
                        video["uploaded"].Integer() + secondsRanked > casino.Now();
    if (counts && ranked.insert(video["user_id"].Integer()).second) best.push_back(video);
  }
  return best;
}

Json RankInfoOf(Casino& casino, const Json& video, int order) {
  const Json info = ReplayOf(casino, video), owner = BriefInfo(casino.As(video["user_id"].Integer()));
  for (const char* each : {"avatar", "nickname", "nationality"}) info.Set(each, owner[each]);
  info.Set("user_id", video["user_id"]);
  info.Set("order", order);
  info.Set("expire_at", video["uploaded"].Integer() + secondsRanked);
  const Json prize = order > 0 ? casino.data["videos"]["prizes"][static_cast<size_t>(order - 1)] : Json();
  for (auto [name, amount] : prize.Members()) info.Set(name, amount);
  return info;
}

void AddVideoRankings(Features& features) {
  features.On(Moment::inLobby, TellLeaders);
  features.Add("GET videos", GetRankings);
  features.Add("GET videos/estimated_ranking", EstimateRank);
}

}  // namespace tidewheel::server
