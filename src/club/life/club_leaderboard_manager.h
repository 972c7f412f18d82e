#pragma once

#include "club/club_records.h"
#include "engine/stream/property.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::club {

struct LeaderboardClubDescription {
  ClubDescription Club;
  int32_t Rank = 0;
  std::optional<int64_t> RankChange;  // places that it has moved up; none for one that is new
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

// The leagues, as the server has last told of them.
class ClubLeaderboardManager : public Scoped {
 public:
  explicit ClubLeaderboardManager(net::EventHandleMethodMap& events);

  // The seconds that the season has left, at each tick of the clock.
  Stream<int64_t> SeasonDeadline() const;
  const ReadOnlyProperty<ClubLeaderboard>& CurrentLeaderboard() const { return _current; }
  const ReadOnlyProperty<ClubLeaderboard>& MasterLeaderboard() const { return _master; }
  bool HasMasterLeague() const { return _hasMaster; }

 private:
  Property<ClubLeaderboard> _current, _master;
  int64_t _settledAt = 0;
  bool _hasMaster = false;
};

}  // namespace tidewheel::club
