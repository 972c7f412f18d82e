#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/rolling_strips.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::orchid_glasshouse {

namespace {

class OrchidGlasshouseTest : public legacy::SampleTitleTest {};

// How long the blocks of wilds are; the first and the last one may not be whole.
std::vector<int> BlocksIn(const std::vector<std::string>& names) {
  std::vector<int> blocks;
  for (auto at = std::ranges::find(names, "W"); at != names.end();) {
    const auto end = std::find_if(at, names.end(), [](const std::string& each) { return each != "W"; });
    if (at != names.begin() && end != names.end()) blocks.push_back(static_cast<int>(end - at));
    at = std::find(end, names.end(), "W");
  }
  return blocks;
}

TEST_F(OrchidGlasshouseTest, WildsGrowFromOneFreeGameToTheNext) {
  struct {
    std::vector<int> left;  // free games; -1: none were won
    std::set<int> lengths;
  } cases[] = {{{9, 8, 7}, {2}}, {{6}, {2, 3}},          {{5}, {3}},
               {{4, 3}, {3, 4}}, {{2, 1, 0}, {3, 4, 5}}, {{-1}, {1}}};

  Visit("orchid_glasshouse", R"("free","free","free")");
  auto& look = *World::Get().ActiveScene().FindFirst<legacy::PlayLook>();
  legacy::RollingStrips strips(Machine());
  std::map<int, std::set<int>> seen;
  for (int bet = 0; bet < 4; ++bet) {
    Bet();
    while (IsBetting()) {
      Pass(1 / 60.);
      for (const Ref<legacy::Reel>& reel : Machine().Reels())
        reel->SetSymbolWeights({{"W", reel->Index() ? 500 : 0}, {"S", 0}});
      for (const auto& names : strips.Look()) {
        for (int length : BlocksIn(names)) seen[look.IsFree() ? Game().FreeLeft() : -1].insert(length);
      }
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

}  // namespace tidewheel::orchid_glasshouse
