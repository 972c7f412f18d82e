#include "engine/json/record.h"
#include "server/base/events.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"
#include "server/room/room_game.h"
#include "server/slots/bets.h"
#include "server/slots/deals.h"
#include "server/slots/offers.h"

// The kind of game that most are: the player gets results ahead, and confirms those that he has played.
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

void OpenMachine(Casino& casino, const Json& session) {
  for (const char* list : {"results", "booked"}) session.Set(list, Json::Array());
  for (const char* amount : {"bet", "pending_win", "paid_win"}) session.Set(amount, 0);
  session.Set("last", MakeFirstResult(casino, session));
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

Json EnterMachine(Casino& casino, const Json& session, const Zone& zone) {
  if (session["last"].IsNone()) OpenMachine(casino, session);
  if (NamedDeals(casino, zone.game).Size() && IsBetOver(session)) session.Set("results", Json::Array());
  Json events = Json::Array({
      Event("last_confirmed", LastConfirmed(session)),
      Event("load_scene", Json::Object({{"scene", zone.game}})),
      // For the game, which is there now.
      Event("set_game_session_id", Json::Object({{"id", session["id"]}})),
      Event("set_double_win_symbol", DrawSymbols(casino, zone.currency)),
      Event("initialize_bet", Ladder(zone, session["bet"].Integer())),
  });
  return Json::Object({{"events", events}, {"batch", ResultsAfter(casino, session, 0)}});
}

Json ConfirmResults(Casino& casino, const Json& session, const Call& call) {
  Json answer = BookAll(casino, session, call);
  TellOfCollected(casino, session, Json::Parse(call.Field("confirm_infos")), answer["events"]);
  if (Json last = call.fields["max_cache_id"]; !last.IsNone()) {
    Json batch = ResultsAfter(casino, session, FromJson<int64_t>(last));
    if (batch.Size()) answer.Set("batch", batch);
  }
  return EncryptedAnswer(casino, answer);
}

Json PerformChoice(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1));
  return EncryptedAnswer(casino, ChooseFreeMode(casino, session, call.Field("free_mode")));
}

}  // namespace

void AddSlots(Features& features) {
  features.Add("PUT game_sessions/*/perform choose_free_mode", PerformChoice);
  features.Add("script results", NameDeals);
  features.AddKind("slots", {.enter = EnterMachine, .book = Book, .pass = Pass, .confirm = ConfirmResults});
  features.On(Moment::left, [](Casino& casino, const Occasion& left) { KeepSoldPlay(casino, left.about); });
}

}  // namespace tidewheel::server
