#pragma once

#include "slots/framework/spins/spin_result.h"

namespace tidewheel::slots {

// Turns the amounts of a result, which are those at the standard bet, into those at the player's: the ones
// that all titles have, and the ones that a table names for this title.
class SpinResultProcessor {
 public:
  // By the game's old name.
  explicit SpinResultProcessor(std::string gameName) : _gameName(std::move(gameName)) {}

  // In place, once for each result. `pendingWin` is what the bet has won before it.
  void Process(SpinResult& result, int64_t bet, int64_t pendingWin) const;

 private:
  std::string _gameName;
};

}  // namespace tidewheel::slots
