#pragma once

#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/json/record.h"

namespace tidewheel::server {

// A slot machine. It pays for equal symbols side by side on a line, from the left.
class Machine {
 public:
  // By the "machine" of a game's file, which has the members of Rules.
  explicit Machine(const Json& rules);

  using Cell = std::vector<int>;  // reel and row, 0 is the lowest
  struct Spin {
    std::vector<std::vector<std::string>> result;  // the symbols of each reel, the lowest first
    std::vector<std::vector<Cell>> lines;          // of each line that wins, the symbols that count
    std::vector<Cell> scatters;
    int freeSpins = 0;  // that they bring
    int64_t win = 0;    // at the standard bet
  };
  Spin Turn(std::mt19937_64& random, bool isFree) const;

  static constexpr int64_t standardBet = 1'000'000;

 private:
  struct Rules {
    size_t rows = 3;
    std::vector<std::string> strips;  // a text for each reel: "bell cherry cherry wild"
    std::vector<std::string> lines;   // the row on each reel: "00100"
    // What 0, 1, 2, … of a symbol pay, as multiples of the line's part of the bet.
    std::map<std::string, std::vector<int64_t>> pays;
    std::string wild;  // counts as any symbol that pays; never on the first reel
    std::string scatter;
    std::vector<int> free_spins;  // for 0, 1, 2, … scatters
    int64_t free_multiplier = 1;  // of the wins in free spins

    BOOST_DESCRIBE_CLASS(Rules, (), (rows, strips, lines, pays, wild, scatter, free_spins, free_multiplier),
                         (), ())
  };
  void PayLine(const std::string& rows, Spin& spin) const;

  Rules _rules;
  std::vector<std::vector<std::string>> _strips;
};

}  // namespace tidewheel::server
