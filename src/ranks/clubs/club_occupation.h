#pragma once

#include <array>

#include "ranks/clubs/club_rank_info.h"

namespace tidewheel::ranks {

// A level of a game that a club holds; none for the gap between two groups of them.
using HeldLevel = std::optional<club::ClubRankOccupiedGameInfo>;

// One club across all games.
struct ClubRankGameOccupationInfo {
  club::ClubInfoInClubRank Club;               // as the first level that names it has it
  int Rank = 0;                                // from 0; clubs that hold as much share one
  std::vector<HeldLevel> ClassifiedGameInfos;  // grouped by level
  std::array<int, 3> PlaceCounts{};            // how often it is first, second and third

  club::ClubAmounts TotalPrize() const;
  int GetOccupiedGameCountOfLevel(std::string_view level) const;
};

// The clubs that hold a level or one of its first three places. Ahead is who holds more of the first level of
// `levelOrder`, then of the next; then who is first, second, third more often.
std::vector<ClubRankGameOccupationInfo> RankClubs(const std::vector<AllClubRankInfoInGame>& games,
                                                  const std::vector<std::string>& levelOrder);

}  // namespace tidewheel::ranks
