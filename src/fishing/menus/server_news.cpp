/*
 * Turns the packets of a server into records and events for the menus. Values are stored before an
 * event is raised, because the listeners read them at once.
 */
#include "fishing/menus/server_news.h"

#include "fishing/menus/player_records.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

void ServerNews::Listen(net::Packager& packager) {
  auto takeId = [](const net::SC_AllocUserID& user) {
    if (!PlayerRecords::GameFirstRun.Val()) return;
    // An id he already has is kept.
    if (PlayerRecords::GameID.Val() == PlayerRecords::noGameID) PlayerRecords::GameID.SetVal(user.UserID);
    PlayerRecords::GameFirstRun.SetVal(false);
  };
  auto reward = [this] {
    bEveryDayReward = true;
    // Runs from 1 to 7 and around again: 0 becomes 1, 6 becomes 7, and 7 becomes 1.
    PlayerRecords::EveryRewardDays.SetVal(PlayerRecords::EveryRewardDays.Val() % 7 + 1);
  };
  auto renamed = [this](const net::SC_RequestChangeNameResp& answer) {
    if (!answer.Result) return;
    PlayerRecords::FirstChangeName.SetVal(false);
    EvtRenamed.Raise();
  };
  packager.Received<net::SC_AllocUserID>().Subscribe(*this, takeId).EndWith(*this);
  packager.Received<net::SC_RewardDaily>().Subscribe(*this, reward).EndWith(*this);
  packager.Received<net::SC_RequestChangeNameResp>().Subscribe(*this, renamed).EndWith(*this);
  packager.Received<net::SC_ResponRank>()
      .Subscribe(*this, [this](const net::SC_ResponRank& ranks) { TakeRanks(ranks); })
      .EndWith(*this);
}

void ServerNews::TakeRanks(const net::SC_ResponRank& ranks) {
  // Has to come before the rows are cut, since OwnRow goes by it.
  CurRank = ranks.Rank;
  RankRows = {{ranks.RankNameOffset2, ranks.RankOffset2},
              {ranks.RankNameOffset1, ranks.RankOffset1},
              {ranks.Name, MobileInterface::GetPlayerScore()},
              {ranks.RankNameOffsetN1, ranks.RankOffsetN1},
              {ranks.RankNameOffsetN2, ranks.RankOffsetN2}};
  // The leading places don't exist for the first ranks: rank 1 drops two rows, rank 2 drops one,
  // and others keep all five.
  RankRows.erase(RankRows.begin(), RankRows.begin() + static_cast<ptrdiff_t>(2 - OwnRow()));
  EvtR.Raise();
}

}  // namespace tidewheel::fishing
