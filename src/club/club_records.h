/*
 * Holds the records in which club data comes from the server, with small helpers that derive
 * settings, amounts and states from them. Where the C++ names differ from the JSON ones, a
 * JsonKeys table pairs them, and the describe macro below each such struct lists its members for
 * code that walks them. ClubInfo joins a ClubDescription with its ClubMembers, and ClubLogPage
 * carries ClubLogs. Settings leads back from a description to what ClubService sends.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/record.h"

// What the server tells of clubs. They call the player's boxes coffers.
namespace tidewheel::club {

// A higher one may act on a lower one.
enum class RoleInClub { Member, CoLeader, Leader };
// The numbers matter: ClubService sends Public as 0 and Private as 1, so the order must stay.
enum class ClubJoinType { Public, Private };

// The names of two of the clubs' pictures.
struct ClubCrest {
  std::string Background, Foreground;

  static constexpr JsonKey JsonKeys[] = {{"Background", "background"}, {"Foreground", "foreground"}};
};
BOOST_DESCRIBE_STRUCT(ClubCrest, (), (Background, Foreground))

// So much of one currency: "coffer", "chip", "coin" or "gem".
struct ClubAmount {
  std::string type;
  int64_t amount = 0;
};

// Of each currency that a club's bank keeps.
struct ClubAmounts {
  // Assets, WithdrawLimits and operator+= fill these by position. Another order would still
  // compile, but mix up the currencies.
  int64_t coffer = 0, chip = 0, coin = 0;

  // 0 of any other.
  int64_t Of(std::string_view type) const;
  // The first that isn't 0; else no coins.
  ClubAmount FirstFromCoffers() const;
  ClubAmount FirstFromCoins() const;
  ClubAmounts& operator+=(const ClubAmounts& other);
  // Compares all three fields; != follows from it.
  friend bool operator==(const ClubAmounts&, const ClubAmounts&) = default;
};
BOOST_DESCRIBE_STRUCT(ClubAmounts, (), (coffer, chip, coin))

// What its leader decides about a club.
struct ClubSettings {
  // ClubDescription::Settings fills this struct by position, so a new member must be added there
  // in the same place.
  std::string description;
  ClubCrest crest;
  int guardDays = 7;  // that a member may stay away
  ClubJoinType joinType = ClubJoinType::Public;
  int joinLevel = 1;
};

// The club as a whole, without its members. Some fields go by quite another name in JSON:
// Announcement is "description" there, and Crest is "icon".
struct ClubDescription {
  // ClubLogManager takes 0 for a club that isn't known yet.
  int64_t ClubId = 0;
  std::string Name, Announcement;
  // Empty where the club has none, which differs from a crest whose names are empty.
  std::optional<ClubCrest> Crest;
  ClubJoinType JoinType = ClubJoinType::Public;
  // Guard is in days: Settings passes it on as guardDays, which goes back to the server under the
  // same key, "guard_day".
  int32_t JoinLevel = 0, Guard = 0;
  std::string Division;  // also the name of its picture
  int32_t Level = 0, MaxLevel = 0;
  std::string UpgradeCurrencyType;
  int64_t UpgradeCost = 0, ClubScore = 0;
  int32_t MemberCount = 0, MaxMember = 0, NextLevelMaxMember = 0, CoLeaderCount = 0, MaxCoLeader = 0;
  int32_t JoinRequestCount = 0, UnreadLogsCount = 0, UncollectedWallReward = 0;
  int64_t DonateTime = 0;
  bool IsApplying = false;  // the player has asked to join it, maybe before it became public
  // The bank comes as three flat keys, so it is kept in three fields and not in a ClubAmounts,
  // whose members are called coffer, chip and coin.
  int64_t BankCoffers = 0, BankChips = 0, BankCoins = 0;

  // He has to wait until somebody lets him in.
  bool IsPending() const { return IsApplying && JoinType == ClubJoinType::Private; }
  // A copy, so changing it leaves the description as it is. UpdateAsync sends all five settings at
  // once, so whoever wants to change one of them needs the present values of the others, which are
  // these.
  ClubSettings Settings() const {
    // Without a crest, both picture names are empty. The values stand in the order of
    // ClubSettings' members.
    return {Announcement, Crest.value_or(ClubCrest()), Guard, JoinType, JoinLevel};
  }

  // The first of each pair must match a member's name, the second is the server's key. IsPending
  // and Settings are worked out from these fields and have no key.
  static constexpr JsonKey JsonKeys[] = {{"ClubId", "id"},
                                         {"Name", "name"},
                                         {"Announcement", "description"},
                                         {"Crest", "icon"},
                                         {"JoinType", "join_type"},
                                         {"JoinLevel", "join_level"},
                                         {"Guard", "guard_day"},
                                         {"Division", "division"},
                                         {"Level", "level"},
                                         {"MaxLevel", "max_level"},
                                         {"UpgradeCurrencyType", "upgrade_currency_type"},
                                         {"UpgradeCost", "upgrade_cost"},
                                         {"ClubScore", "club_score"},
                                         {"MemberCount", "member_count"},
                                         {"MaxMember", "max_member"},
                                         {"NextLevelMaxMember", "next_max_member"},
                                         {"CoLeaderCount", "coleader_count"},
                                         {"MaxCoLeader", "max_coleader"},
                                         {"JoinRequestCount", "applications_count"},
                                         {"UnreadLogsCount", "unread_logs_count"},
                                         {"UncollectedWallReward", "uncollected_wall_reward"},
                                         {"DonateTime", "donate_time"},
                                         {"IsApplying", "applying"},
                                         {"BankCoffers", "bank_coffer"},
                                         {"BankChips", "bank_chip"},
                                         {"BankCoins", "bank_coin"}};
};
// A field that isn't listed here can't be seen through Boost.Describe. A new one goes into the
// struct, the key table and this list.
BOOST_DESCRIBE_STRUCT(ClubDescription, (),
                      (ClubId, Name, Announcement, Crest, JoinType, JoinLevel, Guard, Division, Level,
                       MaxLevel, UpgradeCurrencyType, UpgradeCost, ClubScore, MemberCount, MaxMember,
                       NextLevelMaxMember, CoLeaderCount, MaxCoLeader, JoinRequestCount, UnreadLogsCount,
                       UncollectedWallReward, DonateTime, IsApplying, BankCoffers, BankChips, BankCoins))

// What the player may do to a member.
struct MemberPermissions {
  // All start as false, so a member for whom nothing has been worked out can't be acted on.
  bool CanBePromoted = false, CanBeDemoted = false, CanBeKicked = false, CanBeEditedBankProperty = false;

  // True as soon as one flag is set, because it compares with a fresh object. A flag added later
  // counts without a change here.
  bool CanBeEdited() const { return *this != MemberPermissions(); }
  friend bool operator==(const MemberPermissions&, const MemberPermissions&) = default;
};

// A player's place in one club, with what he owns, has contributed and may withdraw. Amounts come
// as one field for each currency; Assets and WithdrawLimits gather them into ClubAmounts, which
// can be summed and picked from.
struct ClubMember {
  int64_t Id = 0;      // of the membership: calls name him by this
  int64_t UserId = 0;  // and events by this
  int64_t ClubId = 0;
  std::string Nickname, Avatar, Nationality;
  // RanksHigher uses Contributions to decide between members of the same role.
  int64_t Coins = 0, Chips = 0, Coffers = 0, Contributions = 0;
  RoleInClub Role = RoleInClub::Member;
  int64_t WithdrawCoinLimit = 0, WithdrawChipLimit = 0, WithdrawCofferLimit = 0, CanWithdrawTime = 0;
  int32_t PrizeApportionment = 0;
  int64_t Activity = 0;
  MemberPermissions Permissions;  // never read; none outside the player's club

  // The order is that of ClubAmounts, coffer, chip, coin, and not that of the fields above, where
  // coins come first.
  ClubAmounts Assets() const { return {Coffers, Chips, Coins}; }
  ClubAmounts WithdrawLimits() const { return {WithdrawCofferLimit, WithdrawChipLimit, WithdrawCoinLimit}; }
  // One limit above 0 is enough: 0 coins, 0 chips and 1 coffer give true. It looks at the limits
  // alone, not at CanWithdrawTime.
  bool CanWithdraw() const {
    return WithdrawCoinLimit > 0 || WithdrawChipLimit > 0 || WithdrawCofferLimit > 0;
  }

  // Coffers are called "box" here, though their limit is "withdraw_coffer_limit".
  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"UserId", "user_id"},
                                         {"ClubId", "club_id"},
                                         {"Nickname", "nickname"},
                                         {"Avatar", "avatar"},
                                         {"Nationality", "nationality"},
                                         {"Coins", "coin"},
                                         {"Chips", "chip"},
                                         {"Coffers", "box"},
                                         {"Contributions", "contributions"},
                                         {"Role", "role"},
                                         {"WithdrawCoinLimit", "withdraw_coin_limit"},
                                         {"WithdrawChipLimit", "withdraw_chip_limit"},
                                         {"WithdrawCofferLimit", "withdraw_coffer_limit"},
                                         {"CanWithdrawTime", "can_withdraw_time"},
                                         {"PrizeApportionment", "prize_apportionment"},
                                         {"Activity", "activity"}};
};
BOOST_DESCRIBE_STRUCT(ClubMember, (),
                      (Id, UserId, ClubId, Nickname, Avatar, Nationality, Coins, Chips, Coffers,
                       Contributions, Role, WithdrawCoinLimit, WithdrawChipLimit, WithdrawCofferLimit,
                       CanWithdrawTime, PrizeApportionment, Activity))

// By role, then by what they have contributed.
bool RanksHigher(const ClubMember& one, const ClubMember& other);

// What PullClubInfoByClubIdAsync gives: a club and its members in one answer.
struct ClubInfo {
  ClubDescription Description;
  std::vector<ClubMember> Members;

  static constexpr JsonKey JsonKeys[] = {{"Description", "club_description"}, {"Members", "club_members"}};
};
BOOST_DESCRIBE_STRUCT(ClubInfo, (), (Description, Members))

struct ClubLogUserInfo {
  int64_t Id = 0;
  std::string Nickname, Avatar, Nationality;
  // Coffer comes under "box", as it does for a ClubMember.
  int64_t Coin = 0, Coffer = 0;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},         {"Nickname", "nickname"},
                                         {"Avatar", "avatar"}, {"Nationality", "nationality"},
                                         {"Coin", "coin"},     {"Coffer", "box"}};
};
BOOST_DESCRIBE_STRUCT(ClubLogUserInfo, (), (Id, Nickname, Avatar, Nationality, Coin, Coffer))

// Something that has happened in the player's club.
struct ClubLog {
  // ClubLogManager tells entries apart by Id and takes a larger one for newer. The feed sorts by
  // Timestamp first, and by Id only within the same second.
  int64_t Id = 0, Timestamp = 0;
  std::string Type, Message;
  std::optional<ClubLogUserInfo> UserInfo;  // whom it is about

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Timestamp", "time"},
                                         {"Type", "tag"},
                                         {"Message", "message"},
                                         {"UserInfo", "user_info"}};
};
BOOST_DESCRIBE_STRUCT(ClubLog, (), (Id, Timestamp, Type, Message, UserInfo))

struct ClubLogPage {
  // These members are spelled as the server spells them, so the struct needs no key table.
  std::vector<ClubLog> club_activity_logs;
  // ClubLogManager keeps the larger of this and the page it has reached, so a 0 doesn't set it
  // back.
  int32_t current_page = 0;  // none where it only tells what has just happened
};
BOOST_DESCRIBE_STRUCT(ClubLogPage, (), (club_activity_logs, current_page))

// In the player's language.
std::string TextOf(RoleInClub role);
std::string TextOf(ClubJoinType type);

}  // namespace tidewheel::club
