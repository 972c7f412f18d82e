#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace tidewheel::server {

// The cards of one round, each as rank × 10 + suit.
struct Coup {
  std::vector<int> player, banker;

  // To both in turn, and third cards by the usual rules.
  static Coup Deal(const std::function<int()>& draw);
  // Pairs × 10 + winner: 1 stands for the player, 2 for the banker.
  int Result() const;
};

bool IsBaccaratSide(const std::string& side);
// What a stake brings back, itself included.
int64_t Payout(int result, const std::string& side, int64_t stake);

}  // namespace tidewheel::server
