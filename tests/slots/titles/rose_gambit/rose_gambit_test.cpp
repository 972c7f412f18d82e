/*
 * Checks a board that gains rows as free games are played, and a bonus in which one of five roses
 * wins. Both tests join their results into one script for Visit and then walk through the same
 * cases with one Bet each, so the order of the cases must match that of the script.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::rose_gambit {

namespace {

using namespace testing;

class RoseGambitTest : public legacy::SampleTitleTest {
 protected:
  static constexpr const char* spin =
      R"({"type":"spin","result":[["A1","B1","B2","B3"],["A2","B3","B4","B1"],["B1","A3","B4","B2"],["A4","B2","B5","B6"],["A5","B1"]]})";
};

TEST_F(RoseGambitTest, TheBoardGrowsWithTheFreeGamesThatWerePlayed) {
  struct {
    int played;
    // The height of four rows is shared by more of them: 4/5 = 0.8, 4/6 = 0.667, 4/7 = 0.571. The
    // last case checks the way back to full height.
    double height;
  } cases[] = {{3, 1}, {4, 0.8}, {7, 0.667}, {10, 0.571}, {0, 1}};
  std::string deals;
  for (auto& each : cases)
    deals += fmt::format(
        R"({}{{"win":0,"bet_standard":10000,"events":[{},{{"type":"bet_finish"}}],"game":{{"freespins":0,"free_played":{}}}}})",
        deals.empty() ? "" : ",", spin, each.played);
  Visit("rose_gambit", deals);
  for (auto& each : cases) {
    Bet();
    ASSERT_TRUE(BetEnds());
    EXPECT_NEAR(Find("Window/Reels")->LocalScale().y, each.height, 0.001) << each.played;
  }
}

// Without a valid result the pick counts as lost.
TEST_F(RoseGambitTest, OneRoseIsCrownedAndItIsTheTappedOneOnlyIfTheServerSaysSo) {
  std::string deals;
  for (const char* result : {"1", "0", "null"})
    deals += (deals.empty() ? "" : ",") +
             BetOf(fmt::format(R"({},{{"type":"bonus_game","result":{}}})", spin, result));
  Visit("rose_gambit", deals);
  for (bool wins : {true, false, false}) {
    Bet();
    ASSERT_TRUE(Comes("Pick"));
    // The pick must still be open after half a minute without a tap.
    Pass(30);
    Tap("Pick/Bud2");
    Pass(0.5);
    int crowns = 0;
    for (int bud = 1; bud <= 5; ++bud) crowns += Find(fmt::format("Pick/Bud{}/Prize", bud)) != nullptr;
    EXPECT_EQ(crowns, 1);
    EXPECT_EQ(Find("Pick/Bud2/Prize") != nullptr, wins);
    ASSERT_TRUE(BetEnds());
    EXPECT_FALSE(Find("Pick"));
  }
}

}  // namespace

}  // namespace tidewheel::rose_gambit
