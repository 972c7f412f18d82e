/*
 * Feeds made-up spin results straight to the machine, without bets, and checks what grows out of
 * them: reels filled with wilds, a heap that rises until the bonus, and coins that fly. Each spin
 * shows the same symbols, and only the extra members given to Spin differ.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::divadiz_ada {

namespace {

using namespace testing;

class DivadizAdaTest : public legacy::SampleTitleTest {
 protected:
  float Pile() { return Find("Hoard/Pile")->LocalPosition().y; }
  std::string Column(int reel) {
    std::string names;
    for (int row = 0; row < 4; ++row) names += Machine().GetSymbol(reel, row)->Name() + ' ';
    return names;
  }
  Tween Spin(std::string_view members) {
    Machine().StartSpin();
    // The members are placed before the result, so they need no comma of their own. WS is at reel
    // 1, row 1 and at reel 3, row 3, counted from 0.
    return Machine().RenderSpin(Json::Parse(fmt::format(
        R"({{{},"result":[["A1","A2","B1","B2"],["B1","WS","B3","A2"],["A3","B3","WR","B4"],["B2","B1","B5","WS"],["B3","A5","B4","B1"]]}})",
        members)));
  }
};

TEST_F(DivadizAdaTest, AMapFillsItsReelWithWildsAndTwoOfThemAtOnce) {
  Visit("divadiz_ada");
  Machine().AutoSnap = true;
  Tween shown = Spin(R"("nuding_pos":[])");
  ASSERT_TRUE(Until([&] { return !shown.IsActive(); }));
  EXPECT_EQ(Column(1) + Column(3), "B1 WS B3 A2 B2 B1 B5 WS ");

  const Task<> landed = Machine().SpinFinishedTask();
  // The positions are pairs of reel and row and point at the two WS. The other rows of their reels
  // turn into WG, while the WR on reel 2 leaves its reel as it was.
  shown = Spin(R"("nuding_pos":[[1,1],[3,3]])");
  ASSERT_TRUE(Until([&] { return Column(1) == "WG WS WG WG "; }));
  EXPECT_EQ(Column(3), "WG WG WG WS ");
  EXPECT_EQ(Column(2), "A3 B3 WR B4 ");
  Pass(0.6);
  for (int row = 0; row < 4; ++row) {
    // Once the reel has moved, its rows have to line up with those of the reel beside it.
    const Vector3 place = Machine().GetSymbol(1, row)->GetObject().Position();
    EXPECT_NEAR(place.y, Machine().GetSymbol(0, row)->GetObject().Position().y, 0.01) << row;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(DivadizAdaTest, TheHeapRisesWithEachCollectingSpinAndTheBonusEmptiesIt) {
  Visit("divadiz_ada");
  Machine().AutoSnap = true;
  for (int i = 0; i < 29; ++i) {
    Tween shown = Spin(R"("collect":[[2,2]])");
    ASSERT_TRUE(Until([&] { return !shown.IsActive(); }));
  }
  Pass(1);
  EXPECT_FLOAT_EQ(Pile(), -425);
  const Task<> bonus = Play(R"({"type":"bonus_game","steps":["mini","grand","mini"],"win":5000})");
  ASSERT_TRUE(Comes("CoinPick/Window", 20));
  EXPECT_FLOAT_EQ(Pile(), -490);
  Pass(1.5);
  // One tap for each of the three steps.
  for (int coin : {3, 7, 1}) Tap(fmt::format("Coins/{}/Face", coin));
  Await(bonus);
  EXPECT_FLOAT_EQ(Pile(), -490);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(DivadizAdaTest, OnAStandingScreenACoinFliesFromEachCollectedSymbol) {
  for (int coins : {0, 2}) {
    Visit("divadiz_ada");
    Machine().AutoSnap = true;
    const Object& sky = *Find("Machine/Coins");
    const size_t atRest = sky.Children().size();
    Spin(R"("collect":[[2,2],[1,1]])");
    // The first round expects no coins and so waits the full 5 seconds in vain.
    EXPECT_EQ(Until([&] { return sky.Children().size() == atRest + 2; }, 5), coins == 2);
    Pass(3);
    EXPECT_EQ(sky.Children().size(), atRest);
    // Turns the screen for the next round, which visits the title anew; the second swap turns it
    // back.
    std::swap(width, height);
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::divadiz_ada
