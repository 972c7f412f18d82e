#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// One line of a title's table of what its strips draw while they turn. A key may be several names of symbols,
// with blanks between them:
//
//   {"modes": [1], "reels": [0, 4], "weights": {"W2 W3": 0}, "runs": {"J": [6, 12]}}
struct StripRule {
  std::vector<int> modes, reels;  // none: all
  std::map<std::string, int> weights;
  std::map<std::string, std::vector<int>> runs;  // so many in a row: from, and up to but not including
};
BOOST_DESCRIBE_STRUCT(StripRule, (), (modes, reels, weights, runs))

// Gives each reel what the lines for it and this mode say, in place of what it had. Later lines go over
// earlier ones, and a symbol that none names has the weight 100.
void SetStrips(const Slots& machine, const std::vector<StripRule>& table, int mode);

}  // namespace tidewheel::legacy
