/*
 * Tests one game from its symbol filter up to whole bets. Spin writes a result of six reels,
 * PlayBet enters the game with it and starts the bet, and Laid finds what has been put over the
 * reels. The tests cover held reels, poured beer, tall glasses, plums that outlast a new sign-in,
 * and the wheel. The last one sends damaged events and asks only that each bet ends with its reels
 * at rest and no window left open.
 */
#include "account/levels/current_user_level_exp.h"
#include "slots/titles/hedgehog_arms/symbol_filter.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::hedgehog_arms {

namespace {

using namespace testing;

// Each entry of a chain is reel, row, width and height. In the first case reel 1 shows only the
// S&P_1 part in row 0, so its height is 1, and reel 2 has its symbol in rows 2 and 3, which do not
// touch it, so the chain ends. In the second the first reel has none, so the chain is empty.
TEST(SymbolFilter, TheChainLeadsFromTheFirstReelAsFarAsOneTouchesTheNext) {
  using Chain = std::vector<IntVector4>;
  struct {
    Layout result;
    Chain chain;
  } cases[] = {
      {{{"S&P", "S&P_1", "A", "A"}, {"S&P_1", "A", "A", "A"}, {"A", "A", "S&P", "S&P_1"}, {"A", "A", "S&P"}},
       {{0, 0, 1, 2}, {1, 0, 1, 1}}},
      {{{"A", "A"}, {"S&P", "S&P_1"}, {"S&P", "S&P_1"}}, {}},
      {{{"A", "S&P", "S&P_1"}, {"A", "A", "S&P"}, {"A", "S&P", "S&P_1"}},
       {{0, 1, 1, 2}, {1, 2, 1, 2}, {2, 1, 1, 2}}},
  };
  // {1, 2} is the size of a whole symbol. In the last case reel 1 has just S&P in its last row and
  // still counts as two high, reaching below the layout.
  for (const auto& each : cases)
    EXPECT_EQ(AdjcentRectsFromLeftToRight("S&.*", each.result, {1, 2}), each.chain);
}

class HedgehogArmsTest : public legacy::SampleTitleTest {
 protected:
  // The members before the result, and those after it.
  static std::string Spin(std::string_view before, std::string_view after = "") {
    // `before` has to end with a comma and `after` to begin with one, when they are not empty. The
    // order matters to the tests, since expect_reels works only ahead of the result.
    return fmt::format(
        R"({{"type":"spin",{}"result":[["A1","B1","B2"],["A2","B3","B4"],["A3","B5","B1"],["A4","B2","B3"],["A5","B4","B5"],
             ["B1","B2","B3"]]{}}})",
        before, after);
  }
  void PlayBet(const std::string& events) {
    Visit("hedgehog_arms", BetOf(events));
    Bet();
  }
  // What lies over the reels, by its name, or by where it is.
  std::vector<Object*> Laid(std::string_view collection) {
    std::vector<Object*> laid;
    for (Object* each : Find(collection)->Children()) {
      // Children that are switched off do not count as laid.
      if (each->IsActiveInTree()) laid.push_back(each);
    }
    return laid;
  }
  std::string NamesOfPlums() {
    std::string names;
    for (Object* each : Laid("Reels/Plums")) names += each->Name() + " ";
    return names;
  }
};

TEST_F(HedgehogArmsTest, OnlyWhatIsExpectedBeforeTheResultHoldsReelsBack) {
  const std::string waits = BetOf(Spin(R"("expect_reels":[4,5],)")),
                    late = BetOf(Spin("", R"(,"expect_reels":[4,5])"));
  // The first two bets are timed below; the third repeats the first to look at the reels while
  // they are held.
  Visit("hedgehog_arms", waits + "," + late + "," + waits);
  using Seconds = std::vector<double>;
  // Without holding, the reels land 0.35 s apart. With it, two of the gaps grow to 1.05 s, so the
  // last reel lands at 3.15 s instead of 1.75 s.
  for (const Seconds& landings : {Seconds{0, 0.35, 0.7, 1.75, 2.8, 3.15}, {0, 0.35, 0.7, 1.05, 1.4, 1.75}}) {
    Bet();
    EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.09), landings));
    ASSERT_TRUE(BetEnds());
  }
  Bet();
  for (int reel : {4, 5}) {
    // Objects are named from 1 and Reels() counts from 0: for 4 this is Reel5, which still spins
    // after Reels()[3] has landed.
    ASSERT_TRUE(Comes(fmt::format("Reel{}/Expectation", reel + 1)));
    EXPECT_FALSE(Machine().Reels()[reel - 1]->IsSpinning());
    EXPECT_TRUE(Machine().Reels()[reel]->IsSpinning());
  }
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HedgehogArmsTest, BeerIsPouredOverOneReelAfterTheOtherAndStaysUntilTheNextSpin) {
  PlayBet(Spin("", R"(,"wild_reels":[1,4],"lines":[[[0,1],[1,1],[2,1]]])"));
  double before = 0;
  for (size_t poured = 0; int reel : {1, 4}) {
    ASSERT_TRUE(Comes("Host/Pouring"));
    // Pouring starts before the beer lies on the reel, so at this point only the earlier reels are
    // covered.
    EXPECT_EQ(Laid("Reels/Beer").size(), poured);
    ASSERT_TRUE(Until([&] { return Laid("Reels/Beer").size() > poured; }));
    EXPECT_NEAR(Laid("Reels/Beer")[poured++]->Position().x, Machine().Reels()[reel]->CellCenter(0).x, 0.01);
    // There is no earlier pouring to measure from on the first pass.
    if (before > 0) EXPECT_NEAR(Time::Now() - before, 2.22, 0.05);
    before = Time::Now();
  }
  ASSERT_TRUE(BetEnds());
  // A poured reel gives D instead of its own symbols, while reel 2 beside it keeps the B5 that was
  // sent.
  EXPECT_EQ(Machine().GetSymbol(1, 2)->Name(), "D");
  EXPECT_EQ(Machine().GetSymbol(2, 1)->Name(), "B5");
  Bet();
  Pass(0.1);
  EXPECT_THAT(Laid("Reels/Beer"), IsEmpty());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HedgehogArmsTest, AWildOnATallGlassLeavesItWhole) {
  PlayBet(R"({"type":"spin","result":[["S&P","S&P_1","B2"],["A2","B3","B4"],["A3","B5","B1"],["A4","B2","B3"],
             ["A5","B4","B5"],["B1","B2","B3"]],"wild_stickys":[[0,0],[1,1]]})");
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Laid("Reels/Mats").size(), 2);
  // Both rows of the glass on reel 0 still give S&P although a wild was laid on row 0. On reel 1,
  // where there is no glass, the wild replaces B3.
  for (auto [reel, row, name] : {std::tuple(0, 0, "S&P"), {0, 1, "S&P"}, {1, 1, "W"}}) {
    const legacy::Symbol* symbol = Machine().GetSymbol(reel, row);
    ASSERT_TRUE(symbol) << reel << row;
    EXPECT_EQ(symbol->Name(), name);
  }
}

TEST_F(HedgehogArmsTest, ThePlumBeerIsBackForWhoComesBackIntoFreeSpins) {
  const char* plums = R"("purple_stickys":[[2,0],[2,1],[3,2]])";
  const std::string begin =
      fmt::format(R"({{"type":"freespin_begin","times":1,"scatters":[[0,0]],{}}})", plums);
  // The plums stand in the event and also in "game", the state that goes with the result.
  const std::string first =
      fmt::format(R"({{"win":0,"bet_standard":10000,"events":[{},{}],"game":{{"freespins":1,{}}}}})",
                  Spin("", R"(,"wild_stickys":[[1,1]])"), begin, plums);
  const std::string last = fmt::format(
      R"({{"win":1500,"bet_standard":10000,"events":[{},{{"type":"freespin_end","total_win":0}},{{"type":"bet_finish"}}]}})",
      Spin(""));
  Visit("hedgehog_arms", fmt::format(R"({{"run":[{},{}]}})", first, last));
  const float exp = Get<account::CurrentUserLevelExp>().ExpPercentage();
  Bet();
  ASSERT_TRUE(Comes("Cheers/Notice"));
  EXPECT_GT(Get<account::CurrentUserLevelExp>().ExpPercentage(), exp);
  EXPECT_EQ(TextOf("Cheers/Notice"), "1 FREE SPINS");
  // Leaves after the first result, with one free spin still to play.
  SignIn();
  Enter("hedgehog_arms");
  ASSERT_TRUE(Until([&] { return NamesOfPlums() == "Half Whole Half "; }, 5));
  EXPECT_TRUE(Find("Fireflies"));
  ASSERT_TRUE(Comes("Closing/Notice"));
  // The amount follows the result's win of 1500, doubled at the player's bet, although the event's
  // own total_win is 0.
  EXPECT_EQ(TextOf("Closing/Notice"), "You have won 3,000!");
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(NamesOfPlums(), "");
  EXPECT_FALSE(Find("Fireflies"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HedgehogArmsTest, CoinsAreShownAtThePlayersBet) {
  const std::string wheel =
      R"({"type":"wheel_game","rounds":[{"result":"A7_additional","count":7000},{"result":"more_wilds","count":2}]})";
  Visit("hedgehog_arms",
        BetOf(Spin("", R"(,"win":5000,"last_win":5000)") + "," + wheel + R"(,{"type":"score"})", 12'000));
  Bet();
  ASSERT_TRUE(Comes("BarrelWheel/Window"));
  // Before the wheel turns, only the spin's 5000 has been paid, as 10,000. The wheel's 7000 adds
  // 14,000, which makes the 24,000 at the end.
  EXPECT_EQ(Game().Win(), 10'000);
  // Only coins are converted to the player's bet; the count of 2 wilds is shown as sent.
  for (const char* shown : {"14,000 WIN!", "2 more wilds"}) {
    Pass(2);
    Tap("Wheel/Rim");
    ASSERT_TRUE(Until([&] { return Shows(shown); })) << shown;
    // The message has to go before the next tap, or the wheel would not be ready for its second
    // round.
    ASSERT_TRUE(Until([&] { return !Shows(shown); }));
  }
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().Win(), 24'000);
  EXPECT_FALSE(Find("BarrelWheel/Window"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HedgehogArmsTest, WhateverIsWrongWithAnEventTheBetIsSettled) {
  // Among these are a spin without a result, reels and cells outside the machine, empty lists, a
  // wheel without rounds or with an unknown prize, and events without their members.
  const std::string events[] = {
      R"({"type":"spin"})",
      Spin(R"("expect_reels":[4,5,6,7,8],)", R"(,"wild_reels":[],"wild_stickys":[],"lines":[])"),
      Spin("", R"(,"wild_reels":[9,-1],"wild_stickys":[[9,9],[1,7]],"lines":[[[8,8]]])"),
      Spin("") + R"(,{"type":"wheel_game"},{"type":"wheel_game","rounds":[]})",
      Spin("") + R"(,{"type":"wheel_game","rounds":[{"result":"nothing","count":1},{}]})",
      Spin("") +
          R"(,{"type":"more_freespin"},{"type":"freespin_begin"},{"type":"freespin_end"},{"type":"bonus_game"})",
      Spin("") +
          R"(,{"type":"freespin_begin","scatters":[[9,9]],"purple_stickys":[[9,9]]},{"type":"freespin_end"})",
  };
  std::string bets;
  // One bet for each entry in the same order, so the loop below can name the entry that failed.
  for (const std::string& each : events) bets += (bets.empty() ? "" : ",") + BetOf(each);
  Visit("hedgehog_arms", bets);
  for (const std::string& each : events) {
    Bet();
    ASSERT_TRUE(BetEnds()) << each;
    for (const Ref<legacy::Reel>& reel : Machine().Reels()) EXPECT_FALSE(reel->IsSpinning()) << each;
  }
  for (const char* sheet :
       {"Screen/Cheers", "Screen/Round", "Screen/Closing", "BarrelWheel/Window", "Machine/Throw"})
    EXPECT_FALSE(Find(sheet)) << sheet;
}

}  // namespace

}  // namespace tidewheel::hedgehog_arms
