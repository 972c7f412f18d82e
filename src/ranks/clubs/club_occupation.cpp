/*
 * Turns the rankings of all games into one list of clubs with what each holds. RankClubs walks
 * through the levels, adds champions and first three places to the entries of their clubs, and
 * sorts these. Only then does it give ranks, as a tie is found by looking at the neighbour in the
 * sorted list. Grouping adds gaps to the held levels, which the counts and the prize total skip,
 * so both work before and after it.
 */
#include "ranks/clubs/club_occupation.h"

#include <algorithm>

namespace tidewheel::ranks {
namespace {

using Occupation = ClubRankGameOccupationInfo;
constexpr size_t contributorsShown = 3;

// The reference holds until the next call, which may grow the vector and move its entries.
Occupation& EntryOf(std::vector<Occupation>& clubs, const club::ClubInfoInClubRank& club) {
  const auto found =
      std::ranges::find(clubs, club.ClubId, [](const Occupation& each) { return each.Club.ClubId; });
  return found != clubs.end() ? *found : clubs.emplace_back(Occupation{.Club = club});
}

club::ClubRankOccupiedGameInfo HeldBy(int64_t clubId, const std::string& game, const ClubRankInfo& level) {
  std::vector<club::ClubRankContributor> best = level.ContributorsOf(clubId);
  // The list is already best first, so the cut keeps the best; a shorter one isn't filled up.
  best.resize(std::min(best.size(), contributorsShown));
  return {.GameName = game,
          .Level = level.Level,
          .CoinPrize = level.RewardCoins,
          .GemPrize = level.RewardGems,
          .CofferPrize = level.RewardCoffers,
          .ChipPrize = level.RewardChips,
          .TopContributors = std::move(best)};
}

// Levels that the order doesn't name come first.
void GroupByLevel(std::vector<HeldLevel>& held, const std::vector<std::string>& levelOrder) {
  std::ranges::stable_sort(held, {}, [&](const HeldLevel& each) {
    const auto found = std::ranges::find(levelOrder, each->Level);
    return found == levelOrder.end() ? -1 : found - levelOrder.begin();
  });
  // From the back, so that a new gap moves only what has been compared already: levels A, A, B
  // become A, A, gap, B.
  for (auto i = std::ssize(held) - 1; i > 0; --i) {
    if (held[i]->Level != held[i - 1]->Level) held.emplace(held.begin() + i);
  }
}

}  // namespace

club::ClubAmounts ClubRankGameOccupationInfo::TotalPrize() const {
  club::ClubAmounts total;
  for (const HeldLevel& each : ClassifiedGameInfos) {
    if (each) total += {each->CofferPrize, each->ChipPrize, each->CoinPrize};
  }
  return total;
}

int ClubRankGameOccupationInfo::GetOccupiedGameCountOfLevel(std::string_view level) const {
  return static_cast<int>(std::ranges::count_if(
      ClassifiedGameInfos, [&](const HeldLevel& each) { return each && each->Level == level; }));
}

std::vector<Occupation> RankClubs(const std::vector<AllClubRankInfoInGame>& games,
                                  const std::vector<std::string>& levelOrder) {
  std::vector<Occupation> clubs;
  for (const AllClubRankInfoInGame& game : games) {
    for (const ClubRankInfo& level : game.Ranks) {
      if (const auto* champion = level.Champion())
        EntryOf(clubs, *champion)
            .ClassifiedGameInfos.push_back(HeldBy(champion->ClubId, game.GameName, level));
      for (const club::ClubInfoInClubRank& each : level.ClubRanks) {
        if (each.Rank >= 1 && each.Rank <= 3) ++EntryOf(clubs, each).PlaceCounts[each.Rank - 1];
      }
    }
  }

  auto heldCounts = [&](const Occupation& club) {
    std::vector<int> counts;
    for (const std::string& level : levelOrder) counts.push_back(club.GetOccupiedGameCountOfLevel(level));
    return counts;
  };
  // Counts compare from the first level on, so holding 1 and 0 beats holding 0 and 5.
  std::ranges::stable_sort(clubs, std::greater(), [&](const Occupation& club) {
    return std::pair(heldCounts(club), club.PlaceCounts);
  });
  for (size_t i = 0; i < clubs.size(); ++i) {
    // Place counts decide the order but not the rank: held counts of 2, 2 and 1 give the ranks 0,
    // 0 and 2.
    const bool isTied = i > 0 && heldCounts(clubs[i]) == heldCounts(clubs[i - 1]);
    clubs[i].Rank = isTied ? clubs[i - 1].Rank : static_cast<int>(i);
    GroupByLevel(clubs[i].ClassifiedGameInfos, levelOrder);
  }
  return clubs;
}

}  // namespace tidewheel::ranks
