/*
 * Plays scripted server results on the title and checks what the player then sees: landing times,
 * the resting place of the cash plate, announced free spins and wilds that stay. The fixture's
 * Spin builds one spin event, which the tests wrap into single bets or into a run of free games.
 * Visit has to come before Bet, and SignIn followed by Enter plays a player who returns in
 * mid-run.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::midnight_lap {

namespace {

using namespace testing;

class MidnightLapTest : public legacy::SampleTitleTest {
 protected:
  static std::string Spin(bool isBetweenPlates, const char* more = "") {
    return fmt::format(
        R"({{"type":"spin","result":[["S","A1","B2"],["A2","B1","B3"],["S","A3","B4"],["A4","B2","B5"],["A5","B1","B2"]],
             "fast_cash":["C1","MINI","C5"],"fast_cash_offset":{}{}}})",
        isBetweenPlates, more);
  }
};

TEST_F(MidnightLapTest, TheCashReelStopsLastAndLightsUpWhereAPlatePays) {
  Visit("midnight_lap", BetOf(Spin(true)) + "," + BetOf(Spin(false)));
  const legacy::Reel& cash = *Machine().Reels()[5];
  std::vector<float> heights;  // of the plate in the middle
  for (bool pays : {false, true}) {
    Bet();
    EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.03), std::vector{0.0, 0.35, 0.7, 1.05, 1.4, 1.75}));
    ASSERT_TRUE(BetEnds());
    EXPECT_EQ(Find("Cash/Lit") != nullptr, pays);
    heights.push_back(cash.GetSymbol(1)->GetObject().Position().y);
  }
  const float cell = cash.CellCenter(1).y - cash.CellCenter(0).y;
  // The result between plates comes first, so the middle plate rests half a cell away from where
  // the paying one does. Dividing by the signed distance of two cells checks the direction as well
  // as the size.
  EXPECT_NEAR((heights[1] - heights[0]) / cell, 0.5, 0.01);
}

TEST_F(MidnightLapTest, FreeSpinsAreCountedAlsoWhereOnlyTheGameTellsHowMany) {
  auto result = [](const std::string& event, int left) {
    return fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{},{{"type":"{}"}}],"game":{{"freespins":{}}}}})",
        Spin(true), event, left);
  };
  Visit("midnight_lap", fmt::format(R"({{"run":[{},{},{}]}})", result("freespin_begin", 2),
                                    result("more_freespin", 4), result("score", 3)));
  Bet();
  // The first result leaves 2 games, so 2 are announced. One of them is played, which would leave
  // 1, but the second result says 4, so 3 were added. The third goes from 4 to 3 and adds nothing.
  for (const char* times : {"2", "3"}) {
    ASSERT_TRUE(Comes("FreeAdd"));
    Pass(1);
    EXPECT_EQ(TextOf("FreeAdd/Amount"), times);
    ASSERT_TRUE(Goes("FreeAdd"));
  }
}

TEST_F(MidnightLapTest, WildsStayInFreeSpinsAlsoForWhoComesBack) {
  auto result = [](const std::string& events, int left) {
    return fmt::format(R"({{"win":0,"bet_standard":10000,"events":[{}],"game":{{"freespins":{}}}}})", events,
                       left);
  };
  const char* held = R"(,"sticky_symbols":[[1,0],[2,1]],"all_sticky_symbols":[[1,0],[2,1]])";
  const std::string end = R"(,{"type":"freespin_end","total_win":0},{"type":"bet_finish"})";
  Visit("midnight_lap", fmt::format(R"({{"run":[{},{},{}]}})",
                                    result(Spin(true) + R"(,{"type":"freespin_begin","times":2})", 2),
                                    result(Spin(true, held), 1), result(Spin(true) + end, 0)));
  auto isHeld = [this] { return Find("Reel2/Floating/W") && Find("Reel3/Floating/W"); };
  Bet();
  ASSERT_TRUE(Until([this] { return Find("Reel2/Floating/A2") != nullptr; }));
  Pass(0.5);
  SignIn();
  Enter("midnight_lap");
  ASSERT_TRUE(Until(isHeld));
  ASSERT_TRUE(BetEnds());
  EXPECT_TRUE(isHeld());
  Bet();
  Pass(0.5);
  // The wilds outlast the end of the run and go when the next bet starts.
  EXPECT_FALSE(Find("Reel2/Floating/W") || Find("Reel3/Floating/W"));
}

}  // namespace

}  // namespace tidewheel::midnight_lap
