#include <algorithm>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"
#include "server/slots/machine.h"

// The kind "small_spin": a game's "machine" for the client's small pipeline. That rescales nothing, and its
// confirmations name no result. So a result is handed out only when it is asked for, with the bet; it is the
// session's "next", whatever bet it is asked for again, until a bet is confirmed.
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

// How the session stands when the next spin has been played at this bet. Free ones keep the bet that won
// them.
Json AfterNextSpin(Casino& casino, const Json& session, int64_t bet) {
  if (std::ranges::count(FindZone(casino, session["zone"].Text()).bets, bet) == 0) {
    throw Refusal(422, "no bet of this game: " + std::to_string(bet));
  }
  const Json spin = NextSpin(casino, session);
  const bool isFree = HasFreeSpin(session);
  if (isFree) bet = session["bet"].Integer();
  return Json::Object(
      {{"bet", bet},
       {"last_win", spin["win"].Integer() * bet / Machine::standardBet},
       {"free_spins", spin["free_spins"].Integer() + (isFree ? session["free_spins"].Integer() : 0)},
       {"free_played", isFree ? session["free_played"].Integer() + 1 : 0},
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

// Who asks for the same result again may have played it, and its confirmation was lost: he is told what he
// has.
Json GetMoreResults(Casino& casino, const Call& call) {
  const Json session = SmallSpinSession(casino, call), answer = Events({});
  if (!session["next"].IsNone()) TellBalance(casino, answer["events"]);
  const Json after = AfterNextSpin(casino, session, call.Number("bet"));
  const Json result = Events({
      Event("spin", Json::Object({{"result", after["layout"]}, {"lines", session["next"]["lines"]}})),
      EventWith("set_last_win", after, {"last_win"}),
      EventWith("set_free_spins", after, {"free_spins", "free_played"}),
  });
  if (after["last_win"] != 0)
    result["events"].Append(Event("change_balance", Json::Object({{"coin", after["last_win"]}})));
  answer["events"].Append(
      Event("set_future_results", Json::Object({{"future_results", Json::Array({result})}})));
  return answer;
}

Json ConfirmBets(Casino& casino, const Call& call) {
  const Json session = SmallSpinSession(casino, call);
  // His leaving has overtaken it, and has told him his balance. The result waits for his next visit.
  if (PresentSession(casino)["id"] != session["id"]) throw Refusal(422, "he has left this game");
  for (Json bet : Json::Parse(call.Field("bets"))) {
    const int64_t price = HasFreeSpin(session) ? 0 : bet.Integer();
    SetAll(session, AfterNextSpin(casino, session, bet.Integer()));
    session.RemoveMember("next");
    CheckCanPay(casino, Json::Object({{"coin", price}}));
    Add(casino, "coin", "bets", -price);
    Add(casino, "coin", "wins", session["last_win"].Integer());
    const Json played = Json::Object(
        {{"game", session["game"]}, {"currency", "coin"}, {"bet", price}, {"win", session["last_win"]}});
    casino.features.Tell(Moment::played, casino, {.about = played});
  }
  return Events({});
}

}  // namespace

void AddSmallSpin(Features& features) {
  features.AddKind("small_spin", {.enter = EnterSmallSpin});
  features.Add("GET game_session", GetMoreResults);
  features.Add("PUT confirm", ConfirmBets);
}

}  // namespace tidewheel::server
