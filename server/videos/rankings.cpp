/*
 * Ranks the replays of seven days by ratio, shows the lists and pays the prizes. VideoRankings
 * reads the videos when first asked, sorts them and keeps a ranking for each level; OfAll filters
 * the same videos anew for a range of bets. RankInfoOf takes the prize from PlaceOf, so it follows
 * the place in the level even where a list orders otherwise. PromisePrize sets a timer, and
 * PayPrize then builds the rankings as they stood in the last second of the video's time.
 */
#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "engine/json/record.h"
#include "server/account/accounts.h"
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
// Bounds the lists shown, the estimate and PlaceOf alike, so whoever is 21st in a level gets no
// prize either.
constexpr size_t longestRanking = 20;
constexpr int lastWithLabel = 10;

// In the player's language.
Json WordsOf(Casino& casino) { return InHisLanguage(casino, casino.data["videos"]["words"]); }

// Over all games, with the bets of one of the lists of "bet_lists".
std::vector<Json> RankedByBet(Casino& casino, const VideoRankings& rankings, size_t list) {
  const Json lists = casino.data["videos"]["bet_lists"], next = lists[list + 1]["from"];
  return rankings.OfAll([&](const Json& video) {
    // The hundredth on top makes up for rounding. A win of 1,066 from a bet of 100 has a ratio of
    // 10.66; kept as 10.7, it would give a bet of 99.6 and miss a list that starts at 100, but
    // with the factor it gives 100.6.
    const double bet = 1.01 * video["win"].Real() / video["ratio"].Real();  // whose ratio is rounded
    return bet >= lists[list]["from"].Real() && (next.IsNone() || bet < next.Real());
  });
}

std::string LevelName(const std::string& game, const std::string& level) { return game + "/" + level; }
std::string LevelOf(const Json& video) { return LevelName(video["game"].Text(), video["level"].Text()); }

// Of a sorted list.
std::vector<Json> BestOfEach(const std::vector<Json>& videos) {
  // As the greatest ratio comes first, the first video met of a player is his best. The order
  // stays.
  std::vector<Json> best;
  std::set<PlayerId> players;
  for (const Json& video : videos) {
    if (players.insert(video["user_id"].Integer()).second) best.push_back(video);
  }
  return best;
}

Json LevelsOfGame(Casino& casino, const std::string& game) {
  return casino.data["games"][game]["info"]["game_levels"];
}

// In the VIP hall, "chip_derby" is "derby" played for chips.
std::string NameWithCurrency(Casino& casino, const Json& video) {
  const std::string game = video["game"].Text();
  const Json hall = casino.data["games"][game]["vip"];
  if (hall.IsNone() || hall["level_id"].Text() != video["level"].Text() || hall["bet_type"] == "coin")
    return game;
  return (hall["bet_type"] == "gem" ? "gems_" : "chip_") + game;
}

Json Leaders(const VideoRankings& rankings, const std::vector<Json>& ranked, size_t most) {
  Json leaders = Json::Array();
  for (size_t i = 0; i < std::min(ranked.size(), most); ++i) {
    leaders.Append(rankings.RankInfoOf(ranked[i], static_cast<int>(i) + 1));
  }
  return leaders;
}

// What he needs whose ratio is too small.
std::string GapText(Casino& casino, const std::vector<Json>& ranked) {
  // Needs at least 20 ranked videos. Both callers make sure of that by asking only once a place
  // beyond the 20th has come up.
  return fmt::format(fmt::runtime(WordsOf(casino)["gap"].Text()), ranked[longestRanking - 1]["ratio"].Real());
}

Json RankList(Casino& casino, const VideoRankings& rankings, const Json& title,
              const std::vector<Json>& ranked) {
  // An id of -1 stands for a player who has no video in this list.
  Json personal = Json::Object({{"id", -1}});
  for (size_t i = 0; i < ranked.size(); ++i) {
    if (ranked[i]["user_id"].Integer() != casino.player) continue;
    // Beyond the 20th place the order is 0, for which RankInfoOf leaves out the prizes; the hint
    // tells him the ratio of the 20th instead. He is in the list once at most, so the search can
    // stop.
    personal = rankings.RankInfoOf(ranked[i], i < longestRanking ? static_cast<int>(i) + 1 : 0);
    if (i >= longestRanking) personal.Set("gap_hint", GapText(casino, ranked));
    break;
  }
  return Json::Object(
      {{"title", title}, {"videos", Leaders(rankings, ranked, longestRanking)}, {"personal", personal}});
}

// Over all games, one list for each range of bets; of a game, one for each level.
Json GetRankings(Casino& casino, const Call& call) {
  const std::string game = call.Field("game");
  const VideoRankings rankings(casino);
  const Json lists = Json::Array(), ranges = casino.data["videos"]["bet_lists"];
  for (size_t i = 0; game == "all" && i < ranges.Size(); ++i)
    lists.Append(RankList(casino, rankings, InHisLanguage(casino, ranges[i]["title"]),
                          RankedByBet(casino, rankings, i)));
  for (Json level : LevelsOfGame(casino, game))
    lists.Append(RankList(casino, rankings, level["title"], rankings.OfLevel(game, level["id"].Text())));
  return Events({Event("render_videos_rank", Json::Object({{"ranks", lists}}))});
}

// The place that the film would have, or why it would have none.
Answer EstimateRank(Casino& casino, const Call& call) {
  const auto ratio = FromJson<double>(call.Field("ratio"));
  const std::string game = call.Field("game"), level = call.Field("game_sublevel_id");
  const Json words = WordsOf(casino);
  if (!IsRanked(casino, game, level)) return Answer::Text(words["unranked"].Text());
  const std::vector<Json> ranked = VideoRankings(casino).OfLevel(game, level);
  // Equal ratios count as ahead: with 50, 40, 40 and 30 in the ranking, a film of 40 would come
  // fourth.
  const auto place = static_cast<size_t>(
      std::ranges::count_if(ranked, [&](const Json& video) { return video["ratio"].Real() >= ratio; }));
  // A ranking holds one video of each player, so a film behind his own better one would have no
  // place. This comes before the gap, as he would otherwise be told a ratio or place that doesn't
  // apply to him.
  for (size_t i = 0; i < std::min(place, longestRanking); ++i) {
    if (ranked[i]["user_id"].Integer() == casino.player)
      return Answer::Text(fmt::format(fmt::runtime(words["has_better"].Text()), i + 1));
  }
  if (place >= longestRanking) return Answer::Text(GapText(casino, ranked));
  return Answer::Text(fmt::format(fmt::runtime(words["estimate"].Text()), place + 1));
}

void TellLeaders(Casino& casino, const Occasion& occasion) {
  const VideoRankings rankings(casino);
  // The last range is the one without an upper end, that of the highest bets.
  const size_t last = casino.data["videos"]["bet_lists"].Size() - 1;
  const Json leaders = Json::Object({{"all", Leaders(rankings, RankedByBet(casino, rankings, last), 3)}});
  occasion.events.Append(Event("render_lobby_rank", Json::Object({{"data", leaders}})));
}

// The server may not have run when its time ended.
Json PayPrize(Casino& casino, const Call& call) {
  for (const Json& video : AllVideos(casino)) {
    if (video["id"].Text() != call.Field("id")) continue;
    // One second later the video would be out of its own ranking and have no place. As the moment
    // follows from the upload and not from the clock, a late timer finds the same seven days.
    const VideoRankings then(casino, video["uploaded"].Integer() + secondsRanked - 1);
    const int place = then.PlaceOf(video);
    if (place == 0) break;
    const Json info = then.RankInfoOf(video, place);
    DeliverPackage(casino, Json::Object({{"category", "transfer_rank"},
                                         {"coin", info["coin_prize"]},
                                         {"gem", info["gem_prize"]},
                                         {"metadata", Json::Object({{"rank", place}})}}));
  }
  return {};
}

}  // namespace

// Read gathers its levels from the same two sources, so a change here has to be made there too.
bool IsRanked(Casino& casino, const std::string& game, const std::string& level) {
  return std::ranges::count(RankedGames(casino), game) > 0 &&
         !FindBy(LevelsOfGame(casino, game), "id", level).IsNone();
}

void VideoRankings::Read() const {
  // Without a single ranked video this stays empty, and the next question reads again.
  if (!_videos.empty()) return;
  _videos = InventedVideos(_casino, _at);
  std::set<std::string> levels;
  for (const std::string& game : RankedGames(_casino)) {
    for (Json level : LevelsOfGame(_casino, game)) levels.insert(LevelName(game, level["id"].Text()));
  }
  for (Json video : AllVideos(_casino)) {
    if (!levels.contains(LevelOf(video))) continue;
    if (IsOfTheHouse(_casino, video["user_id"].Integer())) {
      video = video.Copy();
      // The check below then holds for them at whatever moment is asked. The time is set in a
      // copy, so that it counts for this ranking alone.
      video.Set("uploaded", _at);  // the house's own are always new
    }
    // The start counts and the end doesn't: with 604,800 seconds in the seven days, a video
    // uploaded at 1,000 is ranked from 1,000 to 605,799.
    const int64_t uploaded = video["uploaded"].Integer();
    if (uploaded <= _at && _at < uploaded + secondsRanked) _videos.push_back(video);
  }
  // Equal ratios keep the order in which they were read: invented videos first, then the older
  // before the newer.
  std::ranges::stable_sort(_videos, std::greater(), [](const Json& video) { return video["ratio"].Real(); });
  // Has to follow the sorting, since BestOfEach takes the first video of each player for his best.
  for (const Json& video : _videos) _ofLevel[LevelOf(video)].push_back(video);
  for (auto& [level, ranking] : _ofLevel) ranking = BestOfEach(ranking);
}

std::vector<Json> VideoRankings::OfAll(const std::function<bool(const Json& video)>& counts) const {
  Read();
  std::vector<Json> counted;
  std::ranges::copy_if(_videos, std::back_inserter(counted),
                       [&](const Json& video) { return !counts || counts(video); });
  // Filtering comes first. A player with a ratio of 90 from a small bet and 60 from a large one is
  // then listed with the 60 among the large bets; the other way round he would be missing there.
  return BestOfEach(counted);
}

std::vector<Json> VideoRankings::OfLevel(const std::string& game, const std::string& level) const {
  Read();
  const auto ranking = _ofLevel.find(LevelName(game, level));
  return ranking == _ofLevel.end() ? std::vector<Json>() : ranking->second;
}

// Compares ids, so a video that its owner has surpassed in the same level has no place, even if
// its ratio would be enough.
int VideoRankings::PlaceOf(const Json& video) const {
  const std::vector<Json> ranked = OfLevel(video["game"].Text(), video["level"].Text());
  for (size_t i = 0; i < std::min(ranked.size(), longestRanking); ++i) {
    if (ranked[i]["id"] == video["id"]) return static_cast<int>(i) + 1;
  }
  return 0;
}

Json VideoRankings::ReplayOf(const Json& video) const {
  const Json replay = Pick(video, {"id", "win", "ratio", "date", "game"}), labels = ListIn(replay, "labels");
  replay.Set("game", NameWithCurrency(_casino, video));
  replay.Set("thumbnail", _casino.url + video["thumbnail"].Text());
  for (const char* each : {"url", "cn_url"}) replay.Set(each, _casino.url + video["film"].Text());
  const Json rules = _casino.data["settings"]["slots"];
  // The greater kind is tried first and ends the loop, so a replay bears one of the two labels at
  // most. A ratio equal to the limit doesn't reach it.
  for (std::string kind : {"mega_win", "big_win"}) {
    if (video["ratio"].Real() <= FromJson<double>(rules[kind + "_ratio"])) continue;
    labels.Append(Json::Object({{"type", kind}}));
    break;
  }
  if (const int place = PlaceOf(video); place >= 1 && place <= lastWithLabel) {
    const std::string level = video["game"].Text() + "_" + video["level"].Text();
    labels.Append(Json::Object({{"type", "game_rank"}, {"name", level}, {"rank", place}}));
  }
  return replay;
}

Json VideoRankings::RankInfoOf(const Json& video, int order) const {
  Casino& owner = _casino.As(video["user_id"].Integer());
  const Json info = ReplayOf(video), who = BriefInfo(owner);
  for (const char* each : {"avatar", "nickname", "nationality"}) info.Set(each, who[each]);
  info.Set("user_id", video["user_id"]);
  info.Set("order", order);
  info.Set("expire_at", video["uploaded"].Integer() + secondsRanked);
  if (const Json club = ClubOf(owner); !club.IsNone()) {
    info.Set("club_id", club["id"]);
    info.Set("club_icon", club["icon"]);
  }
  // The order is the place in the list shown, this the one in the level. Who leads a list over all
  // games but is fourth in his level sees the fourth prize.
  const auto place = static_cast<size_t>(PlaceOf(video));
  if (order < 1 || place < 1) return info;
  const Json prizes = _casino.data["videos"]["prizes"];  // the last is that of all further places
  // With five prizes, the third place takes index 2, and the twelfth takes index 4, the last.
  const Json prize = prizes[std::min(place, prizes.Size()) - 1];
  // A tenth of the win at most: films of small bets can't be worth more than it costs to have one.
  const double share = std::min(1., video["win"].Real() / 10 / prize["coin_prize"].Real());
  for (auto [name, amount] : prize.Members()) info.Set(name, static_cast<int64_t>(amount.Real() * share));
  return info;
}

// The timer carries nothing but the id. PayPrize looks the video up again, so one that is gone by
// then wins nothing.
void PromisePrize(Casino& casino, const Json& video) {
  if (IsRanked(casino, video["game"].Text(), video["level"].Text()))
    casino.After(secondsRanked, "videos/prize", Pick(video, {"id"}));
}

void AddVideoRankings(Features& features) {
  features.On(Moment::inLobby, TellLeaders);
  features.Add("GET videos", GetRankings);
  features.Add("GET videos/estimated_ranking", EstimateRank);
  features.Add("timer videos/prize", PayPrize);
}

}  // namespace tidewheel::server
