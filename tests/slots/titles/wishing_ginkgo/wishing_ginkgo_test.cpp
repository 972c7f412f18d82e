#include "engine/props/prize_wheel.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::wishing_ginkgo {

namespace {

using namespace testing;

class WishingGinkgoTest : public legacy::SampleTitleTest {
 protected:
  // A bet that only this event wins.
  static std::string Bonus(std::string_view members, int win) {
    return BetOf(fmt::format(R"({{"type":"spin","result":[["A1","A2","A3"],["B1","X","B3"],["A1","A2","A3"],
                                ["B1","B2","B3"],["A1","A2","A3"]]}},
                                {{"type":"bonus_game","bonus_pos":[1,1],"win":{0},{1}}},{{"type":"score"}})",
                             win, members),
                 win);
  }
};

TEST_F(WishingGinkgoTest, TheChosenWishHasThreeBoostsOfWhichTheOneThatCameGrows) {
  Visit("wishing_ginkgo");
  const Task<> event = Play(R"({"type":"freespin_begin"})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4, 0.1);
  Pass(0.5);
  Answer("perform", "");
  Tap("Wishes/3/Pick");
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"3")"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 2.8, 0.1);
  Await(event);

  const Task<> boost = Get<slots::IWinBoostRenderer>().RenderWinBoost(8);
  Pass(1.6);
  for (auto [label, text, size] : {std::tuple(1, "×5", 1.f), {2, "×8", 2.f}, {3, "×10", 1.f}}) {
    const std::string path = fmt::format("Boosts/Boost{}", label);
    EXPECT_EQ(TextOf(path), text);
    EXPECT_EQ(Find(path)->LocalScale().x, size);
  }
  Await(boost);
  Get<legacy::PlayLook>().ShowNormal();
  Await(Get<slots::IWinBoostRenderer>().RenderWinBoost(8));
  EXPECT_FALSE(Find("Boosts"));
}

TEST_F(WishingGinkgoTest, TheWheelRestsOnTheFirstPlaceWithTheJackpotAndItsWinIsPaid) {
  Visit("wishing_ginkgo",
        Bonus(R"("bonus_type":"jackpot","jackpots":[5000,6000,7000,8000,9000],"result":"mini")", 5000));
  Bet();
  ASSERT_TRUE(Comes("Wheel/Garden"));
  Pass(1);
  for (int slot : {0, 1, 3, 4, 7, 2, 5, 6}) {
    EXPECT_TRUE(Find("Garden/Notice") && !Find("Ring/Start"));
    Tap(fmt::format("Board/{}/Place", slot));
    Pass(1.2);
  }
  Tap("Ring/Start");
  Pass(0.5);
  PrizeWheel& wheel = *Find("Garden/Ring")->Get<PrizeWheel>();
  ASSERT_TRUE(Until([&] { return !wheel.IsSpinning(); }));
  EXPECT_EQ(wheel.Selected(), 2);
  EXPECT_TRUE(Find("mini/Light"));
  EXPECT_EQ(TextOf("mini/Amount"), "10,000");
  ASSERT_TRUE(Goes("Wheel/Garden"));
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().Win(), 10'000);
}

TEST_F(WishingGinkgoTest, ABonusThatLacksSomethingEndsAndIsPaid) {
  for (const char* members : {R"("bonus_type":"jackpot","result":"huge")", R"("bonus_type":"wild")"}) {
    Visit("wishing_ginkgo", Bonus(members, 700));
    Bet();
    ASSERT_TRUE(BetEnds());
    EXPECT_EQ(Game().Win(), 1400) << members;
    EXPECT_FALSE(Find("Wheel/Garden") || Find("Lucky/Reel"));
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("huge")));
}

}  // namespace

}  // namespace tidewheel::wishing_ginkgo
