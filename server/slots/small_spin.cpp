#include <algorithm>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"
#include "server/slots/machine.h"

// The kind "small_spin": a game's "machine" for the client's small pipeline. That rescales nothing, and its
// confirmations name no result. So a result is handed out only when it is asked for, and belongs to the bet
// that it was asked for: it is the session's "next" until that is confirmed, or he has gone on without.
namespace tidewheel::server {
namespace {

bool HasFreeSpin(const Json& session) {
  return FromJson<int>(session["free_played"]) < FromJson<int>(session["free_spins"]);
}

Json NextSpin(Casino& casino, const Json& session) {
  if (session["next"].IsNone()) {
    const Machine machine(casino.data["games"][session["game"].Text()]["machine"]);
    const Machine::Spin spin = machine.Turn(casino.random, HasFreeSpin(session));
    Machine::Lines lines = spin.lines;
    if (spin.freeSpins) lines.push_back(spin.scatters);
    session.Set("next", Json::Object({{"result", ToJson(spin.result)},
                                      {"lines", ToJson(lines)},
                                      {"win", spin.win},
                                      {"free_spins", spin.freeSpins}}));
  }
  return session["next"];
}

// How the session stands when the next spin has been played. Free ones keep the bet that won them.
Json AfterNextSpin(const Json& session) {
  const Json spin = session["next"];
  int64_t bet = spin["bet"].Integer();
  const bool isFree = HasFreeSpin(session);
  if (isFree) bet = session["bet"].Integer();
  const int64_t win = spin["win"].Integer() * bet / Machine::standardBet;
  return Json::Object(
      {{"bet", bet},
       {"last_win", win},
       {"free_spins", spin["free_spins"].Integer() + (isFree ? session["free_spins"].Integer() : 0)},
       {"free_played", isFree ? session["free_played"].Integer() + 1 : 0},
       {"free_win", isFree ? FromJson<int64_t>(session["free_win"]) + win : 0},
       {"layout", spin["result"]}});
}

Json EventWith(const char* type, const Json& from, std::initializer_list<const char*> numbers) {
  const Json event = Event(type);
  for (const char* name : numbers) event.Set(name, FromJson<int64_t>(from[name]));
  return event;
}

Json EnterSmallSpin(Casino& casino, const Json& session, const Zone& zone) {
  if (session["layout"].IsNone()) {
    session.Set("layout", NextSpin(casino, session)["result"]);
    session.RemoveMember("next");
  }
  const auto last = std::ranges::find(zone.bets, FromJson<int64_t>(session["bet"]));
  const Json id = Json::Object({{"id", session["id"]}});
  return Events({
      Event("load_scene", Json::Object({{"scene", zone.game}})),
      Event("set_game_session_id", id),
      Event("set_game_session", id),
      Event("set_bets",
            Json::Object({{"bets", ToJson(zone.bets)},
                          {"bet_index", last == zone.bets.end() ? 0 : last - zone.bets.begin()}})),
      EventWith("set_last_win", session, {"last_win"}),
      EventWith("set_free_spins", session, {"free_spins", "free_played"}),
      Event("initial_layout", Json::Object({{"layout", session["layout"]}})),
  });
}

Json SmallSpinSession(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Field("id"));
  if (casino.data["games"][session["game"].Text()]["kind"] != "small_spin")
    throw Refusal(422, "another kind of game");
  return session;
}

void CheckIsBet(Casino& casino, const Json& session, int64_t bet) {
  if (std::ranges::count(FindZone(casino, session["zone"].Text()).bets, bet) == 0)
    throw Refusal(422, "no bet of this game: " + std::to_string(bet));
}

bool IsHandedOut(const Json& session) { return !session["next"]["bet"].IsNone(); }

int64_t PriceOfNext(const Json& session) {
  return IsHandedOut(session) && !HasFreeSpin(session) ? session["next"]["bet"].Integer() : 0;
}

// Nothing where it has been done. A result that he can't pay any more is void.
void BookNext(Casino& casino, const Json& session) {
  if (!IsHandedOut(session)) return;
  const int64_t price = PriceOfNext(session);
  const Json after = AfterNextSpin(session);
  session.RemoveMember("next");
  if (AmountOf(casino, "coin") < price) return;
  SetAll(session, after);
  Add(casino, "coin", "bets", -price);
  Add(casino, "coin", "wins", after["last_win"].Integer());
  const Json played = Json::Object(
      {{"game", session["game"]}, {"currency", "coin"}, {"bet", price}, {"win", after["last_win"]}});
  casino.features.Tell(Moment::played, casino, {.about = played});
}

// Who asks again while one is out may have played it, and its confirmation was lost: he is told what he has.
// At another bet, he has surely played it.
Json GetMoreResults(Casino& casino, const Call& call) {
  const Json session = SmallSpinSession(casino, call), answer = Events({});
  const int64_t bet = call.Number("bet");
  CheckIsBet(casino, session, bet);
  if (IsHandedOut(session)) {
    if (session["next"]["bet"] != bet) BookNext(casino, session);
    TellBalance(casino, answer["events"]);
  }
  NextSpin(casino, session).Set("bet", bet);
  const Json after = AfterNextSpin(session);
  const Json result = Events({
      Event("spin", Json::Object({{"result", after["layout"]}, {"lines", session["next"]["lines"]}})),
      EventWith("set_last_win", after, {"last_win"}),
  });
  auto add = [&](const Json& event) { result["events"].Append(event); };
  if (after["last_win"] != 0) add(Event("change_balance", Json::Object({{"coin", after["last_win"]}})));
  if (const Json won = session["next"]["free_spins"]; won != 0)
    add(Event("freespin_begin", Json::Object({{"times", won}})));
  if (HasFreeSpin(session) && !HasFreeSpin(after))
    add(Event("freespin_end", Json::Object({{"total_win", after["free_win"]}})));
  add(EventWith("set_free_spins", after, {"free_spins", "free_played"}));
  answer["events"].Append(
      Event("set_future_results", Json::Object({{"future_results", Json::Array({result})}})));
  return answer;
}

// One that comes late finds it booked.
Json ConfirmBets(Casino& casino, const Call& call) {
  const Json session = SmallSpinSession(casino, call);
  for (Json bet : CheckedRecords(casino, session, Json::Parse(call.Field("bets")))) {
    CheckIsBet(casino, session, bet.Integer());
    CheckCanPay(casino, Json::Object({{"coin", PriceOfNext(session)}}));
    BookNext(casino, session);
  }
  return Events({});
}

}  // namespace

void AddSmallSpin(Features& features) {
  features.AddKind("small_spin", {.enter = EnterSmallSpin});
  features.Add("GET game_session", GetMoreResults);
  features.Add("PUT confirm", ConfirmBets);
  features.On(Moment::left, [](Casino& casino, const Occasion& left) { BookNext(casino, left.about); });
}

}  // namespace tidewheel::server
