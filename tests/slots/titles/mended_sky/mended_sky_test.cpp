/*
 * Checks a five-reel title for its landing times, its jackpot under clay covers, and the panels
 * around free spins. Spin puts a given column on the first reels and fixed ones on the rest, which
 * decides what the bet sets off. The tests then follow each show by the objects that come and go,
 * and measure its length in game time.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::mended_sky {

namespace {

using namespace testing;

class MendedSkyTest : public legacy::SampleTitleTest {
 protected:
  // With these columns in place of the first ones.
  static std::string Spin(std::string_view first, size_t count, std::string_view more = "") {
    constexpr const char* others[] = {R"(["H1","L1","L2"])", R"(["H2","L3","L4"])", R"(["H3","L5","L1"])",
                                      R"(["H4","L2","L5"])", R"(["H5","L1","L2"])"};
    std::string columns;
    // Reels below count get the given column, the others keep their own from the table. With a
    // count of 0 the given column is unused and may be empty.
    for (size_t i = 0; i < 5; ++i)
      columns += (i ? "," : "") + std::string(i < count ? first : std::string_view(others[i]));
    return fmt::format(R"({{"type":"spin","result":[{}]{}}})", columns, more);
  }
};

TEST_F(MendedSkyTest, WholeReelsOfScattersLetThePlayerWait) {
  Visit("mended_sky", BetOf(Spin(R"(["S","S","S"])", 2)) + "," + BetOf(Spin(R"(["S","S","L1"])", 2)));
  // Two whole reels of S make each later reel take 3.35 s. With an L1 in the last row they are not
  // whole, and the usual 0.35 s stays.
  for (const std::vector<double>& expected :
       {std::vector{0.0, 0.35, 3.7, 7.05, 10.4}, std::vector{0.0, 0.35, 0.7, 1.05, 1.4}}) {
    Bet();
    EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.15), expected));
    ASSERT_TRUE(BetEnds());
  }
}

TEST_F(MendedSkyTest, ClayOnThreeReelsWinsTheJackpotAndThenOpens) {
  // The win is five times the bet_standard, so at a bet of 10,000 it reads 50,000. Reels 0 and 2
  // open to H1 and H2, reel 1 isn't named and keeps its J, and reel 9 is reported.
  Visit(
      "mended_sky",
      fmt::format(
          R"({{"win":5000000,"bet_standard":1000000,"events":[{},{{"type":"score"}},{{"type":"bet_finish"}}]}})",
          Spin(
              R"(["J","J","L3"])", 3,
              R"(,"jackpot_reels":[0,1,2],"jackpot_win":5000000,"replace_reels":[0,2,9],"replace":["H1","H2","H3"])")));
  Game().SetOriginBet(10'000);
  Bet();
  ASSERT_TRUE(Comes("Covers/Cover3"));
  EXPECT_FALSE(Find("Covers/Cover4"));
  // The count must be seen at 0 first, so that the 8.5 s cover all of it.
  ASSERT_TRUE(Until([this] { return TextOf("Jackpot/Amount") == "0"; }));
  EXPECT_NEAR(SecondsOf([this] { return Until([this] { return TextOf("Jackpot/Amount") == "50,000"; }); }),
              8.5, 0.2);
  ASSERT_TRUE(Goes("Jackpot"));
  EXPECT_FALSE(Find("Covers/Cover1"));
  ASSERT_TRUE(BetEnds());
  std::string opened;
  for (int reel = 0; reel < 3; ++reel) opened += Machine().GetSymbol(reel, 1)->Name() + " ";
  EXPECT_EQ(opened, "H1 J H2 ");
  EXPECT_EQ(Game().Win(), 50'000);
  EXPECT_EQ(TakeErrors().size(), 1);  // there is no tenth reel
}

TEST_F(MendedSkyTest, ATapTakesThePanelsOfFreeSpinsAway) {
  const std::string begin = fmt::format(
      R"({{"win":0,"bet_standard":10000,"events":[{},{{"type":"freespin_begin","times":1,"replace_to_free_reels":[0,1,2]}}],
          "game":{{"freespins":1}}}})",
      Spin(R"(["S","S","S"])", 3));
  const std::string end = fmt::format(
      R"({{"win":0,"bet_standard":10000,"events":[{},{{"type":"freespin_end","total_win":0}},{{"type":"bet_finish"}}],
          "game":{{"freespins":0}}}})",
      Spin("", 0));
  const std::string run = fmt::format(R"({{"run":[{},{}]}})", begin, end);
  // The same run is played twice, once left alone and once tapped.
  Visit("mended_sky", run + "," + run);
  for (bool isTapped : {false, true}) {
    Bet();
    for (const char* panel : {"Screen/Won", "Screen/Total"}) {
      ASSERT_TRUE(Comes(panel));
      const double began = Time::Now();
      Pass(1);
      if (isTapped) Tap(std::string(panel) + "/Skip");
      ASSERT_TRUE(Goes(panel));
      // The tap comes after the one second passed above, so the panel has to leave at once;
      // untapped it stays 3.5 s.
      EXPECT_NEAR(Time::Now() - began, isTapped ? 1 : 3.5, 0.2) << panel;
    }
    ASSERT_TRUE(BetEnds());
  }
}

}  // namespace

}  // namespace tidewheel::mended_sky
