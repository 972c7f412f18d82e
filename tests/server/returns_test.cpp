/*
 * Plays each game many times and estimates which part of the bets comes back, to someone who bets
 * evenly and to someone who bets high when a big win seems due. The helpers turn a game's deals,
 * acts or machine into kinds of bets, and PlayAll plays these and weighs their means. Wins are
 * counted in bets throughout, so that games with different stakes compare. Items collected for a
 * room's bonus are worth what a simulated room pays for them on average.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <iostream>

#include "server/base/records.h"
#include "server/lobby/lobby.h"
#include "server/room/room_game.h"
#include "server/server.h"
#include "server/slots/deals.h"
#include "server/slots/machine.h"
#include "server/slots/playhouse.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::server {
namespace {

constexpr double bet = Machine::standardBet;

// A result that names its own standard bet is measured by that one, the others by the machine's.
double WinOf(const Json& result) {
  return result["win"].Real() / (result["bet_standard"].IsNone() ? bet : result["bet_standard"].Real());
}

// One kind of a game's bets, such as those with free games.
struct Kind {
  double weight = 1;
  std::function<double()> play;  // gives what a bet of it wins, in bets
};

// What comes back to who always bets the same, and to who bets high while the best that he knows is due.
struct Returned {
  double calmly = 0, byNotes = 0;
  double variance = 0;  // of the first, by luck
};

// Each kind is played equally often, and its weight counts only in the sums at the end. So a rare
// kind is measured as well as a common one. There must be at least as many bets as kinds, or
// nothing is played and the means are 0 / 0.
Returned PlayAll(const std::vector<Kind>& kinds, int bets) {
  Returned returned;
  const int times = bets / static_cast<int>(kinds.size());
  double weights = 0;
  for (const Kind& kind : kinds) weights += kind.weight;
  for (const Kind& kind : kinds) {
    std::map<double, int> notes;  // when a bet has won so much
    double won = 0, squares = 0, wonHigh = 0;
    int high = 0;
    for (int at = 0; at < times; ++at) {
      // The best win known is due once more bets have gone by since it last came than there are
      // different wins in the notes. With three wins noted and the best last seen at bet 10, it is
      // due from bet 14 on. This is decided before the bet is played, as a player would have to.
      const bool isDue = !notes.empty() && at - notes.rbegin()->second > std::ssize(notes);
      const double win = kind.play();
      won += win;
      squares += win * win;
      wonHigh += isDue * win;
      high += isDue;
      notes[win] = at;
    }
    const double share = kind.weight / weights, mean = won / times;
    returned.calmly += share * mean;
    // If nothing was ever due, no high bet was made, and the plain mean stands in for it.
    returned.byNotes += share * (high ? wonHigh / high : mean);
    // The variance of a weighted sum of independent means: each kind adds its share squared times
    // the variance of one bet, divided by the number of bets.
    returned.variance += share * share * (squares / times - mean * mean) / times;
  }
  return returned;
}

// Holds what the simulations share. The folder is declared before the server because the server is
// built from its path. The random numbers start from the default seed, so each run draws the same
// ones.
class ReturnsTest : public testing::Test {
 protected:
  ReturnsTest() : server({.data = data.path, .content = "content/server", .seed = 1}) {}

  // Of the last bet among these, with the free games that he then chooses.
  double WinOfBet(const Json& file, Dealer& dealer, const Json& results) {
    double won = WinOf(results[results.Size() - 1]);
    // Goes back from the last result and stops at one that finished a bet, since that belongs to
    // the bet before. If results 0 and 3 of four finish bets, then 3, 2 and 1 are added up.
    for (size_t i = results.Size() - 1;
         i-- > 0 && FindBy(results[i]["events"], "type", "bet_finish").IsNone();)
      won += WinOf(results[i]);
    const std::string table = results[results.Size() - 1]["free_modes"].Text();
    if (table.empty()) return won;
    std::vector<std::string> modes;
    for (auto [mode, deals] : file["free_modes"][table].Members()) modes.emplace_back(mode);
    // The free games chosen may offer a choice again, so their results are counted in the same
    // way.
    return won + WinOfBet(file, dealer, dealer.Choose(table, modes[random() % modes.size()]).results);
  }
  Returned PlayDeals(const Json& file, int bets) {
    Dealer dealer(file, Json::Object(), random);
    std::vector<Kind> kinds;
    for (const Json& deal : file["results"]) {
      // The deal and its deck's name are copied, as the loop's variables are gone when the bet is
      // played. The deck is named by the deal's place in the list, from "0" on.
      kinds.push_back({deal["weight"].Real(), [&, deal, deck = std::to_string(kinds.size())] {
                         return WinOfBet(file, dealer, dealer.ResultsOf(deal, deck));
                       }});
    }
    return PlayAll(kinds, bets);
  }
  Returned PlayPlayhouse(const Json& rules, int bets) {
    Playhouse playhouse(rules, random);
    std::vector<Kind> kinds;
    for (auto [act, weight] : rules["acts"].Members()) {
      kinds.push_back({weight.Real(), [&, act = std::string(act)] {
                         const Json run = playhouse.Deal(act)["run"];
                         // All results of the run count. If the first of them offers free modes,
                         // one of three is drawn, and the first result of its nest is added.
                         double won = 0;
                         for (const Json& result : run) won += WinOf(result);
                         if (!run[0]["free_modes"].IsNone())
                           won += WinOf(playhouse.DealNest(std::to_string(random() % 3), run[0])["run"][0]);
                         return won;
                       }});
    }
    return PlayAll(kinds, bets);
  }
  Returned PlayMachine(std::string_view name, const Json& game, int bets) {
    const Machine machine(game["machine"]);
    const std::string collects = game["machine"]["collects"].Text();
    // What one collected item is worth, in bets. With 2000 bets it is measured over 102 bonuses,
    // with a million over 1100.
    const double collected = collects.empty() ? 0 : WinOfCollected(game, collects, 100 + bets / 1000);
    const bool isSmall = game["kind"] == "small_spin";  // its free spins may win nothing
    const auto play = [&] {
      double won = 0;
      int64_t wonFree = 0;
      int turns = 0;
      auto turn = [&] {
        if (++turns > 10'000) throw std::runtime_error(fmt::format("{} plays free spins without end", name));
        return machine.Turn(random, turns > 1);
      };
      // Each turn uses up one spin and adds those it won: a first turn that wins 10 leaves 1 + 10
      // - 1 = 10. Only the first turn is not free.
      for (int free = 0, left = 1; left > 0; free = 1) {
        // The last free spin is drawn again until the free spins together have won something,
        // except in small spins. The win of the paid spin does not count for this.
        Machine::Spin spin = turn();
        while (free && left == 1 && !isSmall && wonFree + spin.win == 0) spin = turn();
        wonFree += free * spin.win;
        won += static_cast<double>(spin.win) / bet;
        // Without a symbol to collect the worth is 0, so this adds nothing.
        for (const auto& column : spin.result) won += collected * std::ranges::count(column, collects);
        left += spin.freeSpins - 1;
      }
      return won;
    };
    return PlayAll({{1, play}}, bets);
  }
  // Of a key or a vote, by who takes all places of a bonus.
  double WinOfCollected(const Json& game, const std::string& item, int bonuses) {
    // One player takes every place, so all that is paid comes back to him, and the mean per item
    // needs no knowledge of who would have won. The count of awards is looked at only between
    // rounds, so a round once begun is played to its end.
    double won = 0;
    int taken = 0;
    server.Act(server.Admit(item), [&](Casino& casino) {
      const int64_t zone = std::stoll(game["info"]["game_levels"][0]["game_zone_id"].Text());
      const Json session = casino.Kept("sessions/s");
      Room(casino, zone).Enter();  // who is away is paid at once
      const auto room = RoomGame::Of(casino, zone);
      const std::string place = item == "key" ? "box" : "vote_slot";
      while (casino.Kept("room_awards").Size() < static_cast<size_t>(bonuses)) {
        for (const Json& each : room->SyncEvent(session)[place == "box" ? "boxes" : "vote_slots"]) {
          const std::string id = std::to_string(++taken);
          // The item is put into the session just before it is spent, with an id not used before.
          // For a key the names come out as "keys", "key_id" and "box_id", for a vote as "votes",
          // "vote_id" and "vote_slot_id".
          session.Set(item + "s", Json::Array({Json::Object({{"id", id}, {"bet", bet}})}));
          const Json fields = Json::Object({{item + "_id", id}, {place + "_id", each["id"]}});
          room->Take(session, {.fields = fields});
        }
      }
      for (auto [id, award] : casino.Kept("room_awards").Members()) won += award["amount"].Real() / bet;
    });
    return won / taken;
  }

  Loop loop;
  TemporaryFolder data;
  Server server;
  std::mt19937_64 random;
};

// The long form is BETS=1000000.
TEST_F(ReturnsTest, EachMachineGivesBack95PercentAndNoMoreToWhoKeepsNotes) {
  const char* given = std::getenv("BETS");
  const int bets = given ? std::stoi(given) : 2000;
  const Json games = ReadData("content/server/games"), deals = ReadData("content/server/deals");
  double calmly = 0, byNotes = 0;
  for (auto [name, game] : games.Members()) {
    const Json machine = game["machine"], playhouse = game["playhouse"], dealt = deals[name];
    if (machine.IsNone() && playhouse.IsNone() && dealt.IsNone()) continue;
    const Returned returned = !machine.IsNone()     ? PlayMachine(name, game, bets)
                              : !playhouse.IsNone() ? PlayPlayhouse(playhouse, bets)
                                                    : PlayDeals(dealt, bets);
    const double luck = std::sqrt(returned.variance);
    std::cout << fmt::format("{:18} {:.3f} ± {:.3f}, by notes {:.3f}\n", name, returned.calmly, luck,
                             returned.byNotes);
    // The margin widens with the luck in the sample: a deviation of 0.01 allows 0.055, so from
    // 0.895 to 1.005.
    EXPECT_NEAR(returned.calmly, 0.95, 0.005 + 5 * luck) << name;
    calmly += returned.calmly;
    byNotes += returned.byNotes;
  }
  // Compared over all games together, because in a single one few bets may have been made while a
  // win was due.
  EXPECT_NEAR(byNotes / calmly, 1, 0.05);
}

}  // namespace
}  // namespace tidewheel::server
