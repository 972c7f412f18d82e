/*
 * Keeps a club's two lists of rewards, posts new ones and pays them out. PostClubReward adds a
 * record and tells the members; a player's call or a timer of the house then leads through
 * MayCollect to TakeReward, which pays and marks it. TakeReward checks nothing itself, so a new
 * way of collecting has to ask MayCollect first. Collected rewards stay listed until their
 * deadline has passed and a later post removes them.
 */
#include "server/club/rewards.h"

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/life.h"

namespace tidewheel::server {

namespace {

// These numbers are stored in the rewards and sent to the members, so their order must stay.
enum RewardStatus { uncollected, collected };
constexpr RewardList rewardLists[] = {RewardList::wall, RewardList::loot};

// What the events call one of them.
std::string RewardName(RewardList list) {
  return list == RewardList::wall ? "club_wall_reward" : "club_territory_reward";
}

// Gives the list itself, not a copy: what callers append, remove or mark stays in the club's life.
Json RewardsOf(Casino& casino, const Json& club, RewardList list) {
  const Json rewards = ListIn(LifeOf(casino, club), list == RewardList::wall ? "wall" : "loot");
  for (const Json& reward : rewards) {
    KeptTime(reward, "time", casino.Now());
    KeptTime(reward, "deadline", casino.Now() + casino.data["club_life"]["reward_lasts"].Integer());
  }
  return rewards;
}

// The member's name also ends the event's: "update_" and "club_wall_reward" make
// "update_club_wall_reward". For lists, callers add an "s".
Json RewardsEvent(const std::string& verb, const std::string& member, const Json& value) {
  return Event(verb + member, Json::Object({{member, value}}));
}

bool IsPersonal(const Json& reward) { return reward["type"].Text() == "personal"; }

bool MayCollect(Casino& casino, const Json& club, const Json& reward) {
  return reward["status"].Integer() == uncollected && casino.Now() < reward["deadline"].Integer() &&
         (IsPersonal(reward) || RoleIn(MemberOf(club, casino.player)) > ClubRole::member);
}

// Adds the player's own part to `change`: also what can't be divided. Gives the event that tells of it.
Json TakeReward(Casino& casino, const Json& club, RewardList list, const Json& reward, const Json& change) {
  const std::vector<PlayerId> takers = IsPersonal(reward) ? std::vector{casino.player} : ClubMembers(club);
  for (PlayerId taker : takers) {
    // `change` is the caller's own event and can gather several rewards; each of the others gets a
    // fresh one, pushed below.
    const Json his = taker == casino.player ? change : Event("change_balance");
    for (const std::string currency : {"coin", "chip", "coffer", "gem"}) {
      const auto all = FromJson<int64_t>(reward[currency]);
      // 100 coins for 3 members make 33 each, and 34 for the one who collects. A personal reward
      // has one taker, so nothing is left over.
      const int64_t part = all / std::ssize(takers) + (taker == casino.player ? all % std::ssize(takers) : 0);
      if (part == 0) continue;
      Add(casino.As(taker), InPurse(currency), "club", part);
      Raise(his, InPurse(currency), part);
    }
    if (taker != casino.player) casino.Push(taker, his);
  }
  reward.Set("status", static_cast<int>(collected));
  const Json event = RewardsEvent("update_", RewardName(list), reward);
  casino.Push(ClubMembers(club), event);
  return event;
}

// None when there is nothing with this id for him.
Json CollectReward(Casino& casino, const Json& club, const std::string& id, const Json& change) {
  // A reward that has expired, is collected already or needs a higher role counts the same as an
  // unknown id.
  for (RewardList list : rewardLists) {
    const Json reward = FindBy(RewardsOf(casino, club, list), "id", id);
    if (!reward.IsNone() && MayCollect(casino, club, reward))
      return TakeReward(casino, club, list, reward, change);
  }
  return {};
}

Json CollectOne(Casino& casino, const Call& call) {
  const Json change = Event("change_balance");
  const Json taken = CollectReward(casino, OwnClub(casino), call.Part(1), change);
  if (taken.IsNone()) throw ClubRefusal(422, "nothing_to_collect");
  return Events({taken, change});
}

// One of the house, who leads, has had time to see it.
Json CollectInTime(Casino& casino, const Call& call) {
  // When the timer fires, he may have left the club or another may have collected the reward; both
  // end quietly, without a refusal.
  if (const Json club = ClubOf(casino); !club.IsNone())
    CollectReward(casino, club, call.Field("id"), Json::Object());
  return {};
}

Json CollectWholeWall(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino), events = Json::Array();
  const int64_t cost = casino.data["club_life"]["collect_all_gems"].Integer();
  if (call.Number("cost_gems") != cost) throw ClubRefusal(422, "not_allowed");
  Pay(casino, Json::Object({{"gem", cost}}));
  // Starts with the price, so gems from the wall are set against it: a cost of 10 and 3 gems
  // collected give -7.
  const Json change = Event("change_balance", Json::Object({{"gem", -cost}}));
  for (Json each : RewardsOf(casino, club, RewardList::wall)) {
    if (MayCollect(casino, club, each))
      events.Append(TakeReward(casino, club, RewardList::wall, each, change));
  }
  if (events.Size() == 0) throw ClubRefusal(422, "nothing_to_collect");
  events.Append(change);
  return Json::Object({{"events", events}});
}

}  // namespace

// Those whose deadline has passed make room for it.
void PostClubReward(Casino& casino, const Json& club, RewardList list, const Json& reward) {
  // Copied because the caller may hand over the rules themselves, as BeginClubDay does with
  // "daily_gift"; the id and status must not be written there.
  const Json rewards = RewardsOf(casino, club, list), record = reward.Copy();
  // New rewards go to the end, so the oldest are at the front. If some were removed, the members
  // get the whole list, as "add_" alone wouldn't tell them what is gone.
  const size_t before = rewards.Size();
  while (rewards.Size() > 0 && rewards[size_t{0}]["deadline"].Integer() < casino.Now()) rewards.RemoveAt(0);
  const bool hasLostSome = rewards.Size() < before;
  record.Set("id", casino.NextId("club_rewards"));
  record.Set("status", static_cast<int>(uncollected));
  record.Set("time", casino.Now());
  record.Set("deadline", casino.Now() + casino.data["club_life"]["reward_lasts"].Integer());
  rewards.Append(record);
  // Several of the house may get a timer for the same reward. The first to fire collects it, and
  // the rest find its status changed.
  for (PlayerId leader : ClubMembers(club, ClubRole::coLeader)) {
    if (IsPersonal(record) || !IsOfTheHouse(casino, leader)) continue;
    casino.As(leader).After(FromJson<double>(casino.data["club_life"]["house_collects_after"]),
                            "club/collect", Pick(record, {"id"}));
  }
  casino.Push(ClubMembers(club), RewardsEvent(hasLostSome ? "sync_" : "add_", RewardName(list) + "s",
                                              hasLostSome ? rewards : Json::Array({record})));
}

void AppendClubRewards(Casino& casino, const Json& club, const Json& events) {
  for (RewardList list : rewardLists)
    events.Append(RewardsEvent("sync_", RewardName(list) + "s", RewardsOf(casino, club, list)));
  const Json cost = casino.data["club_life"]["collect_all_gems"];
  events.Append(Event("sync_club_wall_collect_gem_cost", Json::Object({{"gem", cost}})));
}

void AddClubRewards(Features& features) {
  // Serves the loot as well, as CollectReward looks through both lists.
  features.Add("PUT club_walls/*/collect", CollectOne);
  features.Add("timer club/collect", CollectInTime);
  features.Add("PUT club_walls/collect_all", CollectWholeWall);
}

}  // namespace tidewheel::server
