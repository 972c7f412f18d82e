#pragma once

#include "slots/room/award_window.h"
#include "slots/titles/bunting_square/room_data_source.h"
#include "slots/titles/common/room/collected_items.h"

namespace tidewheel::bunting_square {

using VoteData = slots::CollectedItem;

// A cell of a group's grid.
struct VoteSlotData {
  std::string id, group;
  int col = 0, row = 0;   // from the lower left one
  std::string user_uuid;  // who has voted there; empty while it is free
  int64_t bet = 0;        // of his vote

  bool IsAvailable() const { return user_uuid.empty(); }
  friend bool operator==(const VoteSlotData&, const VoteSlotData&) = default;
};
BOOST_DESCRIBE_STRUCT(VoteSlotData, (), (id, group, col, row, user_uuid, bet))

// A column or a row of the winners' grid.
struct BonusRoundInfoData {
  int col = -1, row = -1;
};
BOOST_DESCRIBE_STRUCT(BonusRoundInfoData, (), (col, row))

struct BonusRoundData {
  double ratio = 0;
  std::vector<BonusRoundInfoData> infos;  // the lines that it takes
};
BOOST_DESCRIBE_STRUCT(BonusRoundData, (), (ratio, infos))

struct ShowBonusData {
  std::string WinGroup;
  std::vector<BonusRoundData> Rounds;
  std::vector<VoteSlotData> VoteSlots;  // of that group
};

// The grids of all groups, the player's own votes, and the bonus of the group whose grid is full. What comes
// while that is shown waits until it is over.
class VotingGameDataSource : public Scoped, public slots::ICollectedItems, public slots::IBonusStatus {
 public:
  VotingGameDataSource(net::EventHandleMethodMap& events, net::GameSyncService& session,
                       slots::GameDataSource& game, account::CurrentUserInfo& user, net::EventQueue& queue);

  // Those that the server has named.
  const ReadOnlyProperty<std::vector<VoteSlotData>>& VoteSlots() const { return _voteSlots; }
  const ObservableList<VoteData>& Items() const override { return _votes.Items(); }
  const ReadOnlyProperty<bool>& IsRendering() const override { return _isInBonus; }

  // Set by the view.
  Handler<void(ShowBonusData)> ShowBonus;
  Handler<void(slots::BonusAwardsInfo)> ShowBonusResult;

  // Asks the server for the cell. The vote stays until that agrees.
  void Vote(const VoteData& vote, const VoteSlotData& slot);

  struct SyncData {
    std::vector<VoteSlotData> vote_slots;
    std::vector<VoteData> votes;
  };
  struct AddVotesData {
    std::string user_uuid;
    int64_t instance_id = 0;  // of the result
    std::vector<VoteData> votes;
  };
  struct UseVoteData {
    std::string user_uuid, vote_id;
    VoteSlotData vote_slot;
  };
  struct BonusData {
    std::string win_group;
    std::vector<BonusRoundData> rounds;
  };

 private:
  void OnUseVote(const UseVoteData& data);
  Task<> OnBonus(BonusData data);

  net::GameSyncService& _session;
  account::CurrentUserInfo& _user;
  slots::CollectedItems _votes;
  Property<std::vector<VoteSlotData>> _voteSlots;
  Property<bool> _isInBonus;
};
BOOST_DESCRIBE_STRUCT(VotingGameDataSource::SyncData, (), (vote_slots, votes))
BOOST_DESCRIBE_STRUCT(VotingGameDataSource::AddVotesData, (), (user_uuid, instance_id, votes))
BOOST_DESCRIBE_STRUCT(VotingGameDataSource::UseVoteData, (), (user_uuid, vote_id, vote_slot))
BOOST_DESCRIBE_STRUCT(VotingGameDataSource::BonusData, (), (win_group, rounds))

}  // namespace tidewheel::bunting_square
