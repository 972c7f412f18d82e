/*
 * Keeps a queue of results dealt ahead in the session. MakeResults fills it: NextDeal takes a deal
 * from the named ones or lets MakeDeal use the game's playhouse, machine or ready deals, and
 * PutAhead stamps and appends what comes. A machine's spin continues from the result before it, so
 * the order in the queue matters. A result with "free_modes" halts the filling until
 * ChooseFreeMode replaces the queue. Json values share their contents, so changes through const
 * references reach the session.
 */
#include "server/slots/results.h"

#include <utility>

#include "server/base/luck.h"
#include "server/slots/deals.h"
#include "server/slots/machine.h"
#include "server/slots/playhouse.h"

// A game's file has a "machine" (machine.h) or a "playhouse" (playhouse.h); else its results stand ready
// (deals.h).
//
// A "machine" may also have "offers": how likely each of them comes with the end of a bet, where it makes
// sense. Or "collects": the symbol of what a room is played with (room/room_game.h).
namespace tidewheel::server {
namespace {

// Filling starts below the first and goes on to at least the second; a deal may bring several
// results, so the queue can end up longer.
constexpr size_t fewResults = 10, manyResults = 20;

Machine::Spin Turn(const Machine& machine, std::mt19937_64& random, bool isFree, Luck luck) {
  constexpr int most = 10'000;  // a machine may have no such luck
  for (int turn = 1;; ++turn) {
    Machine::Spin spin = machine.Turn(random, isFree);
    if (luck == Luck::none || (luck == Luck::win ? spin.win : spin.freeSpins) > 0 || turn == most)
      return spin;
  }
}

// Of one spin, after a result that has left the game so.
Json MakeSpin(std::mt19937_64& random, const Json& rules, const Json& game, Luck luck) {
  const bool isFree = FromJson<int>(game["freespins"]) > 0;
  // Free spins never end with nothing.
  if (game["freespins"] == 1 && game["total_win"] == 0) luck = Luck::win;
  const Machine::Spin spin = Turn(Machine(rules), random, isFree, luck);
  // A free spin uses one up and may win more: 3 left, with 5 won, leaves 3 - 1 + 5 = 7. A paid
  // spin starts the total anew, and its free spins add to it.
  const int left = FromJson<int>(game["freespins"]) - isFree + spin.freeSpins;
  const int64_t total = spin.win + (isFree ? game["total_win"].Integer() : 0);

  Json events = Json::Array();
  auto add = [&](const char* type, const Json& members) { events.Append(Event(type, members)); };
  add("spin",
      Json::Object({{"result", ToJson(spin.result)}, {"lines", ToJson(spin.lines)}, {"win", spin.win}}));
  if (!spin.rounds.empty()) events[0].Set("rounds", ToJson(spin.rounds));
  if (spin.wheels) {
    // Must follow the spin's event at once, since events[1] is taken to be the bonus game. If the
    // spin won 500, 300 of it on the wheels, the reels' event shows 200.
    events[0].Set("win", spin.win - spin.wheels->Win());
    add("bonus_game", ToJson(*spin.wheels));
    events[1].Set("game_type", "three_wheel");
  }
  int64_t keys = 0;
  for (const auto& column : spin.result) keys += std::ranges::count(column, rules["collects"].Text());
  const Json collect = Json::Object({{"item_amount", keys}});
  if (keys) add("collect", collect);
  if (spin.win) add("score", {});
  if (spin.freeSpins) {
    add(isFree ? "more_freespin" : "freespin_begin",
        Json::Object({{"times", spin.freeSpins}, {"scatters", ToJson(spin.scatters)}}));
  }
  if (isFree && !left) add("freespin_end", Json::Object({{"total_win", total}}));
  if (!left) add("bet_finish", {});

  Json result =
      Json::Object({{"win", spin.win},
                    {"bet_standard", Machine::standardBet},
                    {"events", events},
                    {"game", Json::Object({{"freespins", left},
                                           {"free_played", isFree ? game["free_played"].Integer() + 1 : 0},
                                           {"total_win", total}})}});
  if (keys) result.Set("collect", collect);
  // While free spins are left the bet goes on, so no offer is made.
  if (left) return result;

  // One offer at most, and a draw only for a win that is worth its price.
  auto offers = [&](const char* what) { return Happens(random, FromJson<double>(rules["offers"][what])); };
  // A failed draw falls through to the next offer: the end of free spins may still bring
  // "double_win" or "re_spin".
  if (isFree && offers("re_free")) {
    result.Set("re_free_offer", Json::Object());
  } else if (total >= 3 * Machine::standardBet && offers("double_win")) {
    result.Set("double_win_offer", Json::Object());
  } else if (offers("re_spin")) {
    result.Set("re_spin_offer", Json::Object({{"rounds", 0}}));  // that were played
  }
  return result;
}

Dealer DealerOf(Casino& casino, const std::string& game) {
  return {casino.Deals(game), casino.Kept("dealt/" + game), casino.random};
}

// The results of the deal with this name, or of any.
Json MakeDeal(Casino& casino, const Json& session, const Json& before, Luck luck,
              const std::string& name = {}) {
  const std::string game = session["game"].Text();
  const Json file = casino.data["games"][game];
  // `luck` reaches just the machine. A name goes past the machine: to the playhouse as an act, or
  // else to the ready deals.
  if (!file["playhouse"].IsNone()) return Playhouse(file["playhouse"], casino.random).Deal(name)["run"];
  if (!file["machine"].IsNone() && name.empty())
    return Json::Array({MakeSpin(casino.random, file["machine"], before["game"], luck)});
  return name.empty() ? DealerOf(casino, game).Deal() : DealerOf(casino, game).DealNamed(name);
}

Json NextDeal(Casino& casino, const Json& session, const Json& before, Luck luck) {
  const std::string game = session["game"].Text();
  const Json named = NamedDeals(casino, game);
  if (named.Size() == 0) return MakeDeal(casino, session, before, luck);
  // Taken off the list first, then dealt. An object is a deal itself; other entries are names of
  // one.
  const Json next = named[0];
  named.RemoveAt(0);
  if (!next.IsObject()) return MakeDeal(casino, session, before, luck, next.Text());
  return DealerOf(casino, game).ResultsOf(next);
}

// Both are none where there is no such mode.
Dealer::FreeGames MakeFreeGames(Casino& casino, const Json& session, const std::string& mode) {
  const std::string game = session["game"].Text();
  const Json playhouse = casino.data["games"][game]["playhouse"], last = session["last"];
  // An object in "free_modes" holds modes of a ready deal; the playhouse puts the text "eggs"
  // there instead. What DealNest returns has no "game", so ChooseFreeMode then keeps the game of
  // the last result.
  if (playhouse.IsNone() || last["free_modes"].IsObject())
    return DealerOf(casino, game).Choose(last["free_modes"], mode);
  const Json deal = Playhouse(playhouse, casino.random).DealNest(mode, last);
  return {deal["game"], deal["run"]};
}

void PutAhead(Casino& casino, const Json& session, const Json& results) {
  for (Json result : results) {
    result.Set("id", casino.NextId("result"));
    if (result["bet_standard"].IsNone()) result.Set("bet_standard", Machine::standardBet);
    if (result["game"].IsObject()) result["game"].Set("id", session["zone"]);
    session["results"].Append(result);
  }
}

}  // namespace

void MakeResults(Casino& casino, const Json& session, Luck luck) {
  Json results = session["results"];
  if (results.Size() >= fewResults) return;
  while (results.Size() < manyResults) {
    const Json before = results.Size() ? results[results.Size() - 1] : session["last"];
    // The open choice decides what comes next, so nothing is dealt past it.
    if (!before["free_modes"].IsNone()) return;
    // The luck goes to the first deal and is then spent; a queue that still has ten results leaves
    // it unused.
    PutAhead(casino, session, NextDeal(casino, session, before, std::exchange(luck, Luck::none)));
  }
}

Json MakeFirstResult(Casino& casino, const Json& session) {
  // A whole deal is made, but just the reels of its first spin are kept.
  const Json some = MakeDeal(casino, session, {}, Luck::none)[0];
  return Json::Object({{"id", casino.NextId("result")}, {"initial_layout", some["events"][0]["result"]}});
}

Json ChooseFreeMode(Casino& casino, const Json& session, const std::string& mode) {
  const Json last = session["last"];
  // With no choice open, a repeated request gets the stored answer instead of a second deal.
  if (last["free_modes"].IsNone()) {
    if (session["choice"].IsNone()) throw Refusal(422, "there is nothing to choose now");
    return session["choice"];
  }
  const auto [game, results] = MakeFreeGames(casino, session, mode);
  if (results.IsNone()) throw Refusal(422, "there is no free mode " + mode);
  // Removed once the results are found, so a wrong name leaves the choice open.
  last.RemoveMember("free_modes");
  if (game.IsObject()) {
    last.Set("game", game);
    last["game"].Set("id", session["zone"]);
  }
  if (last["game"]["free_mode"].IsNone()) last["game"].Set("free_mode", mode);
  session.Set("results", Json::Array());
  PutAhead(casino, session, results);
  MakeResults(casino, session);
  const Json change = Event("result", Json::Object({{"data", Json::Object({{"game", last["game"]}})}}));
  // Copied because the session's "results" go on changing and the stored answer must not follow
  // them.
  const Json answer = Json::Object({{"events", Json::Array({change})}, {"batch", session["results"]}}).Copy();
  session.Set("choice", answer);
  return answer;
}

}  // namespace tidewheel::server
