/*
 * Answers questions about a level or a game from its records, without changing them. The champion
 * and the levels found are pointers into these records, which hold only while the lists stay as
 * they are; players and contributors are copies.
 */
#include "ranks/clubs/club_rank_info.h"

#include <algorithm>

#include "core/text/localize_manager.h"

namespace tidewheel::ranks {

const club::ClubInfoInClubRank* ClubRankInfo::Champion() const {
  // Only the front can hold the level; a score equal to the required one is enough.
  return !ClubRanks.empty() && ClubRanks.front().Score >= RequiredScore ? &ClubRanks.front() : nullptr;
}

std::vector<video::RankInfo> ClubRankInfo::PlayersOf(int64_t clubId) const {
  std::vector<video::RankInfo> players;
  std::ranges::copy_if(UserRanks, std::back_inserter(players),
                       [&](const video::RankInfo& each) { return each.club_id == clubId; });
  return players;
}

std::vector<club::ClubRankContributor> ClubRankInfo::ContributorsOf(int64_t clubId) const {
  std::vector<club::ClubRankContributor> best;
  for (const video::RankInfo& each : PlayersOf(clubId))
    best.push_back({each.user_id, each.score, each.order, each.nickname, each.avatar, each.nationality});
  // Stable, so equal scores keep the server's order.
  std::ranges::stable_sort(best, std::greater(), &club::ClubRankContributor::Score);
  return best;
}

const ClubRankInfo* AllClubRankInfoInGame::Find(std::string_view level) const {
  const auto found = std::ranges::find(Ranks, level, &ClubRankInfo::Level);
  return found == Ranks.end() ? nullptr : &*found;
}

const ClubRankInfo* AllClubRankInfoInGame::FindOrLast(std::string_view level) const {
  const ClubRankInfo* found = Find(level);
  // Without levels `found` is null and is returned, so back() isn't reached on an empty list.
  return found || Ranks.empty() ? found : &Ranks.back();
}

std::string LevelTitle(const std::string& level) { return core::Localized(level + "_rank"); }

}  // namespace tidewheel::ranks
