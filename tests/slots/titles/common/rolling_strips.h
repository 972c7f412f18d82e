#pragma once

#include <map>

#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// What is drawn for the strips of a machine while they turn.
class RollingStrips {
 public:
  explicit RollingStrips(const Slots& machine) : _reels(machine.Reels()), _turning(_reels.size()) {}

  // Called in each frame. For each reel that has landed, the names that have rolled by, in their order:
  // neither what lay there before, nor what it has landed on.
  std::vector<std::vector<std::string>> Look() {
    std::vector<std::vector<std::string>> landed;
    for (size_t i = 0; i < _reels.size(); ++i) {
      Turning& now = _turning[i];
      const Symbol* lowest = _reels[i]->GetSymbol(0);
      if (_reels[i]->IsTurning()) {
        if (lowest && lowest != now.lowest) now.names.push_back(lowest->Name());
      } else if (std::ssize(now.names) > 2 * lyingAbove) {
        landed.emplace_back(now.names.begin() + lyingAbove, now.names.end() - 1);
      }
      if (!_reels[i]->IsTurning()) now.names.clear();
      now.lowest = lowest;
    }
    return landed;
  }

 private:
  static constexpr int lyingAbove = 4;
  struct Turning {
    const Symbol* lowest = nullptr;
    std::vector<std::string> names;
  };
  const std::vector<Ref<Reel>>& _reels;
  std::vector<Turning> _turning;
};

}  // namespace tidewheel::legacy
