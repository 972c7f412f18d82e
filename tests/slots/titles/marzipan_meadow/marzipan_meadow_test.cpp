/*
 * Checks wild showers, reels that hold back, and banners, on a five-reel grid that Spin writes and
 * the tests extend with further fields. A shower covers cells with wilds before the lines are
 * shown, so the tests read the symbols by At after the dusk or the bet has ended. One test plays
 * twenty showers in a row to see both ways they come and to catch objects that stay behind.
 */
#include "slots/legacy/machine/symbol.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::marzipan_meadow {

namespace {

using namespace testing;

class MarzipanMeadowTest : public legacy::SampleTitleTest {
 protected:
  // The second argument fills row 2 of reel 1. With "S" there, it joins the S at [0,0] as a second
  // scatter; by default it is the A3 that a shower covers.
  static std::string Spin(const char* more = "", const char* secondReel = "A3") {
    return fmt::format(
        R"({{"type":"spin","result":[["S","B1","B2","A1"],["B1","B2","{}","A1"],["B3","B2","A4","A4"],["A1","A2","A3","B1"],
              ["B1","B2","B3","B4"]]{}}})",
        secondReel, more);
  }
  // The line passes through [1,2], one of the three covered cells, so a win has to light the wild
  // there.
  static constexpr const char* showerOfThree =
      R"(,"cover_wild_pos":[[1,2],[2,0],[3,3]],"replace_symbols":["W","W","W"],"win":10000,"lines":[[[0,1],[1,2],[2,1]]])";
  // Of the title. A symbol counts as one, for it makes its looks when they are first needed.
  static size_t CountObjects() {
    size_t count = 0;
    for (const Object* each : World::Get().ActiveScene().Roots()) count += SizeOf(*each);
    return count;
  }
  static size_t SizeOf(const Object& object) {
    size_t size = 1;
    // Stops at a symbol without looking at its children, or looks made late would pass for
    // leftovers.
    if (object.Get<legacy::Symbol>()) return size;
    for (const Object* each : object.Children()) size += SizeOf(*each);
    return size;
  }
  std::string At(int reel, int row) { return Machine().GetSymbol(reel, row)->Name(); }
};

TEST_F(MarzipanMeadowTest, TwoScattersHoldEachFurtherReelBack) {
  Visit("marzipan_meadow", BetOf(Spin("", "S")));
  Bet();
  // The third reel is due 3.35 s after the second, at 0.35 + 3.35 = 3.7, and the others follow at
  // the same distance.
  EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.03), {0., 0.35, 3.7, 7.05, 10.4}));
}

TEST_F(MarzipanMeadowTest, AShowerComesOffTheRainbowOrOneByOneAndLeavesNothingBehind) {
  std::string showers = BetOf(Spin(showerOfThree), 10'000);
  for (int i = 1; i < 20; ++i) showers += "," + BetOf(Spin(showerOfThree), 10'000);
  Visit("marzipan_meadow", showers);
  std::map<bool, double> seconds;  // by whether it came off the rainbow
  size_t objects = 0;
  for (int shower = 1; shower <= 20; ++shower) {
    Bet();
    ASSERT_TRUE(Comes("Shower"));
    const double began = Time::Now() - 0.5;
    ASSERT_TRUE(Comes("Dusk"));
    Pass(0.6);
    // Thrown wilds are on the machine by now, 0.6 s into the dusk; if there are none, the shower
    // came off the rainbow.
    const bool isRainbow = !Find("Machine/Thrown");
    ASSERT_TRUE(Goes("Dusk"));
    seconds[isRainbow] = Time::Now() - began;
    EXPECT_EQ(At(1, 2) + At(2, 0) + At(3, 3), "WWW");
    ASSERT_TRUE(BetEnds());
    // Counted only after three showers, when things made at first use and then kept should exist,
    // and compared with the count after twenty.
    if (shower == 3) objects = CountObjects();
  }
  // Both keys have to be there, so each way must have come up at least once in the twenty.
  EXPECT_THAT(seconds,
              UnorderedElementsAre(Pair(true, DoubleNear(7.8, 0.1)), Pair(false, DoubleNear(8, 0.1))));
  EXPECT_EQ(CountObjects(), objects);
}

TEST_F(MarzipanMeadowTest, ALineLightsTheWildThatCoversItsCell) {
  Visit("marzipan_meadow", BetOf(Spin(showerOfThree), 10'000));
  Bet();
  ASSERT_TRUE(BetEnds());
  EXPECT_TRUE(Find("Machine/Win/W"));
  EXPECT_FALSE(Find("Machine/Win/A3"));
}

TEST_F(MarzipanMeadowTest, CellsWithoutAWildOfTheirOwnStayAsTheyAre) {
  // Three cells but one wild: [1,2] gets it, [2,0] keeps its B3, and reel 9 doesn't exist.
  Visit("marzipan_meadow", BetOf(Spin(R"(,"cover_wild_pos":[[1,2],[2,0],[9,0]],"replace_symbols":["W"])")));
  Bet();
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(At(1, 2) + At(2, 0), "WB3");
}

TEST_F(MarzipanMeadowTest, BannersCountWhatTheBetHasWonAndTheJackpot) {
  const std::string begin = fmt::format(
      R"({{"win":10000,"bet_standard":10000,"events":[{},{{"type":"score"}},{{"type":"freespin_begin","times":1,"scatter_pos":[[0,0]]}}],"game":{{"freespins":1}}}})",
      Spin(R"(,"win":10000)"));
  const std::string end = BetOf(
      Spin() +
          R"(,{"type":"jackpot","result":"major","jackpot_win":500000},{"type":"score"},{"type":"freespin_end"})",
      500'000);
  Visit("marzipan_meadow", fmt::format(R"({{"run":[{},{}]}})", begin, end));
  Bet();
  ASSERT_TRUE(Comes("Begin"));
  EXPECT_EQ(TextOf("Begin/Amount"), "1");
  EXPECT_NEAR(SecondsOf([&] { return Goes("Begin"); }), 3, 0.1);
  ASSERT_TRUE(Comes("Jackpot"));
  EXPECT_EQ(TextOf("Jackpot/Sign/Title"), "MAJOR");
  Pass(7.7);
  EXPECT_EQ(TextOf("Jackpot/Amount"), "1,000,000");
  ASSERT_TRUE(Comes("End"));
  Pass(3.6);
  // The end banner adds both bets: 10,000 and 500,000 make 510,000, shown as 1,020,000 since the
  // bet is twice the bet_standard.
  EXPECT_EQ(TextOf("End/Amount"), "1,020,000");
  ASSERT_TRUE(BetEnds());
}

}  // namespace

}  // namespace tidewheel::marzipan_meadow
