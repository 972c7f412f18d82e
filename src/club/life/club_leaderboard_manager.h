#pragma once

#include "club/my_club_manager.h"
#include "core/data/asked.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"

namespace tidewheel::club {

struct LeaderboardClubDescription {
  ClubDescription Club;
  int32_t Rank = 0;
  std::optional<int64_t> RankChange;  // places that it has moved up; none for one that is new

  int64_t ClubId() const { return Club.ClubId; }
};

// The table of a division. Names of divisions are a term, and maybe a word behind it.
struct ClubLeaderboard {
  std::string Division;  // the name of its badge
  std::string DivisionName, UpgradeDivisionName, DowngradeDivisionName;
  std::vector<std::pair<std::string, int64_t>> Rewards;  // for each band of ranks
  std::vector<LeaderboardClubDescription> Clubs;         // by rank
};

// In the player's language, with this between its two words.
std::string DivisionText(std::string_view name, std::string_view between);

// The leagues, as the server has last told of them. That of the player's club is empty once he is in another,
// and with a new season both are asked for anew.
class ClubLeaderboardManager : public Scoped {
 public:
  ClubLeaderboardManager(ClubService& service, MyClubManager& club, net::EventHandleMethodMap& events);

  // The seconds that the season has left, at each tick of the clock.
  Stream<int64_t> SeasonDeadline() const;
  core::Asked<ClubLeaderboard>& CurrentLeaderboard() { return _current; }
  core::Asked<ClubLeaderboard>& MasterLeaderboard() { return _master; }
  bool HasMasterLeague() const { return _hasMaster; }

 private:
  Task<std::optional<ClubLeaderboard>> AskAsync(core::Asked<ClubLeaderboard>& league);

  ClubService& _service;
  core::Asked<ClubLeaderboard> _current{[this] { return AskAsync(_current); }, 0};
  core::Asked<ClubLeaderboard> _master{[this] { return AskAsync(_master); }, 0};
  net::Newest _told;  // of the season
  int64_t _settledAt = 0;
  bool _hasMaster = false;
};

}  // namespace tidewheel::club
