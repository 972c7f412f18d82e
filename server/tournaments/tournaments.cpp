// Matches follow each other without a gap, each of the next kind in the content's tournaments.json, and are
// numbered from 1 on. A player competes with the scores that the house has set for each place.
//
// Shared("tournaments") has "since", the start of match 1, and Shared("tournaments/<id>") how many "players"
// have signed up. Kept("matches/<id>") has the player's score in each ranking, once he has signed up.
#include <fmt/core.h>

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/clubs.h"
#include "server/giving/packages.h"
#include "server/line/unheard.h"
#include "server/lobby/lobby.h"

namespace tidewheel::server {
namespace {

constexpr int64_t matchesToCome = 10;

int64_t MatchLength(Casino& casino) { return casino.data["tournaments"]["length"].Integer(); }

// When somebody first looks, match 1 has just ended.
int64_t MatchStart(Casino& casino, int64_t id) {
  const Json shared = casino.Shared("tournaments");
  const int64_t latest = casino.Now() - MatchLength(casino) - 60;
  if (shared["since"].IsNone()) shared.Set("since", latest);
  return KeptTime(shared, "since", latest) + (id - 1) * MatchLength(casino);
}

int64_t OpenMatch(Casino& casino) {
  return std::max<int64_t>((casino.Now() - MatchStart(casino, 1)) / MatchLength(casino) + 1, 2);
}

Json MatchRules(Casino& casino, int64_t id) {
  const Json kinds = casino.data["tournaments"]["kinds"];
  return kinds[static_cast<size_t>(id) % kinds.Size()];
}

Json MatchScores(Casino& casino, int64_t id) { return casino.Kept(fmt::format("matches/{}", id)); }
Json MatchEntries(Casino& casino, int64_t id) { return casino.Shared(fmt::format("tournaments/{}", id)); }

Json MatchRecord(Casino& casino, int64_t id) {
  const Json rules = MatchRules(casino, id), total = Json::Object(), rewards = Json::Object();
  for (auto [ranking, places] : casino.data["tournaments"]["rankings"].Members()) {
    for (Json place : places) {
      const Json prize = Json::Object();
      for (auto [asset, amount] : place["prize"].Members()) {
        prize.Set(asset, amount.Integer() * rules["prizes_times"].Integer());
        Raise(total, asset, prize[asset].Integer());
      }
      ListIn(rewards, ranking).Append(prize);
    }
  }
  const Json match = Pick(rules, {"game_name", "upper_number", "cost"}).Copy();
  match.Set("id", id);
  match.Set("start_at", MatchStart(casino, id));
  match.Set("end_at", MatchStart(casino, id + 1));
  match.Set("registered", MatchScores(casino, id).Size() > 0);
  // The house's players come as the start draws near.
  const int64_t house = rules["house_players"].Integer() / std::max<int64_t>(id - OpenMatch(casino) + 1, 1);
  match.Set("registered_number", house + FromJson<int64_t>(MatchEntries(casino, id)["players"]));
  match.Set("total_rewards", total);
  match.Set("rewards", rewards);
  return match;
}

Json ListMatches(Casino& casino, const Call&) {
  const int64_t open = OpenMatch(casino);
  const Json matches = Json::Array();
  for (int64_t id = open; id <= open + matchesToCome; ++id) matches.Append(MatchRecord(casino, id));
  matches.Append(MatchRecord(casino, open - 1));
  return Events({Event("render_matches_info", Json::Object({{"matches", matches}}))});
}

// In the lobby or in the VIP hall.
bool CanPlay(Casino& casino, const Json& game) {
  auto isOpen = [&](const Json& place) {
    const std::string zone = place["game_zone_id"].Text();
    return !zone.empty() && IsOpen(casino, FindZone(casino, zone));
  };
  for (const Json& level : game["info"]["game_levels"]) {
    if (isOpen(level)) return true;
  }
  return isOpen(game["vip"]);
}

// Who is in already is told so again, for he may never have heard.
Json RegisterForMatch(Casino& casino, const Call& call) {
  const int64_t id = call.Number("match_id"), open = OpenMatch(casino);
  const Json scores = MatchScores(casino, id);
  const bool wasIn = scores.Size() > 0;
  if (!wasIn) {
    if (id < open || id > open + matchesToCome) throw Refusal(422, "closed", ErrorEvent("tournament_closed"));
    const Json match = MatchRecord(casino, id);
    if (match["registered_number"].Integer() >= match["upper_number"].Integer())
      throw Refusal(422, "full", ErrorEvent("tournament_full"));
    if (!CanPlay(casino, casino.data["games"][match["game_name"].Text()]))
      throw Refusal(403, "its game is locked for him", ErrorEvent("locked"));
    Pay(casino, match["cost"]);
    for (auto [ranking, places] : match["rewards"].Members()) scores.Set(ranking, 0);
    Raise(MatchEntries(casino, id), "players", 1);
    casino.After(static_cast<double>(match["end_at"].Integer() - casino.Now()), "tournaments/end",
                 Pick(match, {"id"}));
  }
  const Json matches = Json::Array({MatchRecord(casino, id)});
  const Json answer = Events({Event("update_matches_info", Json::Object({{"matches", matches}}))});
  return wasIn ? WithHoldings(casino, answer) : answer;
}

void ScoreInMatch(Casino& casino, const Occasion& occasion) {
  if (casino.Shared("tournaments").Size() == 0) return;
  const int64_t id = OpenMatch(casino);
  const Json scores = MatchScores(casino, id);
  if (scores.Size() == 0 || MatchRules(casino, id)["game_name"] != occasion.about["game"]) return;
  Raise(scores, "spins", 1);
  if (occasion.about["currency"].Text() == "coin")
    Raise(scores, "total_win", occasion.about["win"].Integer());
}

// The best place whose score he has reached, from 0 on; where he has reached none, the number of places.
size_t PlaceReached(const Json& places, const Json& score) {
  size_t place = 0;
  while (place < places.Size() && FromJson<int64_t>(score) < places[place]["score"].Integer()) ++place;
  return place;
}

// Who comes into the lobby sees on his ticker how he does in the match that is played.
void TellPlaces(Casino& casino, const Occasion& occasion) {
  if (casino.Shared("tournaments").Size() == 0) return;
  const int64_t id = OpenMatch(casino);
  const Json scores = MatchScores(casino, id), rules = casino.data["tournaments"], words = Json::Object();
  if (scores.Size() == 0) return;
  for (auto [language, title] : MatchRules(casino, id)["title"].Members()) {
    std::string text = title.Text();
    for (auto [ranking, places] : rules["rankings"].Members()) {
      const size_t place = PlaceReached(places, scores[ranking]);
      text += fmt::format("  ·  {} {}", rules["texts"][ranking][language].Text(),
                          place < places.Size() ? fmt::format("#{}", place + 1) : "–");
    }
    words.Set(language, text);
  }
  occasion.events.Append(Event("rolling_notifications", Json::Object({{"messages", Json::Array({words})}})));
}

// He gets the prize of his place in each ranking. Without any, he is told so.
Json EndMatch(Casino& casino, const Call& call) {
  const int64_t id = call.Number("id");
  const Json scores = MatchScores(casino, id), rewards = MatchRecord(casino, id)["rewards"];
  const Json texts = casino.data["tournaments"]["texts"];
  const std::string match = InHisWords(casino, MatchRules(casino, id)["title"]);
  bool hasPlace = false;
  for (auto [ranking, places] : casino.data["tournaments"]["rankings"].Members()) {
    const size_t place = PlaceReached(places, scores[ranking]);
    if (place == places.Size()) continue;
    hasPlace = true;
    const Json package = rewards[ranking][place].Copy();
    package.Set("content", match + "\n" + InHisWords(casino, texts[ranking]));
    package.Set("category", "transfer_rank");
    package.Set("metadata", Json::Object({{"rank", place + 1}}));
    DeliverPackage(casino, package);
  }
  if (!hasPlace) {
    const Json told = Json::Object({{"title", match}, {"content", InHisWords(casino, texts["no_place"])}});
    TellInLobby(casino, Event("render_dialog", told));
  }
  return Json();
}

}  // namespace

void AddTournaments(Features& features) {
  features.Add("GET tournaments", ListMatches);
  features.Add("POST tournaments/register_match", RegisterForMatch);
  features.Add("timer tournaments/end", EndMatch);
  features.On(Moment::played, ScoreInMatch);
  for (Moment moment : {Moment::inLobby, Moment::returned}) features.On(moment, TellPlaces);
}

}  // namespace tidewheel::server
