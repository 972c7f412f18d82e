/*
 * Moves players in and out of clubs, with the requests, invitations and roles that go with it. A
 * membership is kept in two places that have to change together: the club's "members" and the "id"
 * in the player's own record; here EnterClub and LeaveClub change both. A Casino stands for one
 * player, so a step for somebody else goes through casino.As(). Handlers find the club, check the
 * caller, change the records in place and answer with events, while the others hear by Push or
 * TellClub.
 */
#include "server/club/membership.h"

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/bank.h"
#include "server/club/life.h"
#include "server/line/unheard.h"

namespace tidewheel::server {
namespace {

// {"id", "club"} each.
Json InvitationsOf(Casino& casino) { return ListIn(casino.Kept("club"), "invitations"); }

Json InvitationRecord(Casino& casino, const Json& id, const Json& club) {
  return Json::Object({{"id", id}, {"club_description", ClubRecord(casino, club)}});
}

Json InvitationsEvent(Casino& casino) {
  const Json records = Json::Array();
  for (Json each : InvitationsOf(casino)) {
    const Json club = FindClub(casino, each["club"].Text());
    if (!club.IsNone()) records.Append(InvitationRecord(casino, each["id"], club));
  }
  return Event("sync_club_invitations", Json::Object({{"club_invitations", records}}));
}

// The stored request has only ids and a time. Nickname and avatar are read from the applicant
// whenever it is sent, so a new name shows without changing the request.
Json RequestRecord(Casino& casino, const Json& request) {
  const Json record =
      Pick(BriefInfo(casino.As(request["user_id"].Integer())), {"avatar", "nickname", "nationality"});
  SetAll(record, request);
  record.Set("status", "pending");
  return record;
}

Json RequestEnded(int64_t id) {
  return Event("remove_club_request", Json::Object({{"club_request", Json::Object({{"id", id}})}}));
}

// EnterClub calls this for every club, also where the player has asked for nothing; then
// RemoveElement finds nothing and nobody is told.
void EndRequest(Casino& casino, const Json& club, const Json& request) {
  if (!club["requests"].RemoveElement(request)) return;
  casino.Push(ClubMembers(club, ClubRole::coLeader), RequestEnded(request["id"].Integer()));
}

Json RequestOf(const Json& club, PlayerId player) {
  return FindBy(club["requests"], "user_id", std::to_string(player));
}

void ShowRequest(Casino& casino, const Json& club, const Json& request) {
  casino.Push(ClubMembers(club, ClubRole::coLeader),
              Event("new_club_request", Json::Object({{"club_request", RequestRecord(casino, request)}})));
}

void CheckLevel(Casino& casino, const Json& club) {
  if (PublicProfile(casino)["level"].Integer() < club["join_level"].Integer())
    throw ClubRefusal(403, "level_too_low");
}

// Who is invited needs neither the level nor a request. The same call again is confirmed again.
Json Join(Casino& casino, const Call& call) {
  const Json club = ExistingClub(casino, call.Part(1));
  if (MemberOf(club, casino.player).IsNone()) {
    CheckInNoClub(casino);
    // Has to be looked up before EnterClub, which empties the list of invitations. Without one,
    // only a join_type of 0 lets him in directly.
    if (FindBy(InvitationsOf(casino), "club", club["id"].Text()).IsNone()) {
      if (club["join_type"].Integer() != 0) throw ClubRefusal(403, "not_allowed");
      CheckLevel(casino, club);
    }
    EnterClub(casino, club);
  }
  return Json::Object({{"events", ClubStanding(casino)}});
}

Json Apply(Casino& casino, const Call& call) {
  const Json club = ExistingClub(casino, call.Part(1));
  CheckInNoClub(casino);
  CheckLevel(casino, club);
  AskToJoinClub(casino, club);
  return Events({Event("send_club_application_ok")});
}

// One that no longer waits is answered already.
Json AnswerRequest(Casino& casino, const Call& call, bool approves) {
  const Json club = OwnClub(casino, ClubRole::coLeader),
             request = FindBy(club["requests"], "id", call.Part(1));
  if (!request.IsNone()) {
    // EnterClub and ClubStanding act for the player of the casino they get. With the caller's, the
    // one who approves would be entered instead of the applicant.
    Casino& applicant = casino.As(request["user_id"].Integer());
    EndRequest(casino, club, request);
    if (approves) {
      EnterClub(applicant, club);
      casino.Push(applicant.player, ClubStanding(applicant));
    }
  }
  return Events({ClubRequestsEvent(casino, club)});
}

// Also sends the member the requests he may now see: all of them for a co-leader or leader, an
// empty list for a plain member. The club isn't told here; the caller has to pass the returned
// event to TellClub.
Json SetRole(Casino& casino, const Json& club, const Json& member, ClubRole role) {
  member.Set("role", static_cast<int>(role));
  Casino& his = casino.As(member["user_id"].Integer());
  casino.Push(his.player, ClubRequestsEvent(his, club));
  return ClubMemberEvent(casino, club, member);
}

// A club is never without a leader: the first of the highest role follows him.
void FindLeader(Casino& casino, const Json& club) {
  // Needs at least one member, as front() of an empty list is undefined; LeaveClub ends an empty
  // club instead of calling this. With two co-leaders, the first of them in the list takes over;
  // with none, the first member does.
  if (!ClubMembers(club, ClubRole::leader).empty()) return;
  std::vector<PlayerId> next = ClubMembers(club, ClubRole::coLeader);
  if (next.empty()) next = ClubMembers(club);
  TellClub(casino, club, {SetRole(casino, club, MemberOf(club, next.front()), ClubRole::leader)});
}

// Gives the events for the player. The last one takes the bank with him, and the club ends.
Json LeaveClub(Casino& casino, const Json& club) {
  // Held before it leaves the list, as its can_withdraw_time and the event about who went still
  // need it. The player's "id" has to be gone before ClubStanding, which is to say that he has no
  // club.
  const Json member = MemberOf(club, casino.player);
  club["members"].RemoveElement(member);
  casino.Kept("club").RemoveMember("id");
  casino.Kept("club").Set("can_withdraw_time", member["can_withdraw_time"]);  // joining anew doesn't end it
  LeaveClubLife(casino, club);
  const Json events = ClubStanding(casino);
  // The bank is paid out before ForgetShared drops the club. With members left, FindLeader comes
  // first, so that the events after it are built with a leader in place.
  if (club["members"].Size() == 0) {
    events.Append(PayOut(casino, club, club["bank"].Copy()));
    casino.ForgetShared("clubs/" + club["id"].Text());
  } else {
    FindLeader(casino, club);
    TellClub(casino, club,
             {ClubMemberEvent(casino, club, member, "remove_club_member"), ClubChangedEvent(casino, club)});
    TellShares(casino, club);
  }
  return events;
}

Json Leave(Casino& casino, const Call& call) {
  const Json club = ClubOf(casino);
  if (club.IsNone()) return Json::Object({{"events", ClubStanding(casino)}});
  if (MemberOf(club, casino.player)["id"].Text() != call.Part(1)) throw ClubRefusal(403, "not_allowed");
  return Json::Object({{"events", LeaveClub(casino, club)}});
}

// The member that the call names, who has to stand below the caller.
Json Subordinate(Casino& casino, const Json& club, const Call& call) {
  const Json member = FindBy(club["members"], "id", call.Part(1));
  if (member.IsNone()) throw ClubRefusal(404, "no_such_member");
  // Equal roles are refused too: a co-leader can't act on another one, and nobody on himself. So a
  // leader can't demote himself and leave the club without one.
  if (RoleIn(member) >= RoleIn(MemberOf(club, casino.player))) throw ClubRefusal(403, "not_allowed");
  return member;
}

// He is told, wherever he is.
void Remove(Casino& casino, const Json& club, const Json& member) {
  // LeaveClub works on the player of its casino, so it gets his, not the caller's. Its events are
  // pushed, as he made no call that they could answer.
  Casino& removed = casino.As(member["user_id"].Integer());
  const Json message = InHisLanguage(removed, casino.data["clubs"]["removed"]);
  Tell(removed, Event("render_leave_club", Json::Object({{"message", message}})));
  casino.Push(removed.player, LeaveClub(removed, club));
}

Json Kick(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino, ClubRole::coLeader);
  // If the member has already gone, a repeated kick gets an empty answer, where Subordinate would
  // refuse with 404.
  if (FindBy(club["members"], "id", call.Part(1)).IsNone()) return Events({});
  const Json member = Subordinate(casino, club, call);
  Remove(casino, club, member);
  return Events(
      {ClubMemberEvent(casino, club, member, "remove_club_member"), ClubChangedEvent(casino, club)});
}

// A co-leader changes places with the leader.
Json Promote(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino, ClubRole::leader), member = Subordinate(casino, club, call);
  // One goes up and one comes down, so the number of co-leaders stays the same and max_coleader
  // needs no check.
  if (RoleIn(member) == ClubRole::coLeader) {
    return TellClub(casino, club,
                    {SetRole(casino, club, member, ClubRole::leader),
                     SetRole(casino, club, MemberOf(club, casino.player), ClubRole::coLeader)});
  }
  const Json record = ClubRecord(casino, club);
  // Counted before the promotion: with a max_coleader of 3, it passes at 2 and is refused at 3.
  if (record["coleader_count"].Integer() >= record["max_coleader"].Integer())
    throw ClubRefusal(422, "too_many_coleaders");
  // A braced list is evaluated from left to right, so ClubChangedEvent is built after the role has
  // changed.
  return TellClub(casino, club,
                  {SetRole(casino, club, member, ClubRole::coLeader), ClubChangedEvent(casino, club)});
}

Json Demote(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino, ClubRole::leader), member = Subordinate(casino, club, call);
  return TellClub(casino, club,
                  {SetRole(casino, club, member, ClubRole::member), ClubChangedEvent(casino, club)});
}

// While he is here it lies ahead: so the others' games, which count from it, show him as active until they
// hear that he has gone.
void SetActivity(Casino& casino, int64_t time) {
  const Json club = ClubOf(casino);
  if (club.IsNone()) return;
  const Json member = MemberOf(club, casino.player);
  member.Set("activity", time);
  std::vector<PlayerId> others = ClubMembers(club);
  std::erase(others, casino.player);
  casino.Push(others, ClubMemberEvent(casino, club, member));
}

void NoteArrival(Casino& casino, const Occasion&) { SetActivity(casino, casino.Now() + secondsOfDay); }

// In his club, or in those that he has asked.
void TellNewName(Casino& casino, const Occasion&) {
  for (const Json& club : AllClubs(casino)) {
    if (const Json member = MemberOf(club, casino.player); !member.IsNone())
      TellClub(casino, club, {ClubMemberEvent(casino, club, member)});
    if (const Json request = RequestOf(club, casino.player); !request.IsNone())
      ShowRequest(casino, club, request);
  }
}

// The arrival is noted first, so that the members listed by ClubStanding already show him as
// active.
void TellStanding(Casino& casino, const Occasion& occasion) {
  NoteArrival(casino, occasion);
  AppendAll(occasion.events, ClubStanding(casino));
}

}  // namespace

Json ClubStanding(Casino& casino) {
  const Json club = ClubOf(casino);
  const Json events =
      Json::Array({Event("set_club", Json::Object({{"in_club", !club.IsNone()}})), InvitationsEvent(casino)});
  if (club.IsNone()) return events;
  events.Append(Event("sync_self_club", Json::Object({{"club", ClubWithMembers(casino, club)}})));
  events.Append(ClubBankEvent(casino, club));
  events.Append(ClubRequestsEvent(casino, club));
  AppendClubLife(casino, club, events);
  return events;
}

// EnterClub and AskToJoinClub check again for themselves, for callers that don't come through
// here, such as AnswerRequest.
void CheckInNoClub(Casino& casino) {
  if (ClubOf(casino).IsNone()) return;
  const Json events = ClubStanding(casino);
  events.Append(ErrorEvent("Club/already_in_club"));
  throw Refusal(422, "already_in_club", events);
}

Json ClubRequestsEvent(Casino& casino, const Json& club) {
  const Json records = Json::Array();
  if (RoleIn(MemberOf(club, casino.player)) >= ClubRole::coLeader) {
    for (Json each : club["requests"]) records.Append(RequestRecord(casino, each));
  }
  return Event("sync_club_requests", Json::Object({{"club_requests", records}}));
}

// What can refuse comes before the first change, so a refusal here leaves requests, invitations
// and members as they were. The room depends on the club's level: with 20 places, the 20th member
// gets in and a 21st is refused.
Json EnterClub(Casino& casino, const Json& club, ClubRole role) {
  if (!ClubOf(casino).IsNone()) throw ClubRefusal(422, "already_in_club");
  if (club["members"].Size() >= ClubLevel(casino, club)["members"].Unsigned())
    throw ClubRefusal(422, "club_full");
  for (const Json& each : AllClubs(casino)) EndRequest(casino, each, RequestOf(each, casino.player));
  casino.Kept("club").Set("id", club["id"]);
  casino.Kept("club").Set("invitations", Json::Array());
  // Listed before he is added, so the push below reaches only the others. Join and AnswerRequest
  // send him ClubStanding instead.
  const std::vector<PlayerId> others = ClubMembers(club);
  // If he isn't listening, as when a request is approved while he is away, his absence counts from
  // now. What LeaveClub kept comes back: a can_withdraw_time of 5000 there is 5000 here. The limit
  // is copied, so that changing his leaves the club's first_limit alone.
  const Json member =
      Json::Object({{"id", casino.NextId("club_memberships")},
                    {"user_id", casino.player},
                    {"role", static_cast<int>(role)},
                    {"contributions", 0},
                    {"activity", casino.Now() + (casino.Listens() ? secondsOfDay : 0)},
                    {"can_withdraw_time", FromJson<int64_t>(casino.Kept("club")["can_withdraw_time"])},
                    {"limit", club["first_limit"].Copy()}});
  club["members"].Append(member);
  casino.Push(others, Json::Array({ClubMemberEvent(casino, club, member, "add_club_member"),
                                   ClubChangedEvent(casino, club)}));
  TellShares(casino, club);
  LogInClub(casino, club, "join");
  return member;
}

void InviteToClub(Casino& casino, const Json& club) {
  const Json id = casino.NextId("club_invitations");
  InvitationsOf(casino).Append(Json::Object({{"id", id}, {"club", club["id"]}}));
  casino.Push(casino.player, Event("new_club_invitation",
                                   Json::Object({{"club_invitation", InvitationRecord(casino, id, club)}})));
}

void AskToJoinClub(Casino& casino, const Json& club) {
  if (!ClubOf(casino).IsNone()) throw ClubRefusal(422, "already_in_club");
  if (!RequestOf(club, casino.player).IsNone()) return;
  const Json request = Json::Object(
      {{"id", casino.NextId("club_requests")}, {"user_id", casino.player}, {"created_at", casino.Now()}});
  club["requests"].Append(request);
  ShowRequest(casino, club, request);
  // front() relies on the club having a leader. If he is one of the house, a timer in his name
  // approves the request after house_thinks; should it have ended by then, AnswerRequest finds
  // nothing to do.
  const PlayerId leader = ClubMembers(club, ClubRole::leader).front();
  if (IsOfTheHouse(casino, leader)) {
    casino.As(leader).After(FromJson<double>(casino.data["clubs"]["house_thinks"]), "club/approve", request);
  }
}

// ClubMembers gives a list of its own, so Remove can shorten the club's members during the loop.
// With a guard_day of 7, one last active on the 1st at noon goes at the first check after noon on
// the 8th.
void RemoveTheAbsent(Casino& casino, const Json& club) {
  const int64_t longest = club["guard_day"].Integer() * secondsOfDay;
  for (PlayerId player : ClubMembers(club)) {
    const Json member = MemberOf(club, player);
    if (RoleIn(member) != ClubRole::leader && !IsOfTheHouse(casino, player) &&
        member["activity"].Integer() + longest < casino.Now())
      Remove(casino, club, member);
  }
}

void AddClubMembership(Features& features) {
  for (Moment moment : {Moment::signedIn, Moment::listening}) features.On(moment, TellStanding);
  // The mark lasts a day, so midnight renews it in time: set on Monday at 10:00, it runs to
  // Tuesday at 10:00, and midnight moves it to Wednesday at 0:00.
  features.On(Moment::midnight, NoteArrival);
  features.On(Moment::renamed, TellNewName);
  features.Add("unsubscribe PlayerChannel", [](Casino& casino, const Call&) {
    SetActivity(casino, casino.Now());
    return Json();
  });
  features.Add("POST clubs/*/club_memberships", Join);
  features.Add("POST clubs/*/club_requests", Apply);
  for (bool approves : {true, false}) {
    features.Add(
        approves ? "PUT club_requests/*/approve" : "PUT club_requests/*/refuse",
        [approves](Casino& casino, const Call& call) { return AnswerRequest(casino, call, approves); });
  }
  // Makes the path that AnswerRequest reads: for the id 17, Part(1) of "club_requests/17" is "17".
  features.Add("timer club/approve", [](Casino& casino, const Call& call) {
    return AnswerRequest(casino, {.path = "club_requests/" + call.Field("id")}, true);
  });
  features.Add("DELETE club_memberships/*/leave", Leave);
  features.Add("DELETE club_memberships/*/kick", Kick);
  features.Add("PUT club_memberships/*/promote", Promote);
  features.Add("PUT club_memberships/*/demote", Demote);
}

}  // namespace tidewheel::server
