#include "slots/titles/common/modes/strips.h"

#include <sstream>

namespace tidewheel::legacy {

namespace {

bool IsMeant(const std::vector<int>& meant, int one) {
  return meant.empty() || std::ranges::find(meant, one) != meant.end();
}

template <class T>
void AddByName(std::map<std::string, T>& byName, const std::map<std::string, T>& line) {
  for (const auto& [names, value] : line) {
    std::istringstream words(names);
    for (std::string name; words >> name;) byName[name] = value;
  }
}

}  // namespace

void SetStrips(const Slots& machine, const std::vector<StripRule>& table, int mode) {
  for (const Ref<Reel>& reel : machine.Reels()) {
    StripRule sum;
    for (const StripRule& line : table) {
      if (!IsMeant(line.modes, mode) || !IsMeant(line.reels, reel->Index())) continue;
      AddByName(sum.weights, line.weights);
      AddByName(sum.runs, line.runs);
    }
    std::vector<SymbolWeight> weights;
    for (const auto& [name, weight] : sum.weights) weights.push_back({name, weight});
    reel->SetSymbolWeights(std::move(weights));
    std::vector<SymbolBlockSizeRange> runs;
    for (const auto& [name, run] : sum.runs) runs.push_back({name, run.at(0), run.at(1)});
    reel->SetSymbolBlockSize(std::move(runs));
  }
}

}  // namespace tidewheel::legacy
