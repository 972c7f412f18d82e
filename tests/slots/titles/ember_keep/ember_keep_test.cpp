/*
 * Checks when the reels land, where the dragon stands and how the hoard is counted, with results
 * dealt beforehand. Covered builds a spin with a dragon on the third reel, and each test puts such
 * spins into bets, plays them and looks at the scene at set times.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::ember_keep {

namespace {

using namespace testing;

class EmberKeepTest : public legacy::SampleTitleTest {
 protected:
  // A spin whose third reel has a scatter, beneath the dragon that covers it.
  static std::string Covered(const char* secondReel, const char* more = "") {
    // The gaps take the third symbol of the second reel, a scatter or not, and further members of
    // the event.
    return fmt::format(
        R"({{"type":"spin","result":[["S","B1","B2","A1"],["B1","B2","{}","A1"],["B3","B2","A4","S"],["A1","A2","A3","B1"],
              ["B1","B2","B3","W"]],"wild_reels":[2]{}}})",
        secondReel, more);
  }
  std::string RowsOfTheDragon() {
    std::string rows;
    for (int row = 1; row <= 4; ++row) rows += Find(fmt::format("D/Row{}", row)) ? 'x' : '-';
    return rows;
  }
};

TEST_F(EmberKeepTest, ACoveredReelLandsWithTheOneBeforeItAndHasNoScatter) {
  // Two open scatters make the last two reels wait 3 s longer each: 3.7 is 0.35 + 3 + 0.35. With
  // A3 only the first reel has one. If the covered scatter counted, that case would wait too.
  struct {
    const char* secondReel;
    std::vector<double> landings;
  } cases[] = {{"S", {0, 0.35, 0.35, 3.7, 7.05}}, {"A3", {0, 0.35, 0.35, 0.7, 1.05}}};
  Visit("ember_keep", BetOf(Covered("S")) + "," + BetOf(Covered("A3")));
  for (auto& each : cases) {
    Bet();
    EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.03), each.landings));
    ASSERT_TRUE(BetEnds());
  }
}

TEST_F(EmberKeepTest, AnAnnouncedDragonIsThereBeforeTheResultAndShowsOnlyWhatHasWon) {
  // Announces dragons for the next spin on reel 3, which is Reel4 by name, and on reel 7, which
  // does not exist and must only give an error.
  const std::string before = fmt::format(
      R"({{"win":0,"events":[{},{{"type":"bet_finish"}}],"game":{{"freespins":0,"next":{{"wild_reels":[3,7]}}}}}})",
      Covered("A3"));
  const std::string after =
      BetOf(Covered("A3", R"(,"win":10000,"lines":[[[0,1],[1,1],[2,1]],[[0,1],[1,2],[2,2]]])"), 10'000);
  Visit("ember_keep", fmt::format(R"({{"run":[{},{}]}})", before, after));
  Bet();
  ASSERT_TRUE(BetEnds());
  Bet();
  Pass(0.5);
  EXPECT_TRUE(Find("Reel4/Floating/D"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no reel 7")));
  ASSERT_TRUE(BetEnds());
  EXPECT_TRUE(Find("Reel4/Floating/D"));
  // The lines cross the third reel in rows 1 and 2 from zero, which are Row2 and Row3.
  EXPECT_EQ(RowsOfTheDragon(), "-xx-");
  Bet();
  Pass(0.5);
  EXPECT_FALSE(Find("D"));
}

TEST_F(EmberKeepTest, TheHoardIsCountedAtThePlayersBet) {
  Visit("ember_keep", BetOf(Covered("A3") + R"(,{"type":"jackpot","win":800000},{"type":"score"})", 800'000));
  // Twice the 800,000 of the deal, already before the bet.
  EXPECT_EQ(TextOf("Hoard/Amount"), "1,600,000");
  Bet();
  ASSERT_TRUE(Comes("HoardWon"));
  const double came = Time::Now();
  Pass(1.6);
  EXPECT_EQ(TextOf("HoardWon/Amount"), "1,600,000");
  ASSERT_TRUE(Goes("HoardWon"));
  EXPECT_NEAR(Time::Now() - came, 3.5, 0.1);
}

}  // namespace

}  // namespace tidewheel::ember_keep
