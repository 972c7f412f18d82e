/*
 * Checks how two scatters slow down the last reels, and how the bonus wheel runs by itself, shows
 * its prize and hands over to the free spins. PlayWheel sends the wheel and the start of the free
 * spins as one pair of events, so FreeAdd can appear only after the wheel is done with.
 */
#include "engine/ui/graphics/text.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::prairie_diamond {

namespace {

using namespace testing;

class PrairieDiamondTest : public legacy::SampleTitleTest {
 protected:
  Task<> PlayWheel(int freeSpins) {
    return Play(
        fmt::format(R"({{"type":"wheel_bonus","bonus_type":"normal_free","bonus_result":{},"initial_config":[
        {{"type":"normal_free","free_times":5}},{{"type":"normal_free","free_times":8}},
        {{"type":"jackpot","credits":500000}}]}},{{"type":"freespin_begin","times":8}})",
                    freeSpins));
  }
};

TEST_F(PrairieDiamondTest, TwoScattersLetHimWaitAndTheWheelLandsByItself) {
  Visit("prairie_diamond", BetOf(R"({"type":"spin","result":[["S","A1","B1"],["B2","A3","A2"],["A3","S","B4"],
                                                             ["A4","B1","B2"],["B3","A2","B4"]]})"));
  Bet();
  // With scatters on the first and third reel, the last two take 3.35 s each: 0.7, 4.05, 7.4.
  EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.08), {0., 0.35, 0.7, 4.05, 7.4}));
  ASSERT_TRUE(BetEnds());
  const double began = Time::Now();
  Task<> events = PlayWheel(8);
  ASSERT_TRUE(Comes("Mill/Start"));
  EXPECT_TRUE(Shows("1,000,000"));
  ASSERT_TRUE(Comes("Chosen"));
  EXPECT_EQ(Find("Chosen")->Parent()->FindChild("Number")->Get<Text>()->GetText(), "<sprite=8>");
  ASSERT_TRUE(Comes("FreeAdd"));
  EXPECT_NEAR(Time::Now() - began, 28, 0.35);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PrairieDiamondTest, TheWindowClosesWhenTheWheelHasNoSuchCell) {
  Visit("prairie_diamond");
  // The cells offer 5 or 8 games, so 9 matches none. The event must go on regardless and report
  // it.
  Task<> events = PlayWheel(9);
  ASSERT_TRUE(Comes("Mill/Start"));
  Tap("Mill/Start");
  EXPECT_TRUE(Comes("FreeAdd", 1.5));
  EXPECT_FALSE(Find("Mill"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no cell")));
}

}  // namespace

}  // namespace tidewheel::prairie_diamond
