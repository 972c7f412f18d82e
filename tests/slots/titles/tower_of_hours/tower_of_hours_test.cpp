/*
 * Follows the three middle reels of a five-reel title, which act as one with a 3x3 symbol while
 * free spins last. Play scripts a bet of two results, a small spin that opens one free spin and
 * that free spin with the symbol under test, and then starts it; the tests watch the scene from
 * there. Middle reads the centre row of reels 1 to 3 and so tells big symbols from small ones.
 */
#include "slots/legacy/machine/cell_effect.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::tower_of_hours {

namespace {

using namespace testing;

class BigReelTest : public legacy::SampleTitleTest {
 protected:
  // Of the five reels, the middle ones with this big symbol.
  static std::string Columns(const std::string& symbol) {
    const std::string big = fmt::format(R"(["{0}[3x3]_0","{0}[3x3]_1","{0}[3x3]_2"])", symbol);
    return fmt::format(R"([["A1","B1","B2"],{0},{0},{0},["A2","B1","B2"]])", big);
  }
  // A bet whose only free spin shows this symbol.
  void Play(const std::string& symbol, const std::string& more) {
    const std::string small =
        R"([["A1","B1","B2"],["A2","B1","B2"],["A1","B1","B2"],["A2","B1","B2"],["A1","B1","B2"]])";
    const std::string begin = fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{{"type":"spin","result":{}}},{{"type":"freespin_begin","times":1}}],"game":{{"freespins":1}}}})",
        small);
    // The second slot puts more inside the spin event, after its result, so it must be empty or
    // start with a comma.
    const std::string free = fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{{"type":"spin","result":{}{}}},{{"type":"freespin_end"}},{{"type":"bet_finish"}}],"game":{{"freespins":0}}}})",
        Columns(symbol), more);
    Visit("tower_of_hours", fmt::format(R"({{"run":[{},{}]}})", begin, free));
    Bet();
  }
  std::string Middle() {
    std::string names;
    for (int reel = 1; reel <= 3; ++reel) names += Machine().GetSymbol(reel, 1)->Name() + " ";
    return names;
  }
};

TEST_F(BigReelTest, TheMiddleReelsAreOneInFreeSpinsAlsoForWhoComesBack) {
  Play("A3", "");
  EXPECT_THAT(Middle(), Not(HasSubstr("[3x3]")));
  ASSERT_TRUE(Comes("Begin"));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Behind/BigColumn"); }), 2, 0.1);
  SignIn();
  Enter("tower_of_hours");
  EXPECT_TRUE(Find("Behind/BigColumn") && !Find("Screen/Begin"));
  EXPECT_THAT(Middle(), HasSubstr("[3x3]"));
  ASSERT_TRUE(Comes("Screen/End", 100));
  EXPECT_THAT(Middle(), Not(HasSubstr("[3x3]")));
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BigReelTest, ABigSymbolWinsInOneFrame) {
  Play("A1", R"(,"lines":[[[0,0],[1,0],[2,0],[3,0]],[[0,0],[1,1],[2,2],[3,1]]])");
  ASSERT_TRUE(Comes("BigFrame/Frame", 100));
  int frames = 0;
  for (const legacy::CellEffect* each : Find("Machine/Reels")->GetAllInChildren<legacy::CellEffect>()) {
    for (const Object* frame : each->GetObject().Children()) frames += frame->IsActiveInTree();
  }
  // The two lines name seven different cells, six of them within the big symbol. Two frames in
  // place of seven show that those six share one.
  EXPECT_EQ(frames, 2);
}

TEST_F(BigReelTest, AHeldBigSymbolStaysOnReelsThatStandAndOnThoseThatTurn) {
  // An empty list leaves a reel standing, so in the first respin reel 0 turns while reel 1 does
  // not; the second respin has lists for the middle reels, and they turn too.
  const std::string standing = R"([["A1","B1","B2"],[],[],[],["A2","B1","B2"]])";
  Play("S2&10", fmt::format(R"(,"rounds":[{{"respin_times":3,"sticky_symbols":[[1,0]],"respin":{}}},
                                          {{"respin_times":2,"sticky_symbols":[],"respin":{}}}])",
                            standing, Columns("S2&10")));
  ASSERT_TRUE(Comes("Respins/Notice", 100));
  const std::vector<Ref<legacy::Reel>>& reels = Machine().Reels();
  ASSERT_TRUE(Until([&] { return reels[0]->IsSpinning(); }));
  EXPECT_FALSE(reels[1]->IsSpinning());
  ASSERT_TRUE(Until([&] { return reels[1]->IsSpinning(); }));
  EXPECT_EQ(reels[1]->HeldSymbol(0)->Name(), "S2&10[3x3]");
  ASSERT_TRUE(Until([&] { return !reels[1]->IsSpinning(); }));
  // The held symbol is apart from the strips: these stop at B3[3x3] though the respin's result
  // names S2&10.
  EXPECT_EQ(Middle(), "B3[3x3] B3[3x3] B3[3x3] ");
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::tower_of_hours
