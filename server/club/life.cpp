/*
 * Keeps what goes on within a club: its log, its conversation and the donations to its bank. This
 * lives in shared records of its own beside the club, under the club's id, and LeaveClubLife drops
 * them once the last member is gone. A donation takes the coins from the player, raises the bank,
 * his contributions and the club's points, and is then logged and told to the members.
 * AppendClubLife gathers the state of all this for one player.
 */
#include "server/club/life.h"

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/league.h"
#include "server/club/missions.h"
#include "server/club/rewards.h"
#include "server/social/conversations.h"

namespace tidewheel::server {

namespace {

constexpr int64_t logsOnAPage = 15;
constexpr size_t keptLogs = 300;

// The oldest first.
Json LogsOf(Casino& casino, const Json& club) {
  // The kept list itself, not a copy: LogInClub appends to it and shortens it.
  const Json logs = ListIn(casino.Shared("club_logs/" + club["id"].Text()), "list");
  for (const Json& log : logs) KeptTime(log, "time", casino.Now());
  return logs;
}

Json InfoForLog(Casino& casino) {
  return Pick(BriefInfo(casino), {"id", "nickname", "avatar", "nationality"});
}

// The casino here is the reader's, so the message is in his words; whom the log is about stands in
// the log.
Json LogRecord(Casino& casino, const Json& log) {
  const Json record = Pick(log, {"id", "time", "tag"});
  std::string message =
      InHisWords(casino, casino.data["club_life"]["logs"][log["tag"].Text()], log["amount"].Integer());
  // The end of a season is logged by a timer, without a player, and its message begins with no
  // name.
  if (const PlayerId about = log["user_id"].Integer(); about != nobody) {
    record.Set("user_info", log["user_info"].IsNone() ? InfoForLog(casino.As(about)) : log["user_info"]);
    message.insert(0, record["user_info"]["nickname"].Text());
  }
  record.Set("message", message);
  return record;
}

Json GetLogs(Casino& casino, const Call& call) {
  const Page page = PageOf(LogsOf(casino, OwnClub(casino)), call.Number("page"), logsOnAPage);
  const Json records = Json::Array(), event = Event("sync_club_activity_logs", page.place);
  for (Json log : page.records) records.Append(LogRecord(casino, log));
  event.Set("club_activity_logs", records);
  return Events({event});
}

// It is opened when somebody first wants it.
Json ClubTalkEvent(Casino& casino, const Json& club) {
  const Json life = LifeOf(casino, club);
  if (life["conversation"].IsNone()) life.Set("conversation", OpenConversation(casino, "club", {})["id"]);
  const Json talk = casino.Shared("conversations/" + life["conversation"].Text());
  // Goes through the members at each call, so that those who have joined since the last one get
  // in. AddMember must therefore bear somebody who is there already.
  for (PlayerId member : ClubMembers(club)) AddMember(casino, talk, member);
  return Event("set_club_conversation", Json::Object({{"conversation", ConversationRecord(casino, talk)},
                                                      {"messages", PageOfMessages(casino, talk)}}));
}

int64_t DonatesFrom(Casino& casino) {
  const int64_t wait = casino.data["club_life"]["donation"]["wait"].Integer();
  return KeptTime(casino.Kept("club"), "can_donate_time", casino.Now() + wait);
}

// The wait is the player's own: another club doesn't end it.
Json DonationEvent(Casino& casino) {
  const Json event =
      Event("set_club_donation", Pick(casino.data["club_life"]["donation"], {"unit", "max_num"}));
  event.Set("can_donate_time", DonatesFrom(casino));
  return event;
}

Json Donate(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino), rules = casino.data["club_life"]["donation"];
  const int64_t coins = call.Number("coin_amount"), unit = rules["unit"].Integer(), units = coins / unit;
  // With a unit of 100 and max_num 10, 300 is 3 units. 250 is refused for its remainder, 0 and
  // -100 for having less than one unit, and 1100 for its 11.
  if (coins % unit != 0 || units < 1 || units > rules["max_num"].Integer())
    throw ClubRefusal(422, "not_allowed");
  if (casino.Now() < DonatesFrom(casino)) throw ClubRefusal(422, "donate_too_soon");
  if (PublicProfile(casino)["coin"].Integer() < coins) throw ClubRefusal(422, "cannot_donate");
  // Nothing is changed above this line, so a refused donation costs no coins and starts no wait.
  Add(casino, "coin", "club", -coins);
  casino.Kept("club").Set("can_donate_time", casino.Now() + rules["wait"].Integer());
  Raise(club["bank"], "coin", coins);
  // Counts units and not coins: 300 coins in units of 100 add 3. The points below go by units as
  // well.
  Raise(MemberOf(club, casino.player), "contributions", units);
  ScoreForClub(casino, club, units * rules["points"].Integer());
  LogInClub(casino, club, "donate", coins);
  // Built after the bank and the contributions have been raised, so the members see the new
  // figures.
  TellClub(casino, club,
           {ClubBankEvent(casino, club), ClubMemberEvent(casino, club, MemberOf(club, casino.player))});
  casino.Push(casino.player, DonationEvent(casino));  // also when the answer is lost
  // The balance is told here alone and not pushed, since a difference that came twice would be
  // counted twice.
  return Events({Event("change_balance", Json::Object({{"coin", -coins}})), DonationEvent(casino)});
}

}  // namespace

Json LifeOf(Casino& casino, const Json& club) { return casino.Shared("club_life/" + club["id"].Text()); }

void AppendClubLife(Casino& casino, const Json& club, const Json& events) {
  // Comes before the events are built, so that they show what it leaves behind.
  BeginClubDay(casino, club);
  for (const Json& each : {ClubTalkEvent(casino, club), DonationEvent(casino),
                           ClubMissionsEvent(casino, club), SeasonEvent(casino)})
    events.Append(each);
  AppendClubRewards(casino, club, events);
}

void LeaveClubLife(Casino& casino, const Json& club) {
  // Whoever leaves must be out of the club's members before this is called; otherwise the last one
  // would still be counted, and the club's life would not end.
  const bool ends = club["members"].Size() == 0;
  // Copied to the player's own record while the club's life is still there, as it may be forgotten
  // below.
  casino.Kept("club").Set("day_ends", LifeOf(casino, club)["day_ends"]);
  if (const Json id = LifeOf(casino, club)["conversation"]; !id.IsNone()) {
    const Json talk = casino.Shared("conversations/" + id.Text());
    ends ? CloseConversation(casino, talk) : RemoveMember(casino, talk, casino.player);
  }
  // Written for those who stay. The last one to go has nobody left to tell, and the logs are
  // dropped instead.
  if (!ends) return LogInClub(casino, club, "leave");
  for (const char* part : {"club_life/", "club_logs/"}) casino.ForgetShared(part + club["id"].Text());
}

void LogInClub(Casino& casino, const Json& club, const std::string& tag, int64_t amount) {
  // What the amount means depends on the tag: coins for "donate", the rank for "season".
  const Json logs = LogsOf(casino, club);
  const Json log = Json::Object({{"id", casino.NextId("club_logs")},
                                 {"time", casino.Now()},
                                 {"tag", tag},
                                 {"user_id", casino.player},
                                 {"amount", amount}});
  if (casino.player != nobody) log.Set("user_info", InfoForLog(casino));  // games keep what they were told
  logs.Append(log);
  // The oldest stand first, so the 301st log pushes out the one at the front.
  KeepLast(logs, keptLogs);
  // One push for each member instead of one for all, since LogRecord words the message for its
  // reader.
  for (PlayerId member : ClubMembers(club)) {
    casino.Push(
        member,
        Event("sync_club_activity_logs",
              Json::Object({{"club_activity_logs", Json::Array({LogRecord(casino.As(member), log)})}})));
  }
}

void AddClubLife(Features& features) {
  features.Add("GET club_activity_logs", GetLogs);
  features.Add("POST club_transactions/donate", Donate);
}

}  // namespace tidewheel::server
