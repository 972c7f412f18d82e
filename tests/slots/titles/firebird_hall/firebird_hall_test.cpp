/*
 * Plays scripted bets with free spins and checks the row of places that holds their multipliers.
 * Result writes one server answer, a test strings several of them into a run, and Slot reads back
 * what a place of the row shows. The first test follows the row while it fills, is used up and
 * dims; the second leaves in the middle of the free spins and enters again.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::firebird_hall {

namespace {

using namespace testing;

class FirebirdHallTest : public legacy::SampleTitleTest {
 protected:
  static constexpr const char* reels =
      R"("type":"spin","result":[["S5","B1","B2"],["S2","B1","B3"],["S5","A3","B4"],["S3","B2","B5"],["A5","B1","B2"]])";
  // `spin` goes inside the spin event and `more` behind it, so each is either empty or begins with
  // a comma. `left` is the number of free spins after this result.
  static std::string Result(const std::string& spin, int left, const char* more = "", int win = 0) {
    return fmt::format(R"({{"win":{},"bet_standard":10000,"events":[{{{}{}}}{}],"game":{{"freespins":{}}}}})",
                       win, reels, spin, more, left);
  }
  // What a place of the row shows: its text, with "-" where it is dimmed; nothing while it is empty.
  std::string Slot(int number) {
    const std::string slot = fmt::format("Slot{}", number);
    std::string text = TextOf(slot + "/Mul/Text") + TextOf(slot + "/Win/Text");
    return Find(slot)->Get<AlphaGroup>()->GetAlpha() < 1 ? "-" + text : text;
  }
  static constexpr const char* freeBegin = R"(,{"type":"freespin_begin","times":4})";
  static constexpr const char* freeEnd = R"(,{"type":"freespin_end","total_win":0},{"type":"bet_finish"})";
};

// The held symbols are S5, S2, S5 and S3 on reels 0 to 3, yet the row has to fill as ×2, ×3, ×5,
// ×5, one place a second.
TEST_F(FirebirdHallTest, HeldFeathersMultiplyTheFreeSpinsTheSmallestFirst) {
  Visit("firebird_hall",
        fmt::format(R"({{"run":[{},{},{}]}})",
                    Result(R"(,"sticky_symbols":[[0,0],[1,0],[2,0],[3,0]],"init_collected":4,
                              "rounds":[{"respin_times":1,"respin":[[],[],[],[],["B1","B2","B3"]],"sticky_symbols":[]}])",
                           2, freeBegin),
                    Result(R"(,"win":500,"multiplier":2,"remain_free_multiplier":[3,5,5])", 1, "", 500),
                    Result(R"(,"win":0,"multiplier":3,"remain_free_multiplier":[5,5])", 0, freeEnd)));
  Game().SetOriginBet(10'000);
  Bet();
  std::vector<double> times;
  for (const char* each : {"×2", "×3", "×5", "×5"}) {
    ASSERT_TRUE(Until([&] { return Slot(static_cast<int>(times.size()) + 1) == each; }));
    // The first entry is an absolute time and the later ones are counted from it, so it may be set
    // to 0 only after the loop.
    times.push_back(Time::Now() - (times.empty() ? 0 : times[0]));
  }
  times[0] = 0;
  EXPECT_THAT(times, Pointwise(DoubleNear(0.05), std::vector{0.0, 1.0, 2.0, 3.0}));

  ASSERT_TRUE(Comes("FreeWin"));
  Pass(1.2);
  // The win of 500 at ×2 is first shown as 250 and then as the product.
  EXPECT_EQ(TextOf("FreeWin"), "250");
  ASSERT_TRUE(Until([this] { return TextOf("FreeWin") == "500"; }, 2));
  ASSERT_TRUE(Until([this] { return Slot(1) == "500"; }, 2));
  ASSERT_TRUE(Until([this] { return Slot(2) == "-×3"; }));
  EXPECT_EQ(Slot(3), "×5");
}

TEST_F(FirebirdHallTest, WhoComesBackGoesOnWithTheFirstMultiplierThatIsLeft) {
  const std::string won = R"(,"win":500,"multiplier":5,"remain_free_multiplier":[5])";
  Visit("firebird_hall",
        fmt::format(R"({{"run":[{},{},{}]}})", Result(R"(,"remain_free_multiplier":[5,5])", 2, freeBegin),
                    Result(won, 1, "", 500), Result(won, 0, freeEnd, 500)));
  Game().SetOriginBet(10'000);
  Bet();
  // Leaving has to wait until the first result, with its 2 free spins, has arrived; otherwise
  // there would be nothing to come back to.
  ASSERT_TRUE(Until([this] { return Game().SpinResult().FreeSpins() == 2; }));
  SignIn();
  Enter("firebird_hall");
  ASSERT_TRUE(Until([this] { return Slot(1) == "×5" && Slot(2) == "×5"; }));
  ASSERT_TRUE(Until([this] { return Slot(1) == "500"; }));
  EXPECT_EQ(Slot(2), "×5");
}

}  // namespace

}  // namespace tidewheel::firebird_hall
