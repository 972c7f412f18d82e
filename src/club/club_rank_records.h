#pragma once

#include "club/club_records.h"

// What clubs read of the rankings.
namespace tidewheel::club {

// A club in the ranking of one level of a game.
struct ClubInfoInClubRank {
  int32_t Rank = 0, Score = 0;
  std::string ClubName;
  int64_t ClubId = 0;
  std::optional<club::ClubCrest> ClubCrest;
  int32_t MemberCount = 0, MaxMember = 0;
  int64_t TotalCoin = 0, TotalChip = 0, TotalCoffer = 0;  // that its members have

  static constexpr JsonKey JsonKeys[] = {{"Rank", "ranking"},         {"Score", "score"},
                                         {"ClubName", "name"},        {"ClubId", "id"},
                                         {"ClubCrest", "icon"},       {"MemberCount", "member_count"},
                                         {"MaxMember", "max_member"}, {"TotalCoin", "coin"},
                                         {"TotalChip", "chip"},       {"TotalCoffer", "coffer"}};
};
BOOST_DESCRIBE_STRUCT(ClubInfoInClubRank, (),
                      (Rank, Score, ClubName, ClubId, ClubCrest, MemberCount, MaxMember, TotalCoin, TotalChip,
                       TotalCoffer))

// A player who has scored for his club.
struct ClubRankContributor {
  int64_t UserId = 0;
  int32_t Score = 0, Rank = 0;
  std::string Nickname, Avatar, Nationality;

  static constexpr JsonKey JsonKeys[] = {{"UserId", "user_id"}, {"Score", "score"},
                                         {"Rank", "order"},     {"Nickname", "nickname"},
                                         {"Avatar", "avatar"},  {"Nationality", "nationality"}};
};
BOOST_DESCRIBE_STRUCT(ClubRankContributor, (), (UserId, Score, Rank, Nickname, Avatar, Nationality))

// A level of a game in which a club holds a place.
struct ClubRankOccupiedGameInfo {
  std::string GameName, Level;
  int32_t Rank = 0;
  int64_t CoinPrize = 0, GemPrize = 0, CofferPrize = 0, ChipPrize = 0;
  std::vector<ClubRankContributor> TopContributors;

  static constexpr JsonKey JsonKeys[] = {{"GameName", "game_name"},
                                         {"Level", "level"},
                                         {"Rank", "order"},
                                         {"CoinPrize", "total_club_coin_prize"},
                                         {"GemPrize", "total_club_gem_prize"},
                                         {"CofferPrize", "total_club_coffer_prize"},
                                         {"ChipPrize", "total_club_chip_prize"},
                                         {"TopContributors", "top_contributors"}};
};
BOOST_DESCRIBE_STRUCT(ClubRankOccupiedGameInfo, (),
                      (GameName, Level, Rank, CoinPrize, GemPrize, CofferPrize, ChipPrize, TopContributors))

using ClubTerritories = std::vector<ClubRankOccupiedGameInfo>;

// Shows a ranked club with its best players.
class IRankedClubView {
 public:
  virtual ~IRankedClubView() = default;
  virtual void SetClub(const ClubInfoInClubRank& info, const std::vector<ClubRankContributor>& users) = 0;
};

}  // namespace tidewheel::club
