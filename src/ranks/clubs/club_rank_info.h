#pragma once

#include "club/club_rank_records.h"
#include "video/rank_info.h"

// How clubs and their players stand in the levels of a game.
namespace tidewheel::ranks {

// One level: its ranking, and what that wins.
struct ClubRankInfo {
  std::string Level;
  std::vector<club::ClubInfoInClubRank> ClubRanks;  // the first place first
  std::vector<video::RankInfo> UserRanks;
  int32_t TotalScore = 0, RequiredScore = 0;
  int64_t RewardCoins = 0, RewardGems = 0, RewardChips = 0, RewardCoffers = 0;

  // The club that holds the level: the first, if it has the required score.
  const club::ClubInfoInClubRank* Champion() const;
  // In the server's order.
  std::vector<video::RankInfo> PlayersOf(int64_t clubId) const;
  // The same by their scores, the best first.
  std::vector<club::ClubRankContributor> ContributorsOf(int64_t clubId) const;

  static constexpr JsonKey JsonKeys[] = {{"Level", "level"},
                                         {"ClubRanks", "clubs"},
                                         {"UserRanks", "users"},
                                         {"TotalScore", "total_score"},
                                         {"RequiredScore", "required_score"},
                                         {"RewardCoins", "total_club_coin_prize"},
                                         {"RewardGems", "total_club_gem_prize"},
                                         {"RewardChips", "total_club_chip_prize"},
                                         {"RewardCoffers", "total_club_coffer_prize"}};
};
BOOST_DESCRIBE_STRUCT(ClubRankInfo, (),
                      (Level, ClubRanks, UserRanks, TotalScore, RequiredScore, RewardCoins, RewardGems,
                       RewardChips, RewardCoffers))

struct AllClubRankInfoInGame {
  std::string GameName, RecommendLevel;
  std::vector<ClubRankInfo> Ranks;

  // None when it has no such level.
  const ClubRankInfo* Find(std::string_view level) const;
  // The last level in place of one that it hasn't; none without levels.
  const ClubRankInfo* FindOrLast(std::string_view level) const;
  const ClubRankInfo* Recommended() const { return FindOrLast(RecommendLevel); }

  static constexpr JsonKey JsonKeys[] = {
      {"GameName", "game"}, {"RecommendLevel", "best_fit"}, {"Ranks", "ranking"}};
};
BOOST_DESCRIBE_STRUCT(AllClubRankInfoInGame, (), (GameName, RecommendLevel, Ranks))

using GameRank = std::shared_ptr<const AllClubRankInfoInGame>;

// "High rollers' ranking"
std::string LevelTitle(const std::string& level);

}  // namespace tidewheel::ranks
