/*
 * Answers the calls that found, change, list and show clubs, and opens the clubs of the house when
 * the server starts. Founding checks and charges the player, makes him the leader and sets a
 * timer, which later has players of the house apply if he still has a club. What a player sends
 * goes through the same checks in TakeSettings whether he founds or changes. AddClubs ties these
 * functions to their calls, moments and timer.
 */
#include <algorithm>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/league.h"
#include "server/club/membership.h"
#include "server/club/missions.h"
#include "server/social/written.h"

// Founding clubs, changing them and finding them; and those of the house.
namespace tidewheel::server {
namespace {

constexpr int longestClubName = 40, longestClubText = 240, longestCrest = 200;
// Founded clubs get ids above those of the house: when the counter gives 7, the id is 107. The ids
// in the content have to stay below 100, or a founded club could land on one of them.
constexpr int64_t idsOfTheHouse = 100;
constexpr size_t mostClubsListed = 50;

int64_t NumberWithin(const Call& call, std::string_view field, int64_t least, int64_t most) {
  const int64_t number = call.Number(field);
  if (number < least || number > most) throw Refusal(422, std::string(field) + " is out of range");
  return number;
}

Json CrestIn(const Call& call) {
  try {
    // The icon comes as JSON in a text, of which "{}" is the shortest object, hence the 2. Just
    // the two named fields are taken over, so whatever else was sent isn't kept.
    const Json crest = Json::Parse(Written(call, "icon", 2, longestCrest));
    return Json::Object(
        {{"background", crest["background"].Text()}, {"foreground", crest["foreground"].Text()}});
  } catch (const JsonError&) {
    throw Refusal(422, "icon is no crest");
  }
}

void TakeSettings(const Json& club, const Call& call) {
  // The name isn't among the settings: Found gives it, and Change leaves it as it is.
  club.Set("description", Written(call, "description", 1, longestClubText));
  club.Set("icon", CrestIn(call));
  club.Set("guard_day", NumberWithin(call, "guard_day", 1, 365));
  club.Set("join_type", NumberWithin(call, "join_type", 0, 1));
  club.Set("join_level", NumberWithin(call, "join_level", 1, 1000));
}

Json Found(Casino& casino, const Call& call) {
  CheckInNoClub(casino);
  const Json rules = casino.data["clubs"];
  const std::string currency = rules["founding"]["currency_type"].Text();
  const int64_t cost = rules["founding"]["cost"].Integer();
  // Tested before the club is opened, so that a player who can't pay leaves no club behind.
  if (AmountOf(casino, currency) < cost) throw ClubRefusal(422, "cannot_pay");
  const Json club = OpenClub(casino, idsOfTheHouse + casino.NextId("clubs"),
                             Json::Object({{"name", Written(call, "name", 1, longestClubName)}}));
  TakeSettings(club, call);
  AwaitFirstDay(casino, club);
  EnterClub(casino, club, ClubRole::leader);
  Add(casino, currency, "club", -cost);
  // Runs AttractTheHouse, which is registered as "timer club/attract"; the two names must match.
  casino.After(FromJson<double>(rules["house_applies_after"]), "club/attract");
  const Json events = ClubStanding(casino);
  // Stands in this answer alone and isn't pushed, as it is a difference and must be counted once.
  events.Append(Event("change_balance", Json::Object({{currency, -cost}})));
  return Json::Object({{"events", events}});
}

Json Change(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino, ClubRole::leader);
  // A leader can change his own club and no other: PUT clubs/105 from the leader of 107 is
  // refused.
  if (club["id"].Text() != call.Part(1)) throw ClubRefusal(403, "not_allowed");
  TakeSettings(club, call);
  return TellClub(casino, club, {ClubChangedEvent(casino, club)});
}

// The best first.
Json ListClubs(Casino& casino, std::string_view type, const std::function<bool(const Json&)>& fits) {
  std::vector<Json> clubs = AllClubs(casino);
  // Stable, so clubs with the same score stay in the order in which AllClubs gives them.
  std::ranges::stable_sort(clubs, std::greater(),
                           [](const Json& club) { return club["club_score"].Integer(); });
  const Json records = Json::Array();
  for (const Json& each : clubs) {
    // Counts the clubs that fit, not those looked at: a search can reach the 60th club while fewer
    // than 50 have matched.
    if (records.Size() < mostClubsListed && fits(each)) records.Append(ClubRecord(casino, each));
  }
  return Events({Event(type, Json::Object({{"clubs", records}}))});
}

// By a part of the name, in capitals or not; or those that ask for that level at least, and fit otherwise.
Json SearchClubs(Casino& casino, const Call& call) {
  auto isAlike = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
  return ListClubs(casino, "sync_searching_clubs", [&](const Json& club) {
    // A name, even an empty one, decides alone, and the other fields aren't read then.
    if (!call.fields["name"].IsNone()) {
      const std::string name = club["name"].Text(), part = call.fields["name"].Text();
      return part.empty() || !std::ranges::search(name, part, isAlike).empty();
    }
    const auto members = static_cast<int64_t>(club["members"].Size());
    return members >= call.Number("min_member_count") && members <= call.Number("max_member_count") &&
           club["join_level"].Integer() >= call.Number("join_level") &&
           club["level"].Integer() >= call.Number("min_level") &&
           club["join_type"].Integer() == call.Number("join_type");
  });
}

Json GetClubOfPlayer(Casino& casino, const Call& call) {
  const Json club = ClubOf(FindPlayer(casino, call.Field("user_id")));
  // The record is made for the one who asks, so "applying" is about him and not about the club's
  // member. Without a club the answer is still an event, with none in it.
  return Events(
      {Event("render_club_description",
             Json::Object({{"club_description", club.IsNone() ? Json() : ClubRecord(casino, club)}}))});
}

// The first of their "people" leads them, and the second helps him.
void OpenClubsOfTheHouse(Casino& casino, const Occasion&) {
  for (Json record : casino.data["clubs"]["house"]) {
    // What players have made of an open club outlasts a restart: it isn't opened again.
    if (!FindClub(casino, record["id"].Text()).IsNone()) continue;
    std::vector<PlayerId> people = FromJson<std::vector<PlayerId>>(record["people"]);
    // Looked at anew for each club, so somebody listed for two joins the first that opens. Roles
    // go by the place among those who remain: if the first is missing, the second leads.
    std::erase_if(people,
                  [&](PlayerId id) { return !IsPlayer(casino, id) || !ClubOf(casino.As(id)).IsNone(); });
    if (people.empty()) continue;
    const Json club = OpenClub(casino, record["id"].Integer(), record);
    // OpenClub has copied the whole record, and this list isn't part of a club.
    club.RemoveMember("people");
    for (size_t i = 0; i < people.size(); ++i) {
      const Json member = EnterClub(casino.As(people[i]), club,
                                    i == 0   ? ClubRole::leader
                                    : i == 1 ? ClubRole::coLeader
                                             : ClubRole::member);
      // Falls with the place: for a score of 6000 the first three get 6000 / 200 = 30, 6000 / 300
      // = 20 and 6000 / 400 = 15.
      member.Set("contributions", club["club_score"].Integer() / static_cast<int64_t>(100 * (i + 2)));
    }
  }
}

void InviteNewcomer(Casino& casino, const Occasion&) {
  // The test is for the list, not for what is in it, so a player who has one gets no further
  // invitation from here.
  if (!casino.Kept("club")["invitations"].IsNone()) return;
  const Json club = FindClub(casino, casino.data["clubs"]["invites_newcomers"].Text());
  if (!club.IsNone()) InviteToClub(casino, club);
}

// So that a founder isn't alone for long.
Json AttractTheHouse(Casino& casino, const Call&) {
  // Looked up when the timer fires, as the founder may have left by then; nobody applies in that
  // case.
  const Json club = ClubOf(casino);
  for (Json id : casino.data["clubs"]["applicants"]) {
    if (club.IsNone() || !IsPlayer(casino, id.Integer())) continue;
    if (Casino& applicant = casino.As(id.Integer()); ClubOf(applicant).IsNone())
      AskToJoinClub(applicant, club);
  }
  return {};
}

}  // namespace

void AddClubs(Features& features) {
  features.On(Moment::start, OpenClubsOfTheHouse);
  features.On(Moment::signingIn, InviteNewcomer);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(Event("sync_create_club_cost", casino.data["clubs"]["founding"]));
  });
  features.Add("POST clubs", Found);
  features.Add("PUT clubs/*", Change);
  features.Add("GET clubs", [](Casino& casino, const Call&) {
    return ListClubs(casino, "sync_recommend_clubs", [](const Json&) { return true; });
  });
  features.Add("GET clubs/search", SearchClubs);
  features.Add("GET clubs/club_description", GetClubOfPlayer);
  features.Add("GET clubs/*", [](Casino& casino, const Call& call) {
    // Rivals come first, as they are in the rules and not among the kept clubs. A rival with the
    // id of a kept club would hide it here. An id that is neither is refused with 404.
    const Json rival = FindRival(casino, call.Part(1)),
               club = rival.IsNone() ? ExistingClub(casino, call.Part(1)) : rival;
    return Events({Event("sync_other_club", ClubWithMembers(casino, club))});
  });
  features.Add("timer club/attract", AttractTheHouse);
}

}  // namespace tidewheel::server
