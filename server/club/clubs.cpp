/*
 * Reads and opens the clubs in the casino's shared records, and turns them into what the game is
 * shown. A player's own record holds his club's id; the club is looked up by it, and what comes
 * back can be written to, so a Set on it changes the club itself. Records and events are built
 * afresh from the club, the profiles and the rules, so callers change the club first and build the
 * events afterwards.
 */
#include "server/club/clubs.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/base/events.h"
#include "server/club/missions.h"

namespace tidewheel::server {
namespace {

// In per cent. Those who came first have what can't be divided.
int64_t ShareOf(const Json& members, const Json& member) {
  const int64_t count = std::max<int64_t>(members.Size(), 1);
  int64_t place = 0;
  while (place < count && members[static_cast<size_t>(place)]["user_id"] != member["user_id"]) ++place;
  // With 7 members, 100 / 7 is 14 and 2 are left over: places 0 and 1 get 15, the other five 14,
  // and the sum is 100. Someone who isn't in the list ends at place = count and gets the plain
  // quotient.
  return 100 / count + (place < 100 % count);
}

Json MemberRecord(Casino& casino, const Json& club, const Json& member) {
  const Json record = Pick(PublicProfile(casino.As(member["user_id"].Integer())),
                           {"nickname", "avatar", "nationality", "coin", "chip", "box"});
  // Called for what it does to the member, as the result is dropped; so it has to come before the
  // loop that copies the member's fields.
  KeptTime(member, "can_withdraw_time", casino.Now() + casino.data["clubs"]["withdraw_wait"].Integer());
  for (auto [name, value] : member.Members()) {
    if (name != "limit") record.Set(name, value);
  }
  // After the loop, so that it replaces the activity copied from the member.
  if (IsOfTheHouse(casino, member["user_id"].Integer())) record.Set("activity", casino.Now() + secondsOfDay);
  for (const std::string currency : {"coin", "chip", "coffer"}) {
    record.Set("withdraw_" + currency + "_limit", FromJson<int64_t>(member["limit"][currency]));
  }
  record.Set("prize_apportionment", ShareOf(club["members"], member));
  record.Set("club_id", club["id"]);
  return record;
}

}  // namespace

Json FindClub(Casino& casino, const std::string& id) {
  const Json club = casino.Shared("clubs/" + id);
  // An id without a club gives an object without fields. Callers test with IsNone, so that is
  // turned into none here.
  return club.Size() > 0 ? club : Json();
}

Json ClubOf(Casino& casino) { return FindClub(casino, casino.Kept("club")["id"].Text()); }

std::vector<Json> AllClubs(Casino& casino) {
  std::vector<Json> clubs;
  for (const std::string& id : casino.SharedNames("clubs/")) clubs.push_back(FindClub(casino, id));
  return clubs;
}

Json ExistingClub(Casino& casino, const std::string& id) {
  const Json club = FindClub(casino, id);
  if (club.IsNone()) throw ClubRefusal(404, "no_such_club");
  return club;
}

Json OwnClub(Casino& casino, ClubRole atLeast) {
  const Json club = ClubOf(casino);
  if (club.IsNone() || RoleIn(MemberOf(club, casino.player)) < atLeast) throw ClubRefusal(403, "not_allowed");
  return club;
}

Refusal ClubRefusal(int status, const std::string& term) {
  return {status, term, ErrorEvent("Club/" + term)};
}

Json MemberOf(const Json& club, PlayerId player) {
  return FindBy(club["members"], "user_id", std::to_string(player));
}

// The role is kept as the enum's number: 0 member, 1 coLeader, 2 leader. Another order in ClubRole
// would give the members of kept clubs other roles.
ClubRole RoleIn(const Json& member) { return static_cast<ClubRole>(member["role"].Integer()); }

std::vector<PlayerId> ClubMembers(const Json& club, ClubRole atLeast) {
  std::vector<PlayerId> players;
  for (Json each : club["members"]) {
    if (RoleIn(each) >= atLeast) players.push_back(each["user_id"].Integer());
  }
  return players;
}

Json ClubLevel(Casino& casino, const Json& club, int above) {
  // Levels count from 1, the list from 0: at level 3 the club's own entry is [2], and with above =
  // 1 it is [3].
  return casino.data["clubs"]["levels"][static_cast<size_t>(club["level"].Integer() - 1 + above)];
}

Json ClubRecord(Casino& casino, const Json& club) {
  const Json record = Pick(club, {"id", "name", "description", "icon", "join_type", "join_level", "guard_day",
                                  "division", "level", "club_score"});
  const Json level = ClubLevel(casino, club), next = ClubLevel(casino, club, 1);
  record.Set("max_level", casino.data["clubs"]["levels"].Size());
  record.Set("upgrade_currency_type", next["cost"]["currency_type"].Text());
  record.Set("upgrade_cost", FromJson<int64_t>(next["cost"]["cost"]));
  // The rivals of the league only tell how many they are.
  record.Set("member_count",
             club["member_count"].IsNone() ? Json(club["members"].Size()) : club["member_count"]);
  record.Set("max_member", level["members"]);
  record.Set("next_max_member", (next.IsNone() ? level : next)["members"]);
  // The first count has the leaders in it too: 3 less 1 leader leaves 2.
  record.Set("coleader_count",
             ClubMembers(club, ClubRole::coLeader).size() - ClubMembers(club, ClubRole::leader).size());
  record.Set("max_coleader", level["coleaders"]);
  record.Set("applications_count", club["requests"].Size());
  // Asks about the casino's own player, so the same club can give two players different records.
  record.Set("applying", !FindBy(club["requests"], "user_id", std::to_string(casino.player)).IsNone());
  for (auto [currency, amount] : club["bank"].Members()) record.Set("bank_" + std::string(currency), amount);
  return record;
}

Json ClubWithMembers(Casino& casino, const Json& club) {
  const Json members = Json::Array();
  for (Json each : club["members"]) members.Append(MemberRecord(casino, club, each));
  return Json::Object({{"club_description", ClubRecord(casino, club)}, {"club_members", members}});
}

Json ClubChangedEvent(Casino& casino, const Json& club) {
  return Event("update_club_description", Json::Object({{"club_description", ClubRecord(casino, club)}}));
}

Json ClubMemberEvent(Casino& casino, const Json& club, const Json& member, std::string_view type) {
  return Event(type, Json::Object({{"club_member", MemberRecord(casino, club, member)}}));
}

Json ClubBankEvent(Casino& casino, const Json& club) {
  const Json event = Event("sync_club_bank", club["bank"]), rules = casino.data["clubs"];
  for (const std::string currency : {"coin", "chip", "coffer"}) {
    // MemberRecord uses the same names for a member's own limits; here they carry the
    // largest_limit of the rules.
    event.Set("withdraw_" + currency + "_limit", rules["largest_limit"][currency]);
    event.Set("deposit_" + currency + "_unit", rules["deposit_unit"][currency]);
  }
  return event;
}

Json TellClub(Casino& casino, const Json& club, std::initializer_list<Json> events) {
  // Good for events that tell how things stand. One that tells a difference, such as
  // change_balance, would count double if it came twice, so callers put it in their own answer.
  casino.Push(ClubMembers(club), Json::Array(events));
  return Events(events);
}

void TellShares(Casino& casino, const Json& club) {
  const Json events = Json::Array();
  for (Json each : club["members"]) events.Append(ClubMemberEvent(casino, club, each));
  casino.Push(ClubMembers(club), events);
  TellMissions(casino, club);
}

std::string InPurse(std::string_view currency) {
  return currency == "coffer" ? "box" : std::string(currency);
}

Json OpenClub(Casino& casino, int64_t id, const Json& record) {
  const Json club = casino.Shared("clubs/" + std::to_string(id));
  // The order matters: defaults first, then the record over them, so that a level of 4 there beats
  // the 1 here, and last the two empty lists, whatever the record says. An id already in use would
  // lose its members, so callers pass a free one.
  SetAll(club, Json::Object({{"id", id},
                             {"level", 1},
                             {"club_score", 0},
                             {"division", casino.data["clubs"]["first_division"]},
                             {"bank", Json::Object({{"coffer", 0}, {"chip", 0}, {"coin", 0}})}}));
  // A copy, since the record may belong to casino.data, which later changes to the club must not
  // reach.
  SetAll(club, record.Copy());
  club.Set("members", Json::Array());
  club.Set("requests", Json::Array());
  return club;
}

}  // namespace tidewheel::server
