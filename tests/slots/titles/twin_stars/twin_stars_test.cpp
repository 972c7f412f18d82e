/*
 * Runs two titles, moon_rabbit and comet_run, that share one kind of reels, and checks their
 * choice of free spins, stop plans, jackpot show and transforms. Some tests go through a whole
 * scripted bet; others take the machine through Reels, set its FreeMode and ask it for a plan, or
 * play a lone event. Times are measured against the plan or a fixed length, and
 * ExpectAllSymbolsAtRest looks for what a finished or hurried show may have left behind.
 */
#include "engine/animate/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/twin_stars/twin_star_slots.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::twin_stars {

namespace {

using namespace testing;

class TwinStarsTest : public legacy::SampleTitleTest {
 protected:
  TwinStarSlots& Reels() { return dynamic_cast<TwinStarSlots&>(Machine()); }
  Sprite Sky() { return Find("Screen/Sky")->Get<Image>()->GetSprite(); }
  void ExpectAllSymbolsAtRest() {
    for (legacy::Symbol* each : Find("Machine")->GetAllInChildren<legacy::Symbol>(true)) {
      EXPECT_FALSE(each->GetObject().Get<Canvas>()->HasOwnOrder()) << each->Name();
      EXPECT_FALSE(each->GetObject().Get<Animator>()->IsOn()) << each->Name();
    }
  }
  // When each reel is told to stop, and how it sounds, where these show a wild.
  std::string Stops(int mode, const std::set<int>& wild) {
    Reels().FreeMode = mode;
    // The results go in before PlanStops is asked, because the plan depends on where the wilds
    // lie. With {0, 2, 3}, reels 0, 2 and 3 get W in the middle and the others SGRAND.
    for (const auto& each : Machine().Reels())
      each->SetResult({"A1", wild.contains(each->Index()) ? "W" : "SGRAND", "B1"});
    std::string text;
    for (const auto& each : Reels().PlanStops().stops)
      text += fmt::format("{:.2f} {}, ", each.seconds, each.sound);
    return text;
  }
};

TEST_F(TwinStarsTest, ARefusedChoiceIsMadeAgainAndItsFreeSpinsComeOnceUnderTheirOwnSky) {
  Visit("moon_rabbit", R"("free")");
  const Sprite normal = Sky();
  Bet();
  ASSERT_TRUE(Comes("Choice"));
  Pass(0.5);
  Server().Add({.on = "perform", .answer = 422});
  Tap("Choice/2/Pick");
  Pass(2);
  if (Find("Ok")) Tap("Ok");
  Pass(1);
  Tap("Choice/2/Pick");
  ASSERT_TRUE(Goes("Choice"));
  // The refused pick and the repeated one both reach the server, yet only one may bring spins:
  // five are played in the end.
  EXPECT_THAT(Calls("perform"), AllOf(SizeIs(2), Each(HasSubstr(R"("free_mode":"2")"))));
  EXPECT_FALSE(Sky() == normal);
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 5);
  EXPECT_TRUE(Sky() == normal);
}

TEST_F(TwinStarsTest, AnOpenChoiceComesBackAndFreeSpinsGoOnInTheirMode) {
  Visit("comet_run", R"("free")");
  const std::string normal = Sky().name;
  Bet();
  ASSERT_TRUE(Comes("Choice"));
  SignIn();
  Enter("comet_run");
  ASSERT_TRUE(Comes("Choice", 5));
  Pass(0.5);
  Tap("Choice/1/Pick");
  ASSERT_TRUE(Goes("Choice"));
  const std::string chosen = Sky().name;
  EXPECT_NE(chosen, normal);
  SignIn();
  Enter("comet_run");
  EXPECT_EQ(Sky().name, chosen);
  ASSERT_TRUE(Until([&] { return Machine().Reels()[0]->IsSpinning(); }));
  EXPECT_EQ(Reels().FreeMode, 1);
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 8);
  SignIn();
  Enter("comet_run");
  EXPECT_EQ(Reels().FreeMode, 1);  // of the last result, which left no free spin
  // FreeMode still says 1 here, so the sky must follow the free spins left and not the mode alone.
  EXPECT_EQ(Sky().name, normal);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TwinStarsTest, TheWayOutIsFreeWhileTheChoiceIsRefused) {
  for (const char* title : {"moon_rabbit", "comet_run"}) {
    Visit(title, R"("free")");
    Bet();
    ASSERT_TRUE(Comes("Choice"));
    Pass(0.5);
    Server().Add({.on = "perform", .answer = 422});
    Tap("Choice/2/Pick");
    ASSERT_TRUE(Comes("Ok"));
    Pass(0.5);
    Tap("Ok");
    Pass(0.5);
    Tap("Top/Leave");
    EXPECT_TRUE(Comes("BottomBar"));
  }
}

TEST_F(TwinStarsTest, AnErrorInTheChoiceCountsAsARefusal) {
  Visit("moon_rabbit", R"("free")");
  Bet();
  ASSERT_TRUE(Comes("Choice"));
  Pass(0.5);
  // The status is 200, but the body is the bare array [1] and no result; the pick must stay open
  // for another try.
  Server().Add({.on = "perform", .answer = 200, .body = Json::Array({1})});
  Tap("Choice/2/Pick");
  Pass(2);
  if (Find("Ok")) Tap("Ok");
  Pass(1);
  Tap("Choice/2/Pick");
  ASSERT_TRUE(Goes("Choice", 5));
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 5);
}

TEST_F(TwinStarsTest, NoLateStopOfAHurriedSpinReachesTheNext) {
  for (const char* game : {"moon_rabbit", "comet_run"}) {
    Visit(game);
    Reels().FreeMode = 1;
    auto turning = [&] {
      return std::ranges::count_if(Machine().Reels(), [](auto& each) { return each->IsSpinning(); });
    };
    const legacy::Layout result(5, {"A1", "A2", "A3"});
    Machine().StartSpin();
    Pass(1);
    Machine().SetResult(result);
    Machine().Snap();
    const double lastStop = Reels().PlanStops().stops.back().seconds;
    // The hurried spin must end before its last planned stop, or no stop could be left over to
    // disturb the next one.
    ASSERT_LT(SecondsOf([&] { return Until([&] { return turning() == 0; }); }), lastStop) << game;
    Machine().StartSpin();
    // The reels get results to land on but no order to stop. A stop left from the first spin would
    // show after four seconds as fewer than five turning.
    for (const auto& each : Machine().Reels()) each->SetResult(result[0]);
    Pass(4);
    EXPECT_EQ(turning(), 5) << game;
  }
}

TEST_F(TwinStarsTest, AJackpotThatLacksAListShowsNothing) {
  Visit("moon_rabbit");
  // Compared with a whole event, the first lacks the result, the second its symbols and wins, the
  // third its wins. Each must end at once and leave an error.
  for (const char* rest :
       {"", R"(,"result":{"jackpot_pos":[[0,0]],"jackpot_show_delays":[0]})",
        R"(,"result":{"jackpot_pos":[],"jackpot_symbols":["S2"],"jackpot_show_delays":[0]})"}) {
    Task<> show = Play(fmt::format(R"({{"type":"jackpot"{}}})", rest));
    EXPECT_LT(SecondsOf([&] { return Until([&] { return !show.IsRunning(); }); }), 0.5) << rest;
    EXPECT_THAT(TakeErrors(), Not(IsEmpty())) << rest;
  }
}

TEST_F(TwinStarsTest, StackedReelsDrawOnlyWildsAndTheChoiceComesAfterTheScatters) {
  Visit("moon_rabbit");
  auto& look = Get<legacy::PlayLook>();
  look.Show(2);
  look.HintOnStrips({{.reels = {0}, .only = "W"}});
  EXPECT_THAT(Drawn(""), AllOf(StartsWith("W|A1"), Not(HasSubstr("SGRAND"))));
  Task<> begin = Play(R"({"type":"freespin_begin","scatters":[]})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 3.5, 0.1);
}

TEST_F(TwinStarsTest, TheStopsRiseWhileTheChainHoldsAndTwinsStopTogether) {
  Visit("comet_run");
  // Reels 0 and 1 share a stop, as do 3 and 4. Reel 1 sounds like reel 0 and reel 4 like reel 3,
  // though neither shows a wild.
  EXPECT_EQ(Stops(1, {0, 2, 3}),
            "0.00 Scatter_stop_1, 0.00 Scatter_stop_1, 0.35 Scatter_stop_3, 0.70 Scatter_stop_5, 0.70 "
            "Scatter_stop_5, ");
  // The chain has to start at reel 0: without a wild there the times stay the same, but the sounds
  // are plain.
  EXPECT_EQ(Stops(1, {1, 2, 3}),
            "0.00 reel_stop, 0.00 reel_stop, 0.35 reel_stop, 0.70 reel_stop, 0.70 reel_stop, ");
  Visit("moon_rabbit");
  // No reels are twins here, so the stops come 0.35 seconds apart. Reel 3 breaks the chain, and
  // the wild on reel 4 no longer counts.
  EXPECT_EQ(
      Stops(1, {0, 1, 2, 4}),
      "0.00 Scatter_stop_1, 0.35 Scatter_stop_2, 0.70 Scatter_stop_3, 1.05 reel_stop, 1.40 reel_stop, ");
}

TEST_F(TwinStarsTest, TheJackpotAddsUpItsEntriesAndPutsSwappedSymbolsBackAsTheyWere) {
  Visit("moon_rabbit");
  Game().SetOriginBet(1000);
  Task<> show = Play(R"({"type":"jackpot","result":{"jackpot_pos":[[0,0],[1,1],[2,2]],
    "jackpot_symbols":["S2","SMEGA","SGRAND"],"jackpot_wins":[2,3,5],"jackpot_show_delays":[0,0,0]}})");
  std::vector<std::string> read{""};
  auto watch = [&] {
    // Until calls this repeatedly, so the counter's changes are gathered while the show runs: at a
    // bet of 1,000, the wins 2, 3 and 5 read 2,000, then 5,000, then 10,000. The empty first entry
    // keeps back() valid.
    if (std::string text = TextOf("Counter/Amount"); text != read.back()) read.push_back(text);
    return !show.IsRunning();
  };
  EXPECT_NEAR(SecondsOf([&] { return Until(watch); }), 14, 0.15);
  EXPECT_THAT(read, ElementsAre("", "2,000", "5,000", "10,000", ""));
  EXPECT_EQ(Machine().GetSymbol(2, 2)->Name(), "SGRAND");
  ExpectAllSymbolsAtRest();
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TwinStarsTest, AHurriedTransformIsWholeAtOnce) {
  Visit("moon_rabbit", BetOf(R"({"type":"spin","transform_pos":[[0,1]],"transform_symbol":"A4",
    "result":[["A1","M","A2"],["A1","A2","A3"],["B1","B2","B3"],["A1","A2","A3"],["A1","A2","A3"]]})"));
  Bet();
  Landings();
  Pass(1);
  EXPECT_EQ(Machine().GetSymbol(0, 1)->Name(), "M");
  // After a second the cell still shows M; hurrying must put A4 there at full scale within 0.05
  // seconds, with no animation left running.
  Get<slots::GameManager>().SpeedUpCurrentStep();
  Pass(0.05);
  EXPECT_EQ(Machine().GetSymbol(0, 1)->Name(), "A4");
  EXPECT_EQ(Machine().GetSymbol(0, 1)->GetObject().LocalScale().x, 1);
  ExpectAllSymbolsAtRest();
}

}  // namespace

}  // namespace tidewheel::twin_stars
