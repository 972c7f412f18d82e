#include "server/games/game_sessions.h"

#include <algorithm>

#include "server/account/player.h"
#include "server/base/events.h"
#include "server/lobby/lobby.h"

namespace tidewheel::server {
namespace {

const GameKind& KindOf(Casino& casino, const std::string& game) {
  const Json kind = casino.data["games"][game]["kind"];
  return casino.features.Kind(kind.IsNone() ? "slots" : kind.Text());
}

Json BookRecord(Casino& casino, const Json& session, const Json& record) {
  const GameKind& kind = KindOf(casino, session["game"].Text());
  return kind.book ? kind.book(casino, session, record) : Json();
}

void PassRecord(Casino& casino, const Json& session, const Json& record) {
  const GameKind& kind = KindOf(casino, session["game"].Text());
  if (kind.pass) kind.pass(casino, session, record);
}

// One that can't be booked now never will be, and must not keep the player out: it counts as played, and
// those before it are booked anew. Gives what he has won or lost by them all.
int64_t BookPending(Casino& casino, const Json& pending) {
  auto session = [&] {
    const Json played = casino.Kept("sessions/" + pending["session_id"].Text());
    return played.Size() ? played : PresentSession(casino);
  };
  if (session().IsNone()) return 0;
  const Json records = CheckedRecords(casino, session(), pending["confirm_infos"]);
  int64_t gain = 0;
  for (size_t next = 0; next < records.Size(); ++next) {
    size_t reached = next;
    auto bookUntil = [&](size_t end) {
      int64_t won = 0;
      for (reached = next; reached < end; ++reached) {
        const Json detail = BookRecord(casino, session(), records[reached]);
        if (!detail.IsNone()) won += detail["win"].Integer() - detail["bet"].Integer();
      }
      gain += won;
    };
    const std::string what = "can't book what he has played";
    if (casino.Try(what, [&] { bookUntil(records.Size()); })) break;
    const size_t failed = reached;
    casino.Try(what, [&] { bookUntil(failed); });
    casino.Try(what, [&] { PassRecord(casino, session(), records[failed]); });
    next = failed;
  }
  return gain;
}

void LeavePresentSession(Casino& casino, const Json& events) {
  const Json session = PresentSession(casino);
  if (!session.IsNone()) casino.features.Tell(Moment::left, casino, {events, session});
  casino.Forget("visit");
}

// Records of the last ones may still be on their way.
void ForgetOldVisits(Casino& casino, const std::string& sessions) {
  constexpr size_t mostKept = 10;
  std::vector<int64_t> visits;
  for (const std::string& visit : casino.KeptNames(sessions)) visits.push_back(std::stoll(visit));
  std::ranges::sort(visits);
  for (size_t i = 0; i + mostKept < visits.size(); ++i) casino.Forget(sessions + std::to_string(visits[i]));
}

Json Enter(Casino& casino, const Call& call) {
  return EncryptedAnswer(casino, EnterZone(casino, call.Field("game_zone_id")));
}

Json Confirm(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1));
  const GameKind& kind = KindOf(casino, session["game"].Text());
  if (kind.confirm) return kind.confirm(casino, session, call);
  return EncryptedAnswer(casino, BookAll(casino, session, call));
}

// The player asks to see how things stand.
Json Sync(Casino& casino, const Call& call) {
  const Occasion occasion{.about = FindSession(casino, call.Part(1))};
  casino.features.Tell(Moment::synced, casino, occasion);
  return EncryptedAnswer(casino, Json::Object({{"events", occasion.events}}));
}

// The last win may not have reached the balance that he sees; once the game is gone, it can.
Json Leave(Casino& casino, const Call& call) {
  FindSession(casino, call.Part(1));
  Json events = EndVisit(casino, call);
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  TellBalance(casino, events);
  events.Append(Event("sync_level_values", LevelValues(casino)));
  casino.features.Tell(Moment::returned, casino, {.events = events});
  return Json::Object({{"events", events}});
}

}  // namespace

Json EnterZone(Casino& casino, const std::string& zoneId) {
  const Zone zone = FindZone(casino, zoneId);
  if (!IsOpen(casino, zone)) throw Refusal(403, zone.game + " is locked for him", ErrorEvent("locked"));
  const GameKind& kind = KindOf(casino, zone.game);
  const bool isAgain = !PresentSession(casino).IsNone();  // he has lost the answer
  const Json untold = Json::Array();
  LeavePresentSession(casino, untold);
  std::string id = "s" + std::to_string(zone.id);
  if (kind.hasSessionPerVisit) {
    ForgetOldVisits(casino, "sessions/" + id + "-");
    id += "-" + std::to_string(casino.NextId("visit"));
  }
  const Json session = casino.Kept("sessions/" + id);
  session.Set("id", id);
  session.Set("zone", zone.id);
  session.Set("game", zone.game);
  session.Set("currency", zone.currency);
  casino.Kept("visit").Set("session", id);
  const Json answer = kind.enter(casino, session, zone);
  AppendAll(answer["events"], untold);
  if (isAgain) TellBalance(casino, answer["events"]);
  casino.features.Tell(Moment::entered, casino, {answer["events"], session});
  return answer;
}

Json FindSession(Casino& casino, const std::string& id) {
  Json session = casino.Kept("sessions/" + id);
  if (!session.Size()) throw Refusal(404, "no such game session: " + id);
  return session;
}

Json PresentSession(Casino& casino) {
  const Json id = casino.Kept("visit")["session"];
  return id.IsNone() ? Json() : FindSession(casino, id.Text());
}

Json CheckedRecords(Casino& casino, const Json& session, const Json& records) {
  if (records.Size() > KindOf(casino, session["game"].Text()).mostRecords)
    throw Refusal(413, "nobody has played so much");
  return records;
}

Json BookAll(Casino& casino, const Json& session, const Call& call) {
  Json details = Json::Array();
  int64_t amount = 0;
  bool isNew = true;
  for (Json record : CheckedRecords(casino, session, Json::Parse(call.Field("confirm_infos")))) {
    const Json detail = BookRecord(casino, session, record);
    isNew &= !detail.IsNone() && !detail.RemoveMember("isAgain");
    details.Append(detail);
    if (!detail.IsNone()) amount += detail["win"].Integer() - detail["bet"].Integer();
  }
  const Json change =
      Json::Object({{"bet_type", session["currency"]}, {"amount", amount}, {"details", details}});
  const Json answer = Json::Object({{"events", Json::Array()}, {"account_change", change}});
  return isNew ? answer : WithHoldings(casino, answer);
}

Json EndVisit(Casino& casino, const Call& call, PlayerId played) {
  Json events = Json::Array();
  if (const std::string pending = call.fields["pending_confirm_infos"].Text(); !pending.empty()) {
    Casino& his = played == nobody ? casino : casino.As(played);
    casino.Try("can't read what he has played", [&] {
      const int64_t gain = BookPending(his, Json::Parse(pending));
      if (his.player == casino.player) return;
      if (gain < 0) throw std::runtime_error("nobody else takes from him");
      casino.Push(his.player, BalanceEvent(his));
    });
    events.Append(Event("clear_pending_confirm_infos"));
  }
  LeavePresentSession(casino, events);
  return events;
}

void AddGameSessions(Features& features) {
  features.Add("POST game_sessions/enter", Enter);
  features.Add("PUT game_sessions/*/confirm", Confirm);
  features.Add("PUT game_sessions/*/perform sync", Sync);
  features.Add("PUT game_sessions/*/perform leave", Leave);
}

}  // namespace tidewheel::server
