/*
 * Plays scripted server replies through a six-reel title and checks what the screen shows at given
 * moments. Spin writes the reply for one bet, Visit enters the title with one or more of them in a
 * row, and Bet starts the next. The tests then move time on with Pass or wait with Comes and
 * BetEnds, so a check holds only for the moment the steps before it have reached. The grid is the
 * same in all tests, and the cells named in the events refer to it.
 */
#include "tests/slots/titles/common/rolling_strips.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::inkbrush_panda {

namespace {

using namespace testing;

// Names before this index are skipped on each strip, so that a long row which was already rolling
// isn't taken for a new one.
constexpr size_t longestRow = 11;

class InkbrushPandaTest : public legacy::SampleTitleTest {
 protected:
  // Scrolls on the first two reels, and seals on the fifth.
  static std::string Spin(const char* events = "",
                          const char* stacks = R"("stack_symbol":"D2","stack_reels":[0])") {
    // Doubled braces are literal to fmt; the two single pairs take the stack fields and further
    // events. Cells are [reel, row], so [3,3] is the W. The J fills reel 4 and ends reel 5, which
    // makes five seals.
    return fmt::format(
        R"({{"win":0,"bet_standard":10000,{},"events":[{{"type":"spin","result":[["S","B1","D2","D2"],
        ["B1","S","B3","B1"],["B3","B2","B4","B5"],["B1","B2","B3","W"],["J","J","J","J"],["B1","B2","B3","J"]]}}{},
        {{"type":"bet_finish"}}]}})",
        stacks, events);
  }
  std::string OnStage() {
    std::string names;
    if (Find("Machine/Win")) {
      for (legacy::Symbol* each : Find("Machine/Win")->GetAllInChildren<legacy::Symbol>())
        names += each->Name() + " ";
    }
    return names;
  }
  int Seals() {
    int seals = 0;
    for (const Ref<legacy::Reel>& reel : Machine().Reels())
      seals += std::ranges::count(reel->GetVisibleSymbols(), "J", &legacy::Symbol::Name);
    return seals;
  }
};

TEST_F(InkbrushPandaTest, TwoScrollsHoldEachFurtherReelBack) {
  Visit("inkbrush_panda", Spin());
  // The third landing is due at 0.35 + 1.35 - 0.18 = 1.52, and those after it follow at 1.35 s
  // each.
  Bet();
  // 1.35 s from each to the next. They also run faster, and so land 0.18 s sooner than they would.
  EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.03), {0., 0.35, 1.52, 2.87, 4.22, 5.57}));
}

TEST_F(InkbrushPandaTest, OnlyTheStackedSymbolRollsByInLongRows) {
  Visit("inkbrush_panda", Spin() + "," + Spin("", R"("stack_symbol":"J","stack_reels":[2,4])"));
  legacy::RollingStrips strips(Machine());
  for (const std::string expected : {"D2||||| ", "|J|J|J|J|J "}) {
    std::map<size_t, std::set<std::string>> high;  // by reel
    size_t reel = 0;
    Bet();
    // The strips are numbered in the order in which Look hands them over, so it has to be asked in
    // each frame and the reels must come from left to right.
    while (IsBetting()) {
      Pass(1 / 60.);
      for (const auto& names : strips.Look()) {
        for (size_t i = longestRow; i < names.size(); ++i) {  // one may have begun before
          if (names[i][0] == 'D' || names[i] == "J") high[reel].insert(names[i]);
        }
        ++reel;
      }
    }
    std::string text;
    for (size_t i = 0; i < 6; ++i) {
      for (const std::string& each : high[i]) text += each;
      text += i < 5 ? "|" : " ";
    }
    EXPECT_EQ(text, expected);
  }
}

TEST_F(InkbrushPandaTest, LinesShowTogetherAndThenInTurnUntilTheNextSpin) {
  // The first line covers the B1 at [0,1] and the B1 at [1,0], the second the B3 at [2,0] and the
  // W at [3,3]. Only the second has a multiplier above 1, so X2 tells the two apart.
  Visit("inkbrush_panda", Spin(R"(,{"type":"win_lines","result":{"lines":[
      {"positions":[[0,1],[1,0]],"pays":1000,"multiplier":1},{"positions":[[2,0],[3,3]],"pays":1000,"multiplier":2}]}})"));
  Bet();
  ASSERT_TRUE(BetEnds());
  Pass(0.2);
  EXPECT_EQ(OnStage(), "B1 B1 ");
  EXPECT_FALSE(Find("Win/W/Look/X2"));
  Pass(2.1);
  EXPECT_EQ(OnStage(), "B3 W ");
  EXPECT_TRUE(Find("Win/W/Look/X2"));
  Pass(2.1);
  EXPECT_EQ(OnStage(), "B1 B1 B3 W ");
  Bet();
  Pass(0.5);
  EXPECT_EQ(OnStage(), "");
}

TEST_F(InkbrushPandaTest, OneTapOpensASealAndAllBecomeAnotherSymbol) {
  // Reel 2 holds no J, so its entry is reported and its 5000 never reaches the amount. The 1000 of
  // reel 4 reads 2,000, as the bet here is twice the bet_standard.
  Visit("inkbrush_panda", Spin(R"(,{"type":"jackpot","result":{"back_symbol":"B2","select_result":[
      {"reel":2,"other_prizes":[],"select_prize":"mini","pays":5000},
      {"reel":4,"other_prizes":["grand","MEGA","maxi"],"select_prize":"mini","pays":1000}]}})"));
  Bet();
  ASSERT_TRUE(Comes("PickFrame"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("nothing to pick on reel 2")));
  EXPECT_EQ(OnStage(), "J J J J ");
  EXPECT_EQ(Seals(), 5);
  EXPECT_TRUE(Find("PickFrame/Hint"));
  Tap("Win/J/Look/Pick");
  Pass(0.1);
  EXPECT_FALSE(Find("PickFrame/Hint"));
  for (const char* prize : {"GRAND", "MEGA", "maxi"}) EXPECT_TRUE(Shows(prize)) << prize;
  ASSERT_TRUE(Comes("Jackpot"));
  Pass(5.1);
  EXPECT_EQ(TextOf("Jackpot/Amount"), "2,000");
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Seals(), 0);
  // This J lay outside the picked reel and has to change as well.
  EXPECT_EQ(Machine().GetSymbol(5, 3)->Name(), "B2");
}

}  // namespace

}  // namespace tidewheel::inkbrush_panda
