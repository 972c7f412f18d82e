/*
 * Feeds the machine the same collecting spin 29 times and checks how high the pile in the chest
 * has come, without any bet or server result.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::gem_chest {

namespace {

using namespace testing;

class GemChestTest : public legacy::SampleTitleTest {};

TEST_F(GemChestTest, ThePileRisesWithEachCollectingSpin) {
  Visit("gem_chest");
  Machine().AutoSnap = true;
  const Json spin =
      Json::Parse(R"({"collect":[[1,0]],"result":[["A1","A2","B1"],["W","B2","A2"],["A3","B3","B4"],
                                                               ["A4","B1","B2"],["B3","A5","B4"]]})");
  for (int i = 0; i < 29; ++i) {
    Machine().StartSpin();
    Tween shown = Machine().RenderSpin(spin);
    // A spin's tween has to end before the next spin starts.
    ASSERT_TRUE(Until([&] { return !shown.IsActive(); }));
  }
  EXPECT_FLOAT_EQ(Find("Chest/Heap/Pile")->LocalPosition().y, -19);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::gem_chest
