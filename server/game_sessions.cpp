#include "server/game_sessions.h"

#include "engine/json/record.h"
#include "server/bets.h"
#include "server/calls.h"
#include "server/events.h"
#include "server/lobby.h"
#include "server/offers.h"
#include "server/player.h"

// A session is the player's place in one zone, and stays when they leave.
namespace tidewheel::server {
namespace {

constexpr double limitPercent = 0.05;  // of the balance: no bet but the lowest may be more

// The results after this one, made ahead if there are few.
Json ResultsAfter(Casino& casino, const Json& session, int64_t id) {
  MakeResults(casino, session);
  Json after = Json::Array();
  for (Json result : session["results"]) {
    if (result["id"].Integer() > id) after.Append(result);
  }
  return after;
}

void Open(Casino& casino, const std::string& id, const Zone& zone) {
  Json session = Json::Object({{"zone", zone.id},
                               {"game", zone.game},
                               {"currency", zone.currency},
                               {"results", Json::Array()},
                               {"bet", 0},
                               {"pending_win", 0},
                               {"paid_win", 0},
                               {"booked", Json::Array()}});
  session.Set("last", MakeFirstResult(casino, session));
  casino.Kept("sessions").Set(id, session);
}

// How the last bet stands.
Json LastConfirmed(const Json& session) {
  Json last = Json::Object({{"data", session["last"]}, {"pending_win", session["pending_win"]}});
  if (!IsBetOver(session)) last.Set("force_bet_amount", session["bet"]);
  return last;
}

// The player finds the bet that he has played last.
Json Ladder(const Zone& zone, int64_t lastBet) {
  size_t index = zone.bets.size();
  while (index > 1 && zone.bets[index - 1] > lastBet) --index;
  return Json::Object(
      {{"bets", ToJson(zone.bets)}, {"bet_index", index - 1}, {"limit_percent", limitPercent}});
}

Json Enter(Casino& casino, const Call& call) {
  const std::string number = call.Field("game_zone_id"), id = "s" + number;
  const Zone zone = FindZone(casino, number);
  if (casino.Kept("sessions")[id].IsNone()) Open(casino, id, zone);
  casino.Kept("player").Set("session", id);
  const Json session = FindSession(casino, id);
  Json events = Json::Array({
      Event("last_confirmed", LastConfirmed(session)),
      Event("load_scene", Json::Object({{"scene", zone.game}})),
      // For the game, which is there now.
      Event("set_game_session_id", Json::Object({{"id", id}})),
      Event("set_double_win_symbol", DrawSymbols(casino, zone.currency)),
      Event("initialize_bet", Ladder(zone, session["bet"].Integer())),
  });
  return EncryptedAnswer(casino,
                         Json::Object({{"events", events}, {"batch", ResultsAfter(casino, session, 0)}}));
}

Json Confirm(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1));
  Json details = Json::Array();
  int64_t amount = 0;
  for (Json record : Json::Parse(call.Field("confirm_infos"))) {
    const Json detail = Book(casino, record);
    details.Append(detail);
    if (!detail.IsNone()) amount += detail["win"].Integer() - detail["bet"].Integer();
  }
  Json answer = Json::Object(
      {{"events", Json::Array()},
       {"account_change",
        Json::Object({{"bet_type", session["currency"]}, {"amount", amount}, {"details", details}})}});
  if (Json last = call.fields["max_cache_id"]; !last.IsNone()) {
    Json batch = ResultsAfter(casino, session, FromJson<int64_t>(last));
    if (batch.Size()) answer.Set("batch", batch);
  }
  return EncryptedAnswer(casino, answer);
}

// The player asks to see how things stand.
Json Sync(Casino& casino, const Call& call) {
  FindSession(casino, call.Part(1));
  return EncryptedAnswer(casino, Json::Object({{"events", Json::Array()}}));
}

// The last win may not have reached the balance that he sees; once the game is gone, it can.
Json Leave(Casino& casino, const Call& call) {
  FindSession(casino, call.Part(1));
  Json events = ConfirmPending(casino, call.fields["pending_confirm_infos"].Text());
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  events.Append(Event("sync_balance_values", casino.Kept("player")["balance"]));
  events.Append(Event("sync_level_values", LevelValues(casino)));
  return Json::Object({{"events", events}});
}

}  // namespace

Json ConfirmPending(Casino& casino, const std::string& pending) {
  Json events = Json::Array();
  if (!pending.empty()) {
    for (Json record : Json::Parse(pending)["confirm_infos"]) Book(casino, record);
    events.Append(Event("clear_pending_confirm_infos"));
  }
  KeepSoldPlay(casino);
  return events;
}

void AddGameSessions(Calls& calls) {
  calls.Add("POST game_sessions/enter", Enter);
  calls.Add("PUT game_sessions/*/confirm", Confirm);
  calls.Add("PUT game_sessions/*/perform sync", Sync);
  calls.Add("PUT game_sessions/*/perform leave", Leave);
}

}  // namespace tidewheel::server
