/*
 * Checks the money reel: what the coins on the main reels become once it stops, and which amounts
 * it carries in and out of free spins. Money reads the first three entries of the sixth reel's
 * data, and Flying counts the objects under the sky. Both are polled while a scripted bet runs, so
 * the tests follow the scene and not the server's answers.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::tulip_gale {

namespace {

using namespace testing;

class TulipGaleTest : public legacy::SampleTitleTest {
 protected:
  static constexpr const char* spin =
      R"({"type":"spin","result":[["C","L1","L2"],["H2","C","L4"],["L1","H3","C"],["H4","L2","L5"],["H5","L1","L2"]]})";
  // The positions are those of the C cells in spin that lie on the diagonal, and A6 is the middle
  // one of the three results.
  static constexpr const char* bonus =
      R"(,{"type":"bonus_game","bonus_symbol":"A6","bonus_pos":[[0,0],[1,1],[2,2]],"result":["A5","A6","A8"]})";
  static std::string Result(const std::string& more, int left) {
    return fmt::format(R"({{"win":0,"bet_standard":10000,"events":[{}{}],"game":{{"freespins":{}}}}})", spin,
                       more, left);
  }
  std::vector<std::string> Money() {
    std::vector<std::string> names = Find("Mill/Window/Reel6")->Get<legacy::Reel>()->GetInitialData();
    names.resize(3);  // that are seen
    return names;
  }
  size_t Flying() { return Find("Machine/Sky")->Children().size(); }
};

TEST_F(TulipGaleTest, CoinsFlyToTheMoneyReelAndBecomeWorthWhatItStopsAt) {
  Visit("tulip_gale", BetOf(std::string(spin) + bonus));
  Bet();
  ASSERT_TRUE(Comes("Mill/Lit"));
  const double began = Time::Now();
  for (double at : {0.5, 7.3}) {
    ASSERT_TRUE(Until([this] { return Flying() == 3; }));
    EXPECT_NEAR(Time::Now() - began, at, 0.1);
    // Two flights of three coins are expected, one coin for each bonus position. Waiting for an
    // empty sky keeps the second pass from meeting the first flight again.
    ASSERT_TRUE(Until([this] { return Flying() == 0; }));
  }
  EXPECT_THAT(Money(), ElementsAre("A5", "A6", "A8"));
  ASSERT_TRUE(Goes("Mill/Lit"));
  EXPECT_NEAR(Time::Now() - began, 8.8, 0.1);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Machine().GetSymbol(i, i)->Name(), "A6");
}

TEST_F(TulipGaleTest, TheMoneyReelHasHigherAmountsInFreeSpinsOnly) {
  Visit("tulip_gale",
        fmt::format(R"({{"run":[{},{},{}]}})", Result(R"(,{"type":"freespin_begin","times":2})", 2),
                    Result("", 1),
                    Result(R"(,{"type":"freespin_end","total_win":0},{"type":"bet_finish"})", 0)));
  EXPECT_THAT(Money(), ElementsAre("A1", "A2", "A3"));
  Bet();
  ASSERT_TRUE(Until([this] { return Money().at(0) == "A5"; }));
  SignIn();
  Enter("tulip_gale");
  // A return during free spins must bring the higher amounts at once, so nothing is awaited here.
  EXPECT_THAT(Money(), ElementsAre("A5", "A6", "A7"));
  ASSERT_TRUE(Until([this] { return Money().at(0) == "A1"; }));
  EXPECT_THAT(Money(), ElementsAre("A1", "A2", "A3"));
}

}  // namespace

}  // namespace tidewheel::tulip_gale
