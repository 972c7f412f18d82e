#include "club/rewards/club_rewards.h"

#include "core/data/json_fields.h"
#include "core/time/server_time.h"

namespace tidewheel::club {

namespace {

SharedReward ReadReward(const Json& record) {
  auto reward = std::make_shared<ClubWallReward>();
  ReadInto(*reward, record);
  return reward;
}

std::vector<SharedReward> ReadRewards(const Json& records) {
  std::vector<SharedReward> rewards;
  for (Json each : records) rewards.push_back(ReadReward(each));
  return rewards;
}

bool IsUncollected(const SharedReward& reward) {
  return reward->RewardStatus.Current() == ClubWallReward::Status::Uncollected;
}

}  // namespace

ClubAmount ClubWallReward::Prize() const {
  if (RewardGems != 0) return {"gem", RewardGems};
  return ClubAmounts{RewardCoffers, RewardChips, RewardCoins}.FirstFromCoffers();
}

ClubRewards::ClubRewards(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                         net::EventHandleMethodMap& events, const std::string& record, RoleInClub waitsFor)
    : _service(service), _club(club), _user(user), _waitsFor(waitsFor) {
  auto on = [&](const char* verb, const std::string& member, auto apply) {
    events.Register(verb + member, {*this, [member, apply](const Json& event) {
                                      if (Json value = event[member]; !value.IsNone()) apply(value);
                                    }});
  };
  on("sync_", record + "s",
     [this](const Json& all) { _newest.Fill([&] { _rewards.Fill(ReadRewards(all)); }); });
  auto put = [this](const SharedReward& one) { _newest.Change(one->Id, [=, this] { _rewards.Put(one); }); };
  on("add_", record + "s", [=, this](const Json& some) {
    for (const SharedReward& each : ReadRewards(some)) {
      if (!_rewards.Find(each->Id)) put(each);
    }
  });
  on("update_", record, [put](const Json& one) { put(ReadReward(one)); });
  _rewards.Changes().Subscribe(*this, [this] { FindWhatToCollect(); }).EndWith(*this);
  club.Myself().Changes().Subscribe(*this, [this] { FindWhatToCollect(); }).EndWith(*this);
  core::Utils::ServerTime()
      .ObserveNow()
      .Subscribe(*this, [this](int64_t now) { Expire(now); })
      .EndWith(*this);
}

// What his part of a shared one is, only the answer tells.
void ClubRewards::Collect(int64_t id) {
  const SharedReward* found = _rewards.Find(id);
  if (!found) return;
  net::RunFromServerCallbacks callbacks;
  callbacks.OnUnclear({*this, [] { return std::optional<bool>(); }});
  if ((*found)->IsPersonal()) callbacks.OnMissed({*this, [this, reward = *found] { Take(*reward); }});
  _service.CollectReward(id, callbacks);
}

void ClubRewards::Take(ClubWallReward& reward) {
  reward.RewardStatus.Set(ClubWallReward::Status::Collected);
  FindWhatToCollect();
  _user
      .GainAsync({{"coin", reward.RewardCoins},
                  {"chip", reward.RewardChips},
                  {"box", reward.RewardCoffers},
                  {"gem", reward.RewardGems}})
      .Forget();
}

void ClubRewards::Expire(int64_t now) {
  bool hasExpired = false;
  for (const SharedReward& each : _rewards.Current()) {
    if (!IsUncollected(each) || each->Deadline > now) continue;
    each->RewardStatus.Set(ClubWallReward::Status::Expired);
    hasExpired = true;
  }
  if (hasExpired) FindWhatToCollect();
}

void ClubRewards::FindWhatToCollect() {
  const std::optional<ClubMember>& me = _club.Myself().Current();
  const RoleInClub role = me ? me->Role : RoleInClub::Member;
  std::vector<SharedReward> rewards = _rewards.Current();
  std::erase_if(rewards, [role](const SharedReward& each) {
    return !IsUncollected(each) || !each->CanBeClaimedBy(role);
  });
  _unreadCount.Set(role >= _waitsFor ? static_cast<int>(rewards.size()) : 0);
  _toCollect.Set(std::move(rewards));
}

ClubWallRewardsManager::ClubWallRewardsManager(ClubService& service, MyClubManager& club,
                                               account::CurrentUser& user, net::EventHandleMethodMap& events)
    : ClubRewards(service, club, user, events, "club_wall_reward", RoleInClub::Member) {
  events.Register("remove_club_wall_rewards",
                  {*this, [this](const Json& event) {
                     for (const SharedReward& each : ReadRewards(event["club_wall_rewards"]))
                       _newest.Change(each->Id, [this, id = each->Id] { _rewards.Remove(id); });
                   }});
  events.Register(
      "sync_club_wall_collect_gem_cost",
      {*this, [this](const Json& event) { _collectAllGemCost.Set(core::GetIntegerAttr(event, "gem")); }});
}

ClubLootManager::ClubLootManager(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                                 net::EventHandleMethodMap& events)
    : ClubRewards(service, club, user, events, "club_territory_reward", RoleInClub::CoLeader) {
  club.KnownDescription()
      .Subscribe(*this,
                 [this](const ClubDescription& own) {
                   if (std::exchange(_clubId, own.ClubId) == own.ClubId) return;
                   _loots.Tell({});
                   _loots.Expire();
                 })
      .EndWith(*this);
}

Task<std::optional<ClubTerritories>> ClubLootManager::AskAsync() {
  const int64_t clubId = _clubId;
  if (clubId == 0) co_return std::nullopt;
  auto held = co_await _service.PullTerritoriesAsync(clubId);
  if (clubId != _clubId) co_return std::nullopt;
  co_return std::move(held);
}

ClubWallPurchaseManager::ClubWallPurchaseManager(net::EventHandleMethodMap& events) {
  events.Register("sync_club_wall_purchase", {*this, [this](const Json& event) {
                                                _offer =
                                                    FromJson<ClubWallPurchase>(event["club_wall_purchase"]);
                                              }});
}

}  // namespace tidewheel::club
