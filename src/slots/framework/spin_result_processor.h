#pragma once

#include <string_view>

#include "slots/framework/spin_result.h"

namespace tidewheel::slots {

// Turns the amounts of a result, which are those at the standard bet, into those at the player's bet: the
// ones that all titles have, and those that a table names for this title.
class SpinResultProcessor {
 public:
  // By the game's old name.
  explicit SpinResultProcessor(std::string_view gameName);

  // In place, once for each result. `pendingWin` is what the bet has won before it.
  void Process(SpinResult& result, int64_t bet, int64_t pendingWin) const;
};

}  // namespace tidewheel::slots
