#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// A title is in normal play, or in one of its free modes. The second name stands for all of these.
inline const std::string normalMode = "normal", anyFreeMode = "free";

// One line of a title's table of what its strips draw while they turn. A key may be several names of symbols,
// with blanks between them:
//
//   {"modes": ["free"], "reels": [0, 4], "weights": {"W2 W3": 0}, "runs": {"J": [6, 12]}}
struct StripRule {
  std::vector<std::string> modes{};                // none: all
  std::vector<int> reels{};                        // none: all
  std::string only{};                              // in place of all weights: nothing but these symbols
  std::map<std::string, int> weights{};            // 100 for what no line names
  std::map<std::string, std::vector<int>> runs{};  // so many in a row: from, and up to but not including
};
BOOST_DESCRIBE_STRUCT(StripRule, (), (modes, reels, only, weights, runs))

// Gives each reel what the lines for it and this mode say, in place of what it had. Later lines go over
// earlier ones.
void SetStrips(const Slots& machine, const std::vector<StripRule>& table, const std::string& mode);

}  // namespace tidewheel::legacy
