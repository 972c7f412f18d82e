#pragma once

#include "account/current_user.h"
#include "club/club_manager.h"
#include "club/my_club_manager.h"
#include "club/newest_records.h"
#include "core/data/record_values.h"

// What a club's members can collect: the rewards on its wall, and the loot of its territories.
namespace tidewheel::club {

struct ClubWallReward {
  enum class Status { Uncollected, Collected, Expired };

  int64_t Id = 0;
  std::string Type;
  int64_t RewardCoins = 0, RewardChips = 0;
  int32_t RewardCoffers = 0, RewardGems = 0;
  int64_t Deadline = 0, Timestamp = 0;
  core::MessageI18n Messages;
  Property<Status> RewardStatus;

  bool IsPersonal() const { return Type == "personal"; }  // else all members share it
  bool CanBeClaimedBy(RoleInClub role) const { return role > RoleInClub::Member || IsPersonal(); }
  // The most precious of its amounts.
  ClubAmount Prize() const;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Type", "type"},
                                         {"RewardCoins", "coin"},
                                         {"RewardChips", "chip"},
                                         {"RewardCoffers", "coffer"},
                                         {"RewardGems", "gem"},
                                         {"Deadline", "deadline"},
                                         {"Timestamp", "time"},
                                         {"Messages", "messages"},
                                         {"RewardStatus", "status"}};
};
BOOST_DESCRIBE_STRUCT(ClubWallReward, (),
                      (Id, Type, RewardCoins, RewardChips, RewardCoffers, RewardGems, Deadline, Timestamp,
                       Messages, RewardStatus))

using SharedReward = std::shared_ptr<ClubWallReward>;

// Base of the two lists. The server's events fill and change one; the clock lets its rewards expire.
class ClubRewards : public IInClubCountableUnread, public Scoped {
 public:
  const ObservableList<SharedReward>& Rewards() const { return _rewards; }
  // Those of them that the player can collect now.
  const ReadOnlyProperty<std::vector<SharedReward>>& ToCollect() const { return _toCollect; }
  // So many, for who has the role that the list waits for.
  const ReadOnlyProperty<int>& TotalUnreadCount() const override { return _unreadCount; }
  // Does nothing for one of the other list.
  void Collect(int64_t id);

 protected:
  // `record` is what the events call one of them: "club_wall_reward".
  ClubRewards(ClubService& service, MyClubManager& club, account::CurrentUser& user,
              net::EventHandleMethodMap& events, const std::string& record, RoleInClub waitsFor);

  ClubService& _service;
  IdList<SharedReward, &ClubWallReward::Id> _rewards;
  NewestRecords<int64_t> _newest;

 private:
  void Expire(int64_t now);
  void FindWhatToCollect();
  void Take(ClubWallReward& reward);

  MyClubManager& _club;
  account::CurrentUser& _user;
  const RoleInClub _waitsFor;
  Property<std::vector<SharedReward>> _toCollect;
  Property<int> _unreadCount;
};

class ClubWallRewardsManager : public ClubRewards {
 public:
  ClubWallRewardsManager(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                         net::EventHandleMethodMap& events);

  const ReadOnlyProperty<int>& CollectAllGemCost() const { return _collectAllGemCost; }
  void CollectAll() { _service.CollectAllRewards(_collectAllGemCost.Current()); }

 private:
  Property<int> _collectAllGemCost;
};

// Its rewards wait only for those who lead the club.
class ClubLootManager : public ClubRewards {
 public:
  ClubLootManager(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                  net::EventHandleMethodMap& events);

  core::Asked<ClubTerritories>& Loots() { return _loots; }

 private:
  Task<std::optional<ClubTerritories>> AskAsync();

  core::Asked<ClubTerritories> _loots{[this] { return AskAsync(); }, 0};
  int64_t _clubId = 0;
};

struct ClubWallPurchase {
  std::string content, price;
  int64_t coins = 0, gems = 0, vip = 0;
};
BOOST_DESCRIBE_STRUCT(ClubWallPurchase, (), (content, price, coins, gems, vip))

// Knows the offer on the wall.
class ClubWallPurchaseManager : public Scoped {
 public:
  explicit ClubWallPurchaseManager(net::EventHandleMethodMap& events);
  const ClubWallPurchase& Offer() const { return _offer; }

 private:
  ClubWallPurchase _offer;
};

}  // namespace tidewheel::club
