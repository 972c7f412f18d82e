#include "server/slots/results.h"

#include <utility>

#include "server/slots/machine.h"

// A "machine" may also have "offers": how likely each of them comes with the end of a bet, where it makes
// sense.
namespace tidewheel::server {
namespace {

constexpr size_t fewResults = 10, manyResults = 20;

Json MakeSample(Casino& casino, const std::string& game) {
  Json samples = casino.data["games"][game]["results"];
  if (samples.IsNone()) samples = casino.data["results"];
  if (!samples.Size()) throw std::runtime_error("there are no results for the game " + game);
  return samples[casino.random() % samples.Size()].Copy();
}

Machine::Spin Turn(const Machine& machine, std::mt19937_64& random, bool isFree, Luck luck) {
  while (true) {
    Machine::Spin spin = machine.Turn(random, isFree);
    if (luck == Luck::none || (luck == Luck::win ? spin.win : spin.freeSpins) > 0) return spin;
  }
}

// Of one spin, after a result that has left the game so.
Json MakeSpin(std::mt19937_64& random, const Json& rules, const Json& game, Luck luck) {
  const bool isFree = FromJson<int>(game["freespins"]) > 0;
  const Machine::Spin spin = Turn(Machine(rules), random, isFree, luck);
  const int left = FromJson<int>(game["freespins"]) - isFree + spin.freeSpins;
  const int64_t total = spin.win + (isFree ? game["total_win"].Integer() : 0);

  Json events = Json::Array();
  auto add = [&](const char* type, const Json& members) { events.Append(Event(type, members)); };
  add("spin",
      Json::Object({{"result", ToJson(spin.result)}, {"lines", ToJson(spin.lines)}, {"win", spin.win}}));
  if (!spin.rounds.empty()) events[0].Set("rounds", ToJson(spin.rounds));
  if (spin.wheels) {
    events[0].Set("win", spin.win - spin.wheels->Win());
    add("bonus_game", ToJson(*spin.wheels));
    events[1].Set("game_type", "three_wheel");
  }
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
  auto offer = [&](const char* what, bool fits, const Json& terms) {
    std::bernoulli_distribution isMade(FromJson<double>(rules["offers"][what]));
    if (fits && isMade(random)) result.Set(std::string(what) + "_offer", terms);
  };
  offer("double_win", !left && total > 0, Json::Object());
  offer("re_free", !left && isFree, Json::Object());
  offer("re_spin", !left, Json::Object({{"rounds", 0}}));  // that were played
  return result;
}

Json MakeResult(Casino& casino, const Json& session, const Json& before, Luck luck = Luck::none) {
  const std::string game = session["game"].Text();
  const Json rules = casino.data["games"][game]["machine"];
  Json result =
      rules.IsNone() ? MakeSample(casino, game) : MakeSpin(casino.random, rules, before["game"], luck);
  result.Set("id", casino.NextId("result"));
  if (result["game"].IsObject()) result["game"].Set("id", session["zone"]);
  return result;
}

}  // namespace

void MakeResults(Casino& casino, const Json& session, Luck luck) {
  Json results = session["results"];
  if (results.Size() >= fewResults) return;
  while (results.Size() < manyResults) {
    const Json before = results.Size() ? results[results.Size() - 1] : session["last"];
    results.Append(MakeResult(casino, session, before, std::exchange(luck, Luck::none)));
  }
}

Json MakeFirstResult(Casino& casino, const Json& session) {
  const Json some = MakeResult(casino, session, {});
  return Json::Object({{"id", some["id"]}, {"initial_layout", some["events"][0]["result"]}});
}

}  // namespace tidewheel::server
