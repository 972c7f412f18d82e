#pragma once

#include <cmath>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/json/record.h"

namespace tidewheel::server {

// A slot machine. It pays for equal symbols side by side on a line, from the left. With "round_multipliers",
// what has won falls away, more of the strips follows from above, and that may win again.
class Machine {
 public:
  // By the "machine" of a game's file, which has the members of Rules.
  explicit Machine(const Json& rules);

  using Cell = std::vector<int>;                          // reel and row, 0 is the lowest
  using Columns = std::vector<std::vector<std::string>>;  // the symbols of each reel, the lowest first
  using Lines = std::vector<std::vector<Cell>>;           // of each line that wins, the symbols that count
  struct Round {
    double pay = 0;  // times the bet
    Lines lines;

    BOOST_DESCRIBE_CLASS(Round, (), (pay, lines), (), ())
  };
  // Three wheels of eight: each takes the player up a ladder by its index and one.
  struct Wheels {
    std::vector<int> result;
    std::vector<int64_t> paytable;  // at the standard bet
    size_t reward_index = 0;

    int64_t Win() const { return paytable.at(reward_index); }
    BOOST_DESCRIBE_CLASS(Wheels, (), (result, paytable, reward_index), (), ())
  };
  struct Spin {
    Columns result;              // with all that will fall into view
    std::vector<Round> rounds;   // the wins that fall away
    Lines lines;                 // those that stay; after rounds, the scatters that have won
    std::vector<Cell> scatters;  // where they lie in the end
    int freeSpins = 0;           // that they bring
    int64_t win = 0;             // at the standard bet, with that of the wheels
    std::optional<Wheels> wheels;
  };
  Spin Turn(std::mt19937_64& random, bool isFree) const;

  static constexpr int64_t standardBet = 1'000'000;
  static int64_t TimesTheBet(double ratio) { return std::llround(ratio * standardBet); }

 private:
  struct WheelRules {
    double chance = 0;           // with each spin that is paid for
    std::vector<double> ladder;  // 24 multiples of the bet

    BOOST_DESCRIBE_CLASS(WheelRules, (), (chance, ladder), (), ())
  };
  struct Rules {
    size_t rows = 3;
    std::vector<std::string> strips;  // a text for each reel: "bell cherry cherry wild"
    std::vector<std::string> lines;   // the row on each reel: "00100"
    // What 0, 1, 2, … of a symbol pay, as multiples of the line's part of the bet.
    std::map<std::string, std::vector<int64_t>> pays;
    std::string wild;  // counts as any symbol that pays; never on the first reel
    std::string scatter;
    std::vector<int> free_spins;             // for 0, 1, 2, … scatters
    int64_t free_multiplier = 1;             // of the wins in free spins
    std::vector<int64_t> round_multipliers;  // for the first round, the second, …; the last for all further
    size_t longest_column = 7;               // as many names as the client's reels have room for
    WheelRules wheels;

    BOOST_DESCRIBE_CLASS(Rules, (),
                         (rows, strips, lines, pays, wild, scatter, free_spins, free_multiplier,
                          round_multipliers, longest_column, wheels),
                         (), ())
  };
  // None when a column gets too long.
  std::optional<Spin> TryTurn(std::mt19937_64& random, int64_t multiplier) const;
  Wheels TurnWheels(std::mt19937_64& random) const;
  int64_t Pay(const Columns& seen, Lines& lines) const;

  Rules _rules;
  std::vector<std::vector<std::string>> _strips;
};

}  // namespace tidewheel::server
