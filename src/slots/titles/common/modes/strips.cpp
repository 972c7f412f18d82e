/*
 * Works out from the title's table what each reel draws in one mode. The lines that fit are laid
 * over one another in table order, in a sum for each reel. That sum then goes to the reel as whole
 * lists, empty ones too.
 */
#include "slots/titles/common/modes/strips.h"

#include <sstream>

namespace tidewheel::legacy {

namespace {

// In a free mode, lines for "free" count beside those that name the mode itself.
bool IsFor(const StripRule& line, const std::string& mode, int reel) {
  auto has = [](const auto& list, const auto& one) { return std::ranges::count(list, one) > 0; };
  return (line.reels.empty() || has(line.reels, reel)) &&
         (line.modes.empty() || has(line.modes, mode) ||
          (mode != normalMode && has(line.modes, anyFreeMode)));
}

template <class T>
void AddByName(std::map<std::string, T>& byName, const std::string& names, const T& value) {
  std::istringstream words(names);
  for (std::string name; words >> name;) byName[name] = value;
}

}  // namespace

void SetStrips(const Slots& machine, const std::vector<StripRule>& table, const std::string& mode) {
  for (const Ref<Reel>& reel : machine.Reels()) {
    StripRule sum;
    for (const StripRule& line : table) {
      if (!IsFor(line, mode, reel->Index())) continue;
      if (!line.only.empty()) {
        // Wipes what earlier lines gave. With "W2 W3" these two get 100 and the rest of the pool
        // 0, unless weights that follow change that.
        for (const std::string& name : reel->Pool().Names()) sum.weights[name] = 0;
        AddByName(sum.weights, line.only, 100);
      }
      for (const auto& [names, weight] : line.weights) AddByName(sum.weights, names, weight);
      for (const auto& [names, run] : line.runs) AddByName(sum.runs, names, run);
    }
    std::vector<SymbolWeight> weights;
    for (const auto& [name, weight] : sum.weights) weights.push_back({name, weight});
    reel->SetSymbolWeights(std::move(weights));
    std::vector<SymbolBlockSizeRange> runs;
    // Both numbers must be there, or at() throws.
    for (const auto& [name, run] : sum.runs) runs.push_back({name, run.at(0), run.at(1)});
    reel->SetSymbolBlockSize(std::move(runs));
  }
}

}  // namespace tidewheel::legacy
