#pragma once

#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/json/record.h"

namespace tidewheel::server {

// The title with five states. A bet is played in "main": on two machines that share their columns, and a
// tower of five cells. It may bring a feature there, or free spins in one of the other states. Names that
// begin with "W" are wild; outside of "main", those with "A" are two cells tall.
class Playhouse {
 public:
  // By the "playhouse" of a game's file, which has the members of Rules.
  Playhouse(const Json& rules, std::mt19937_64& random) : _rules(FromJson<Rules>(rules)), _random(random) {}

  // A whole bet as a run (see deals.h), with one of the "acts", or any. That of the eggs ends at their
  // choice.
  Json Deal(std::string act = {});
  // What follows the result that has offered them. None when there is no such egg.
  Json DealNest(const std::string& egg, const Json& offer);

 private:
  using Weights = std::vector<std::pair<std::string, int>>;
  using Columns = std::vector<std::vector<std::string>>;  // the lowest row first
  struct Egg {
    std::vector<int> multipliers;
    int picks = 0;       // that pay, in each stage
    double dragons = 0;  // how likely one comes before each of these

    BOOST_DESCRIBE_CLASS(Egg, (), (multipliers, picks, dragons), (), ())
  };
  struct Rules {
    Weights acts;     // "plain", the features and the states
    Weights symbols;  // on all reels
    // For 3, 4 and 5 on a line, in hundredths of the bet.
    std::map<std::string, std::vector<int64_t>> pays;
    int64_t tower_multiplier = 1, bonus_multiplier = 1, bay_multiplier = 1;
    int wall_spins = 0, bay_spins = 0;
    Json jackpot;           // the meters, as the client gets them
    Weights sigils, coins;  // times the bet; a sigil may also be "jackpot", or "grand"
    std::map<std::string, Egg> eggs;

    BOOST_DESCRIBE_CLASS(Rules, (),
                         (acts, symbols, pays, tower_multiplier, bonus_multiplier, bay_multiplier, wall_spins,
                          bay_spins, jackpot, sigils, coins, eggs),
                         (), ())
  };
  // Five reels, and which of their rows count: from the first up to, but not including, the second.
  struct Board {
    Columns names;
    std::vector<std::pair<int, int>> open;
  };
  struct Spin {
    Json event = Json::Object();
    int64_t win = 0;  // at the standard bet
  };
  // A visit to another state.
  struct Act {
    Json layout;
    std::vector<Spin> spins{};
  };

  // In playhouse.cpp: the main state, and what all states need.
  int Between(int least, int most);
  std::string Draw(const Weights& weights);
  Columns Turn(size_t reels, size_t rows, bool hasTall);
  Board TurnBoard(size_t rows, bool hasTall, std::pair<int, int> open);
  // Adds the lines that win. Those with the wild "W2" pay `boost` times.
  int64_t Pay(const Board& board, const Json& lines, int64_t boost = 1) const;
  Spin TurnMain(const std::string& act, bool hasScatters);
  Json CopyWild(std::vector<Board>& boards);
  Json DragonFire(std::vector<Board>& boards);
  Json ReelsBattle(std::vector<Board>& boards);

  // In playhouse_acts.cpp.
  Act Bonus();
  Json DrawSigil(int beast, int64_t& win);
  Act IceWall();
  Act BayBattle();
  Spin PickCoins(const Egg& egg);

  Rules _rules;
  std::mt19937_64& _random;
};

}  // namespace tidewheel::server
