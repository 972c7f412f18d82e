/*
 * Runs the days of a club: a new day brings missions and gifts, and what the members play moves
 * the missions until they are reached and rewarded. BeginClubDay fills the missions kept in
 * LifeOf() and sets a timer for the day's end, whose handler calls it again. CountPlay hands a
 * play to MoveMission, which tells the members and posts the reward. Records are built for one
 * member at a time, as the description is in his words.
 */
#include "server/club/missions.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/league.h"
#include "server/club/life.h"
#include "server/club/membership.h"
#include "server/club/rewards.h"
#include "server/ranks/club_rankings.h"

namespace tidewheel::server {

namespace {

// A mission is its rule, with "id" and "reached". The player is told what he gets: all members share the
// coins.
Json MissionRecord(Casino& casino, const Json& club, const Json& mission) {
  const Json record = Pick(mission, {"id", "type", "game_type", "goal", "reward_score"});
  // Shows what everybody gets: 1000 coins among 7 members are 142 each. The 6 left over go to the
  // one who collects the reward.
  record.Set("reward_coins", mission["reward_coins"].Integer() / std::ssize(ClubMembers(club)));
  const int64_t goal = mission["goal"].Integer(), reached = mission["reached"].Integer();
  record.Set("description", InHisWords(casino, mission["description"], goal));
  record.Set("progress", static_cast<double>(reached) / static_cast<double>(goal));
  record.Set("completed", reached == goal);
  record.Set("expired_at", LifeOf(casino, club)["day_ends"]);
  return record;
}

void MoveMission(Casino& casino, const Json& club, const Json& mission, const Json& played) {
  const std::string game = mission["game_type"].Text(), type = mission["type"].Text();
  if (!game.empty() && game != played["game"].Text()) return;
  // Those of the types "bet" and "win" count coins.
  const int64_t step = type == "spin" ? 1 : played["currency"].Text() == "coin" ? played[type].Integer() : 0;
  // With a goal of 100, 90 reached and a bet of 25, 10 are missing: reached rises by 10 only, and
  // as 25 is no less than 10, the mission is complete. Once reached, it has 0 missing and stops
  // here, so its reward isn't posted twice.
  const int64_t missing = mission["goal"].Integer() - mission["reached"].Integer();
  if (step == 0 || missing == 0) return;
  Raise(mission, "reached", std::min(step, missing));
  for (PlayerId member : ClubMembers(club)) {
    casino.Push(member,
                Event("update_club_task",
                      Json::Object({{"club_task", MissionRecord(casino.As(member), club, mission)}})));
  }
  if (step < missing) return;
  ScoreForClub(casino, club, mission["reward_score"].Integer());
  LogInClub(casino, club, "mission");
  // Set on a copy, as the rule serves all missions. The full amount goes in; TakeReward divides it
  // when it is collected.
  const Json reward = casino.data["club_life"]["mission_reward"].Copy();
  reward.Set("coin", mission["reward_coins"]);
  PostClubReward(casino, club, RewardList::wall, reward);
}

void CountPlay(Casino& casino, const Occasion& occasion) {
  const Json club = ClubOf(casino);
  if (club.IsNone()) return;
  for (Json each : LifeOf(casino, club)["missions"]) MoveMission(casino, club, each, occasion.about);
}

void EndClubDayAt(Casino& casino, const Json& club, int64_t end) {
  LifeOf(casino, club).Set("day_ends", end);
  // The timer belongs to nobody rather than to a member, who may leave before the day ends.
  casino.As(nobody).After(static_cast<double>(end - casino.Now()), "club/day", Pick(club, {"id"}));
}

}  // namespace

void AwaitFirstDay(Casino& casino, const Json& club) {
  const int64_t end = KeptTime(casino.Kept("club"), "day_ends", casino.DayEnd());
  // The player's unfinished day becomes that of the new club. BeginClubDay then finds it still
  // running and gives out nothing until it ends.
  if (end > casino.Now()) EndClubDayAt(casino, club, end);
}

void BeginClubDay(Casino& casino, const Json& club) {
  const Json life = LifeOf(casino, club), rules = casino.data["club_life"];
  if (const int64_t end = KeptTime(life, "day_ends", casino.DayEnd()); casino.Now() < end)
    return EndClubDayAt(casino, club, end);
  // The new end is stored before anything is given, so another call on the same day returns above
  // and gives nothing twice.
  EndClubDayAt(casino, club, casino.DayEnd());
  life.Set("missions", rules["missions"].Copy());
  for (Json each : life["missions"]) {
    each.Set("id", casino.NextId("club_missions"));
    each.Set("reached", 0);
  }
  TellMissions(casino, club);
  PostClubReward(casino, club, RewardList::wall, rules["daily_gift"]);
  for (Json territory : TerritoriesOf(casino, club)) {
    // Copied anew for each territory, because "messages" is replaced by the entry for its level.
    // With a single copy, the second territory would look for its level in the words of the first.
    const Json reward = rules["territory_reward"].Copy();
    reward.Set("coin", territory["total_club_coin_prize"]);
    reward.Set("messages", reward["messages"][territory["level"].Text()]);
    PostClubReward(casino, club, RewardList::loot, reward);
  }
}

Json ClubMissionsEvent(Casino& casino, const Json& club) {
  const Json records = Json::Array();
  for (Json each : LifeOf(casino, club)["missions"]) records.Append(MissionRecord(casino, club, each));
  return Event("sync_club_tasks", Json::Object({{"club_tasks", records}}));
}

void TellMissions(Casino& casino, const Json& club) {
  for (PlayerId member : ClubMembers(club)) casino.Push(member, ClubMissionsEvent(casino.As(member), club));
}

void AddClubMissions(Features& features) {
  features.On(Moment::played, CountPlay);
  features.On(Moment::reworded, [](Casino& casino, const Occasion& occasion) {
    const Json club = ClubOf(casino);
    if (club.IsNone()) return;
    // In order with what the members reach meanwhile.
    if (casino.Listens("PlayerChannel")) return casino.Push(casino.player, ClubMissionsEvent(casino, club));
    occasion.events.Append(ClubMissionsEvent(casino, club));
  });
  features.Add("timer club/day", [](Casino& casino, const Call& call) {
    // The club may have ended before its timer fires; then no new one is set. The absent go first,
    // so that the new missions show shares counted without them.
    if (const Json club = FindClub(casino, call.Field("id")); !club.IsNone()) {
      RemoveTheAbsent(casino, club);
      BeginClubDay(casino, club);
    }
    return Json();
  });
  features.Add("GET clubs/*/territory", [](Casino& casino, const Call& call) {
    const Json territories = TerritoriesOf(casino, ExistingClub(casino, call.Part(1)));
    return Events({Event("sync_club_territories", Json::Object({{"territories", territories}}))});
  });
}

}  // namespace tidewheel::server
