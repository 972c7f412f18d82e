/*
 * Turns slot machines with a fixed random sequence and also works out by arithmetic what they
 * return. The first test uses small rules whose reels leave nothing to chance; the others read the
 * titles' rules from `gameFiles`, a path relative to the working directory. `ReturnOf` gives the
 * mean for titles whose wins don't fall away, and the simulations also check how often large wins
 * come.
 */
#include "server/slots/machine.h"

#include <gtest/gtest.h>

#include <limits>
#include <sstream>

#include "tests/server/house.h"

namespace tidewheel::server {
namespace {

const Folder gameFiles("content/server/games");

// None where the title has deals instead.
Json RulesIn(const std::string& file) { return Json::Parse(gameFiles.Read(file).value())["machine"]; }

// Reels of a single symbol each, or of three, so that any turn shows the same.
TEST(Machine, PaysLinesFromTheLeft) {
  struct {
    const char* strips;  // of three reels
    int64_t win;         // of two lines
    int freeSpins;
    const char* lines;
  } cases[] = {
      {R"(["bell","bell","bell"])", 20'000'000, 0, "[[[0,0],[1,0],[2,0]],[[0,1],[1,0],[2,1]]]"},
      {R"(["bell","wild","bell"])", 20'000'000, 0, "[[[0,0],[1,0],[2,0]],[[0,1],[1,0],[2,1]]]"},
      {R"(["bell","wild","fish"])", 3'000'000, 0, "[[[0,0],[1,0]],[[0,1],[1,0]]]"},
      {R"(["bell","fish","bell"])", 0, 0, "[]"},
      {R"(["fish","fish","fish"])", 0, 0, "[]"},
      {R"(["star","bell","bell"])", 0, 5, "[]"},
      {R"(["star","wild","star"])", 0, 9, "[]"},
  };
  for (auto& c : cases) {
    // Each digit of a line is the row on one reel. Pays and free spins are looked up by count:
    // bells on all three reels bring 20 bets over the two lines, a bell and a wild bring 3.
    Json rules = Json::Parse(R"({"rows":2,"lines":["000","101"],"wild":"wild","scatter":"star",
        "pays":{"bell":[0,0,3,20]},"free_spins":[0,0,5,0,9],"free_multiplier":3})");
    rules.Set("strips", Json::Parse(c.strips));
    std::mt19937_64 random;
    const Machine::Spin spin = Machine(rules).Turn(random, false);
    EXPECT_EQ(spin.win, c.win) << c.strips;
    // With two rows, a reel of stars shows two of them. One such reel gives entry 2, which is 5,
    // and two give entry 4, which is 9; the wild between them isn't counted.
    EXPECT_EQ(spin.freeSpins, c.freeSpins) << c.strips;
    EXPECT_EQ(ToJson(spin.lines).Write(), c.lines) << c.strips;
    EXPECT_EQ(Machine(rules).Turn(random, true).win, 3 * c.win) << c.strips;
  }
}

// As a client plays it: what a round pays for lies there, and in the end nothing is missing.
TEST(Machine, GlowcapGrottoSendsAllThatFallsAndReturns95Percent) {
  const Machine machine(RulesIn("glowcap_grotto.json"));
  const int bets = 20'000;
  std::mt19937_64 random;
  double won = 0;
  int chains = 0, frees = 0, big = 0;
  for (int bet = 0; bet < bets; ++bet) {
    // One paid turn, then the free ones. Each turn takes one from `left` and adds what it has won,
    // so 5 free spins make 1 + 5 - 1 = 5.
    for (int free = 0, left = 1; left > 0; free = 1) {
      const Machine::Spin spin = machine.Turn(random, free);
      Machine::Columns reels = spin.result;
      double pay = 0;
      for (const Machine::Round& round : spin.rounds) {
        pay += round.pay;
        // Lines may share a cell, so symbols are cleared in a copy while all lines are still read
        // from `reels`. Erasing waits for the last line, as it shifts the rows.
        Machine::Columns next = reels;
        for (const auto& line : round.lines) {
          for (const Machine::Cell& cell : line) {
            const std::string& symbol = reels[cell[0]].at(cell[1]);
            ASSERT_TRUE(symbol == "wild" || symbol == reels[0][line[0][1]]);
            next[cell[0]][cell[1]].clear();
          }
        }
        for (auto& reel : next) std::erase(reel, "");
        reels = next;
      }
      for (size_t i = 0; i < reels.size(); ++i) {
        // `result` also holds what falls in later, so taking out all that has won must leave just
        // the three symbols seen at the end.
        ASSERT_EQ(reels[i].size(), 3);
        ASSERT_LE(spin.result[i].size(), 24);
      }
      for (const Machine::Cell& cell : spin.scatters) ASSERT_EQ(reels[cell[0]][cell[1]], "scatter");
      ASSERT_EQ(pay * Machine::standardBet, spin.win);
      won += pay;
      chains += spin.rounds.size() > 2;
      frees += spin.freeSpins > 0;
      big += pay > 20;
      left += spin.freeSpins - 1;
    }
  }
  EXPECT_NEAR(won / bets, 0.95, 0.08);
  EXPECT_GT(chains, bets / 100);
  EXPECT_NEAR(frees, bets / 125, 40);
  EXPECT_GT(big, bets / 500);
}

// What a bet returns in the long run, free spins and wheels included. Endless, if free spins bring as many
// again.
double ReturnOf(const Json& rules) {
  std::vector<std::map<std::string, double>> shares;  // of each reel's symbols
  std::vector<double> scatters{1};                    // how likely there are 0, 1, 2, … of them
  for (Json strip : rules["strips"]) {
    std::istringstream symbols(strip.Text());
    std::map<std::string, double> share;
    double size = 0;
    for (std::string symbol; symbols >> symbol; ++size) ++share[symbol];
    for (auto& [symbol, count] : share) count /= size;
    const double seen = share[rules["scatter"].Text()] * rules["rows"].Real();  // they stand far apart
    scatters.push_back(0);
    // From the top down, so that `scatters[i - 1]` is still the value before this reel. With 0.1
    // on each of two reels, {1} becomes {0.9, 0.1} and then {0.81, 0.18, 0.01}.
    for (size_t i = scatters.size(); i-- > 0;) {
      scatters[i] = scatters[i] * (1 - seen) + (i ? scatters[i - 1] * seen : 0);
    }
    shares.push_back(std::move(share));
  }
  double line = 0, free = 0;
  for (auto [symbol, pays] : rules["pays"].Members()) {
    double likely = 1;
    for (size_t i = 0; i < shares.size(); ++i) {
      auto fits = [&](size_t reel) {
        return shares[reel][std::string(symbol)] + shares[reel][rules["wild"].Text()];
      };
      likely *= fits(i);
      // `likely` is the chance that the first i + 1 reels fit. Times the chance that the next one
      // doesn't, it is that of a run of just this length.
      line += likely * (i + 1 < shares.size() ? 1 - fits(i + 1) : 1) * pays[i + 1].Real();
    }
  }
  for (size_t i = 0; i < scatters.size(); ++i) free += scatters[i] * rules["free_spins"][i].Real();
  if (free >= 1) return std::numeric_limits<double>::infinity();
  // Free spins bring free spins: with 0.1 for each spin, a bet has 0.1 / 0.9 = 0.111 of them in
  // all. From 1 on, this sum has no end.
  const double spins = line * (1 + rules["free_multiplier"].Real() * free / (1 - free));
  const Json wheels = rules["wheels"];
  if (wheels.IsNone()) return spins;
  double prize = 0;
  for (size_t turns = 0; turns < 8 * 8 * 8; ++turns) {
    // `turns` holds three wheels of eight fields as digits to base 8: 83 is 3, 2 and 1, which
    // leads to entry 3 + 2 + 1 + 2 = 8. The entries run from 2 to 23.
    prize += wheels["ladder"][turns % 8 + turns / 8 % 8 + turns / 64 + 2].Real() / (8 * 8 * 8);
  }
  return spins + prize * wheels["chance"].Real();
}

// Those whose wins don't fall away. That their free spins never end with nothing may add one percent.
TEST(Machine, EachTitleReturns95Percent) {
  for (const std::string& file : gameFiles.List()) {
    const Json rules = RulesIn(file);
    if (rules.IsNone() || !rules["round_multipliers"].IsNone()) continue;
    EXPECT_NEAR(ReturnOf(rules), 0.945, 0.008) << file;
  }
}

TEST(Machine, LuckyHarborReturns95Percent) {
  const Json rules = RulesIn("lucky_harbor.json");
  EXPECT_NEAR(ReturnOf(rules), 0.9523, 0.0001);

  constexpr int bets = 20'000;
  const Machine machine(rules);
  std::mt19937_64 random;
  double won = 0;
  int hits = 0, big = 0, mega = 0;
  for (int bet = 0; bet < bets; ++bet) {
    int64_t win = 0;
    for (int free = 0, left = 1; left > 0; free = 1) {
      const Machine::Spin spin = machine.Turn(random, free);
      win += spin.win;
      left += spin.freeSpins - 1;
    }
    // Free spins are added up before the bet is counted, so `big` and `mega` are about whole bets,
    // not single turns.
    const double times = static_cast<double>(win) / Machine::standardBet;
    won += times;
    hits += times > 0;
    big += times > 20;
    mega += times > 40;
  }
  EXPECT_NEAR(won / bets, 0.9523, 0.08);
  EXPECT_NEAR(1.0 * hits / bets, 0.255, 0.01);
  EXPECT_NEAR(big, bets / 150, 30);
  EXPECT_NEAR(mega, bets / 420, 20);
}

}  // namespace
}  // namespace tidewheel::server
