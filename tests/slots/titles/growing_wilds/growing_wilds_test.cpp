#include <sstream>

#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::growing_wilds {

namespace {

using namespace testing;

// How many wilds roll by in a row on each reel: those that are drawn, not what lies on the strip before and
// after.
class Blocks {
 public:
  explicit Blocks(legacy::Slots& machine) : _reels(machine.Reels()), _passed(_reels.size()) {}

  // Called in each frame. Gives the blocks of the reels that have landed.
  std::vector<int> Look() {
    std::vector<int> blocks;
    for (size_t i = 0; i < _reels.size(); ++i) {
      legacy::Symbol* now = _reels[i]->GetSymbol(0);
      if (_reels[i]->IsTurning()) {
        if (now && now != _last[i]) _passed[i] += now->Name() == "W" ? 'W' : ' ';
      } else {
        std::istringstream drawn(_passed[i].size() > 4 ? _passed[i].substr(4) : "");
        const std::vector<std::string> found(std::istream_iterator<std::string>(drawn), {});
        for (size_t k = 1; k + 1 < found.size(); ++k) blocks.push_back(static_cast<int>(found[k].size()));
        _passed[i].clear();
      }
      _last[i] = now;
    }
    return blocks;
  }

 private:
  const std::vector<Ref<legacy::Reel>>& _reels;
  std::vector<std::string> _passed;
  std::map<size_t, legacy::Symbol*> _last;
};

class GrowingWildsTest : public legacy::SampleTitleTest {};

TEST_F(GrowingWildsTest, WildsGrowFromOneFreeGameToTheNext) {
  struct {
    std::vector<int> left;  // free games; -1: none were won
    std::set<int> lengths;
  } cases[] = {{{9, 8, 7}, {2}}, {{6}, {2, 3}},          {{5}, {3}},
               {{4, 3}, {3, 4}}, {{2, 1, 0}, {3, 4, 5}}, {{-1}, {1}}};

  Visit("orchid_glasshouse", R"("free","free","free")");
  auto& look = *World::Get().ActiveScene().FindFirst<legacy::PlayLook>();
  Blocks blocks(Machine());
  std::map<int, std::set<int>> seen;
  for (int bet = 0; bet < 4; ++bet) {
    Bet();
    while (IsBetting()) {
      Pass(1 / 60.);
      for (const Ref<legacy::Reel>& reel : Machine().Reels())
        reel->SetSymbolWeights({{"W", reel->Index() ? 500 : 0}, {"S", 0}});
      for (int length : blocks.Look()) seen[look.IsFree() ? Game().FreeLeft() : -1].insert(length);
    }
  }
  for (auto& [left, lengths] : cases) {
    std::set<int> found;
    for (int each : left) found.insert(seen[each].begin(), seen[each].end());
    // Two may come one after the other: together they are at least twice as long as the shortest.
    std::erase_if(found, [&](int each) { return each >= 2 * *lengths.begin(); });
    EXPECT_EQ(found, lengths) << left[0];
  }
}

}  // namespace

}  // namespace tidewheel::growing_wilds
