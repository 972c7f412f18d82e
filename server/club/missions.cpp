#include "server/club/missions.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/league.h"
#include "server/club/life.h"
#include "server/club/rewards.h"

namespace tidewheel::server {

namespace {

constexpr size_t contributorsNamed = 5;

// A mission is its rule, with "id" and "reached".
Json MissionRecord(Casino& casino, const Json& life, const Json& mission) {
  const Json record = Pick(mission, {"id", "type", "game_type", "goal", "reward_score", "reward_coins"});
  const int64_t goal = mission["goal"].Integer(), reached = mission["reached"].Integer();
  record.Set("description", InHisWords(casino, mission["description"], goal));
  record.Set("progress", static_cast<double>(reached) / static_cast<double>(goal));
  record.Set("completed", reached == goal);
  record.Set("expired_at", life["day_ends"]);
  return record;
}

void MoveMission(Casino& casino, const Json& club, const Json& mission, const Json& played) {
  const std::string game = mission["game_type"].Text(), type = mission["type"].Text();
  if (!game.empty() && game != played["game"].Text()) return;
  // Those of the types "bet" and "win" count coins.
  const int64_t step = type == "spin" ? 1 : played["currency"].Text() == "coin" ? played[type].Integer() : 0;
  const int64_t missing = mission["goal"].Integer() - mission["reached"].Integer();
  if (step == 0 || missing == 0) return;
  Raise(mission, "reached", std::min(step, missing));
  for (PlayerId member : ClubMembers(club)) {
    casino.Push(member, Event("update_club_task",
                              Json::Object({{"club_task", MissionRecord(casino.As(member),
                                                                        LifeOf(casino, club), mission)}})));
  }
  if (step < missing) return;
  ScoreForClub(casino, club, mission["reward_score"].Integer());
  LogInClub(casino, club, "mission");
  const Json reward = casino.data["club_life"]["mission_reward"].Copy();
  reward.Set("coin", mission["reward_coins"]);
  PostClubReward(casino, club, RewardList::wall, reward);
}

// {player: spins}, to be read and written.
Json ScoredIn(Casino& casino, const Json& club, std::string_view game) {
  const Json life = LifeOf(casino, club);
  if (life["scored"].IsNone()) life.Set("scored", Json::Object());
  if (life["scored"][game].IsNone()) life["scored"].Set(game, Json::Object());
  return life["scored"][game];
}

void CountPlay(Casino& casino, const Occasion& occasion) {
  const Json club = ClubOf(casino);
  if (club.IsNone()) return;
  Raise(ScoredIn(casino, club, occasion.about["game"].Text()), std::to_string(casino.player), 1);
  for (Json each : LifeOf(casino, club)["missions"]) MoveMission(casino, club, each, occasion.about);
}

// The best first. Those of the house have played before.
std::vector<std::pair<int64_t, PlayerId>> ScorersOf(Casino& casino, const Json& club, const Json& territory) {
  const Json scored = LifeOf(casino, club)["scored"][territory["game_name"].Text()];
  std::vector<std::pair<int64_t, PlayerId>> scorers;
  for (PlayerId member : ClubMembers(club)) {
    const std::string id = std::to_string(member);
    const int64_t spins = FromJson<int64_t>(scored[id]) + FromJson<int64_t>(territory["house"][id]);
    if (spins > 0) scorers.emplace_back(spins, member);
  }
  std::ranges::sort(scorers, std::greater());
  return scorers;
}

Json TerritoriesOf(Casino& casino, const Json& club) {
  const Json records = Json::Array();
  for (Json territory : casino.data["club_life"]["territories"]) {
    auto spinsOf = [&](const Json& some) {
      int64_t sum = 0;
      for (auto [spins, member] : ScorersOf(casino, some, territory)) sum += spins;
      return sum;
    };
    const int64_t own = spinsOf(club);
    const auto better =
        std::ranges::count_if(AllClubs(casino), [&](const Json& other) { return spinsOf(other) > own; });
    const Json prize = territory["coins"][static_cast<size_t>(better)];
    if (own == 0 || prize.IsNone()) continue;
    const Json record = Pick(territory, {"game_name", "level"});
    record.Set("order", better + 1);
    record.Set("total_club_coin_prize", prize);
    const Json best = ListIn(record, "top_contributors");
    for (auto [spins, member] : ScorersOf(casino, club, territory)) {
      if (best.Size() == contributorsNamed) break;
      const Json who = Pick(BriefInfo(casino.As(member)), {"nickname", "avatar", "nationality"});
      who.Set("user_id", member);
      who.Set("score", spins);
      who.Set("order", best.Size() + 1);
      best.Append(who);
    }
    records.Append(record);
  }
  return records;
}

}  // namespace

void BeginClubDay(Casino& casino, const Json& club) {
  const Json life = LifeOf(casino, club), rules = casino.data["club_life"];
  if (casino.Now() < FromJson<int64_t>(life["day_ends"])) return;
  life.Set("day_ends", casino.Now() + rules["day"].Integer());
  casino.As(nobody).After(FromJson<double>(rules["day"]), "club/day", Pick(club, {"id"}));
  life.Set("missions", rules["missions"].Copy());
  for (Json each : life["missions"]) {
    each.Set("id", casino.NextId("club_missions"));
    each.Set("reached", 0);
  }
  for (PlayerId member : ClubMembers(club)) casino.Push(member, ClubMissionsEvent(casino.As(member), club));
  PostClubReward(casino, club, RewardList::wall, rules["daily_gift"]);
  for (Json territory : TerritoriesOf(casino, club)) {
    const Json reward = rules["territory_reward"].Copy();
    reward.Set("coin", territory["total_club_coin_prize"]);
    PostClubReward(casino, club, RewardList::loot, reward);
  }
}

Json ClubMissionsEvent(Casino& casino, const Json& club) {
  const Json life = LifeOf(casino, club), records = Json::Array();
  for (Json each : life["missions"]) records.Append(MissionRecord(casino, life, each));
  return Event("sync_club_tasks", Json::Object({{"club_tasks", records}}));
}

void AddClubMissions(Features& features) {
  features.On(Moment::played, CountPlay);
  features.Add("timer club/day", [](Casino& casino, const Call& call) {
    if (const Json club = FindClub(casino, call.Field("id")); !club.IsNone()) BeginClubDay(casino, club);
    return Json();
  });
  features.Add("GET clubs/*/territory", [](Casino& casino, const Call& call) {
    const Json territories = TerritoriesOf(casino, ExistingClub(casino, call.Part(1)));
    return Events({Event("sync_club_territories", Json::Object({{"territories", territories}}))});
  });
}

}  // namespace tidewheel::server
