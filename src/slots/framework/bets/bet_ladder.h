#pragma once

#include <cstdint>
#include <vector>

namespace tidewheel::slots {

// The bets of a game, the lowest first, and the one that is chosen.
struct BetLadder {
  std::vector<int64_t> bets;
  int index = 0;

  bool Has(int step) const { return step >= 0 && step <= Top(); }
  int Top() const { return static_cast<int>(bets.size()) - 1; }
  int64_t At(int step) const { return bets.at(static_cast<size_t>(step)); }
  bool CanGoUp() const { return Has(index + 1); }
  bool CanGoDown() const { return Has(index - 1); }
};

}  // namespace tidewheel::slots
