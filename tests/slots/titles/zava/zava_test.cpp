#include "core/screen/screen_manager.h"
#include "core/utils.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::zava {

namespace {

using namespace testing;

class ZavaTest : public legacy::SampleTitleTest {
 protected:
  void BeginWith(std::string_view steps) {
    Visit("zava",
          BetOf(fmt::format(R"({{"type":"spin","result":[["S","A1","B1"],["B2","S","A2"],["A3","B3","B4"],
        ["A4","B1","B2"],["B3","A5","B4"]]}},{{"type":"bonus_game","steps":[{}],"win":5000}})",
                            steps),
                5000));
  }
  bool Pulses(int coin) { return Find(fmt::format("WealthPick/Coins/{}/Result", coin))->LocalScale().x > 1; }
};

TEST_F(ZavaTest, ItWaitsForTheThirdScatterAndThePickEndsWithTheWin) {
  BeginWith(R"("major","major","mini","major")");
  Bet();
  EXPECT_THAT(Landings(), Pointwise(DoubleNear(0.08), {0., 1., 4., 4.35, 4.7}));
  ASSERT_TRUE(Comes("WealthPick"));
  Pass(1);
  for (int coin : {7, 2, 2, 9, 4}) Tap(fmt::format("WealthPick/Coins/{}", coin));
  Pass(0.5);
  EXPECT_TRUE(Pulses(7) && Pulses(2) && Pulses(4));
  EXPECT_FALSE(Pulses(9));
  EXPECT_NEAR(SecondsOf([&] { return Goes("WealthPick"); }), 2.5, 0.1);
  Pass(0.4);
  EXPECT_EQ(TextOf("FreeSpinEnd/Amount/Number"), "10,000");
  EXPECT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ZavaTest, TheScreenIsTurnedDuringThePickAndItsWinStaysOnTheBar) {
  Visit("zava", R"("bonus")");
  Bet();
  ASSERT_TRUE(Comes("WealthPick"));
  for (int coin = 0; coin < 6; ++coin) {
    Do(fmt::format(R"({{"do":"phone","set":"screen","to":"{}"}})", coin % 2 ? "standing" : "lying"));
    Pass(1);
    Tap(fmt::format("WealthPick/Coins/{}", coin));
  }
  ASSERT_TRUE(BetEnds());
  Pass(3);
  EXPECT_TRUE(core::Utils::ScreenManager().IsPortrait());
  EXPECT_EQ(TextOf("Win/Amount"), "100,000");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ZavaTest, AutoSpinPicksAfterFifteenSecondsAndAnUnknownNameCounts) {
  BeginWith(R"("major","mega","mini","major")");
  Get<slots::AutoSpinManager>().SpecialEventHasTimeoutToSkip = true;
  Get<slots::AutoSpinManager>().EnableAutoSpin(5);
  ASSERT_TRUE(Comes("WealthPick"));
  EXPECT_NEAR(SecondsOf([&] { return Comes("WealthPick/Coins/3/Result"); }), 15, 0.3);
  EXPECT_FALSE(Find("WealthPick/Coins/4/Result"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("mega")));
}

TEST_F(ZavaTest, APickWithoutStepsClosesAtOnceInAnyTitle) {
  Visit("lucky_harbor");
  Await(Play(R"({"type":"bonus_game","game_type":"zava_picking","win":1})"));
  EXPECT_FALSE(Find("WealthPick"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no steps")));
}

}  // namespace

}  // namespace tidewheel::zava
