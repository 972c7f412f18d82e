/*
 * Tests two related games, sunken_gates and halcyon_heights, whose five front reels have five
 * golden ones behind them. Spin and Plain write results of ten reels. Some tests play whole bets,
 * others hand a single event to Play and measure when its windows come, pay and go. Events count
 * columns from 0, while the marks in the scene are named from 1.
 */
#include <sstream>

#include "slots/kit/bonus/bonus_game.h"
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::gold_reels {

namespace {

using namespace testing;

class GoldReelsTest : public legacy::SampleTitleTest {
 protected:
  // A spin with the names of its five reels, and nothing behind them.
  static std::string Spin(std::string reels, std::string_view more = "") {
    // Each golden reel is added with a leading comma, so `reels` must already hold the front ones.
    for (int i = 0; i < 5; ++i) reels += R"(,["D","D","D","D"])";
    return fmt::format(R"({{"type":"spin","result":[{}]{}}})", reels, more);
  }
  static std::string Plain(std::string_view more = "") {
    return Spin(R"(["A1","A2","A3","A4"],["B1","B2","B3","B4"],["A1","A2","A3","A4"],["B1","B2","B3","B4"],
                   ["A1","A2","A3","A4"])",
                more);
  }
};

TEST_F(GoldReelsTest, EachGoldenReelStopsWithItsOwnAndThePlayerWaitsForTheThirdGate) {
  Visit("sunken_gates", BetOf(Spin(R"(["S","A2","A3","A4"],["B1","S","B3","B4"],["A1","A2","S","A4"],
                                      ["B1","B2","B3","B4"],["A1","A2","A3","A4"])")));
  Bet();
  // The times come in pairs, as a front reel lands together with the golden one behind it. The
  // third pair comes 3 s after the second, when two S have landed; after that the step is 0.35 s.
  EXPECT_THAT(Landings(),
              Pointwise(DoubleNear(0.1), std::vector<double>{0, 0, 1, 1, 4, 4, 4.35, 4.35, 4.7, 4.7}));
}

TEST_F(GoldReelsTest, TheChoiceIsMadeForWhomAutoSpinDoesNotWaitFor) {
  Visit("sunken_gates", R"("free")");
  const Task<> again = Play(R"({"type":"free_respin","scatters":[[0,1],[1,1],[2,2]]})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 2, 0.1);
  Answer("perform", "");
  Tap("Choice/1/Pick");
  // The event has to be over before auto spin starts, or its choice would still be in the way.
  Await(again);
  Get<slots::AutoSpinManager>().SpecialEventHasTimeoutToSkip = true;
  Get<slots::AutoSpinManager>().EnableAutoSpin(5);
  ASSERT_TRUE(Comes("Choice"));
  // The first call came from the tap above. The second has to come by itself after 15 s and asks
  // for mode 3.
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return Calls("perform").size() == 2; }); }), 15, 0.2);
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"3")"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 2.8, 0.2);
  EXPECT_EQ(Get<legacy::PlayLook>().Mode().Current(), "3");
}

TEST_F(GoldReelsTest, TheSisterTellsOfMoreFreeGamesBeforeHerFiveChoicesCome) {
  Visit("halcyon_heights");
  // The number of free games in the panel comes from this record, as the event itself carries
  // none.
  Get<legacy::GameSessionRecord>().Update(Json::Parse(R"({"id":1,"free_remaining":5})"));
  const Task<> event = Play(R"({"type":"freespin_begin"})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 2.6, 0.1);
  EXPECT_EQ(TextOf("FreeGames/Panel/Number"), "+5");
  Pass(0.5);
  Answer("perform", "");
  Tap("Choice/5/Pick");
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 2.8, 0.2);
  Await(event);
  EXPECT_EQ(Get<legacy::PlayLook>().Mode().Current(), "5");
}

TEST_F(GoldReelsTest, BehindTheDoorsTheCoinsOfTheLastNamePulseAndTheMeterHasTheWinWhenTheyShut) {
  Visit("sunken_gates", BetOf(Plain() + R"(,{"type":"picking_jackpot","reels":[0,1,2,3,4],"win":5000,
                            "steps":["minor","grand","minor","major","minor"]},{"type":"score"})",
                              5000));
  Bet();
  ASSERT_TRUE(Comes("Doors"));
  for (int column = 1; column <= 5; ++column) EXPECT_TRUE(Find(fmt::format("Marks/{}", column))) << column;
  EXPECT_NEAR(SecondsOf([&] { return Comes("CoinPick/Window"); }), 9.9, 0.1);
  // The presses take the steps in order: coin 7 gets minor, 2 grand, 0 minor, 5 major and 11
  // minor. The last name is minor, so coins 0, 7 and 11 have to pulse.
  for (int coin : {7, 2, 0, 5, 11})
    Find(fmt::format("Coins/{}/Face", coin))->Get<Button>()->Clicked().Raise();
  Pass(0.3);
  std::set<int> pulsing;
  // A coin that was not pressed has no prize and counts as size 1, which is the size of one that
  // does not pulse.
  auto size = [&](int coin) {
    Object* prize = Find(fmt::format("Coins/{}/Result/Prize", coin));
    return prize ? prize->LocalScale().x : 1;
  };
  Pass(1);
  for (int coin = 0; coin < 12; ++coin) {
    if (size(coin) != 1) pulsing.insert(coin);
  }
  EXPECT_THAT(pulsing, ElementsAre(0, 7, 11));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Window/minor/Amount"); }), 1.2, 0.1);
  EXPECT_EQ(Find("Window/minor/Amount")->Get<Text>()->GetText(), legacy::AmountAsSprites("10,000"));
  // The window already names the amount, but the meter must wait until the doors shut.
  EXPECT_EQ(Game().Win(), 0);
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return Game().Win() == 10'000; }); }), 8.3, 0.15);
  EXPECT_FALSE(Find("Doors") || Find("Marks/1"));
  ASSERT_TRUE(BetEnds());
  // The score event that follows must not add the win a second time.
  EXPECT_EQ(Game().Win(), 10'000);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(GoldReelsTest, APrizeIsPaidWhileItsWindowIsOpenAlsoForColumnsThatAreNotThere) {
  Visit("sunken_gates");
  // Covers the two prizes of 700 that the cases below pay out.
  Game().SetPendingWin(1400);
  struct {
    // `middle` is the mark above which the amount has to stand. For columns 2, 3 and 9 that is
    // Marks/4, which is column 3; for all five it is Marks/3.
    const char *event, *window, *amount, *middle;
    double pays, closes;
  } cases[] = {{R"({"type":"bonus","reels":[2,3,9],"win":700})", "Prizes/Columns", "Columns/Place/Amount",
                "Marks/4", 6.2, 6.7},
               {R"({"type":"reel_jackpot","win":700})", "Prizes/All", "All/Amount", "Marks/3", 6.2, 6.6}};
  for (auto& each : cases) {
    const int64_t before = Game().Win();
    const double began = Time::Now();
    const Task<> event = Play(each.event);
    Pass(1);
    EXPECT_EQ(TextOf(each.amount), "700");
    EXPECT_NEAR(Find(each.amount)->Position().x, Find(each.middle)->Position().x, 0.01);
    // The win arrives while the window is still open: at 6.2 s, before it closes at 6.7 s or 6.6
    // s.
    ASSERT_TRUE(Until([&] { return Game().Win() > before; }));
    EXPECT_NEAR(Time::Now() - began, each.pays, 0.1) << each.event;
    ASSERT_TRUE(Goes(each.window));
    EXPECT_NEAR(Time::Now() - began, each.closes, 0.1) << each.event;
    Await(event);
    EXPECT_EQ(Game().Win(), before + 700);
    EXPECT_FALSE(Find("Marks/3"));
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no column 9")));
}

TEST_F(GoldReelsTest, AnnouncedColumnsRollByAsWildsIfTheBetIsHighEnough) {
  struct {
    const char *columns, *nudged;
    // Column 4 is nudged at a boost of 1 and column 3 is tried at 2. Column 2 stays as it is at
    // both, and column 9 is only logged as an error.
    double boost = 1;
  } cases[] = {
      {R"({"c":4})", "4"}, {R"({"c":2})", ""}, {R"({"c":9})", ""}, {R"({"c":3},{"c":4},{"c":2})", "34", 2}};
  for (auto& each : cases) {
    Visit("sunken_gates");
    Game().SetBoost(each.boost);
    Get<legacy::GameSessionRecord>().Update(
        Json::Parse(fmt::format(R"({{"id":1,"next":{{"nudging_cols":[{}]}}}})", each.columns)));
    std::istringstream drawn(Drawn(""));
    std::string nudged, names;
    // Only the five front reels are read. A nudged one is covered by a single tall wild, so its
    // whole text is "W".
    for (int column = 0; column < 5 && std::getline(drawn, names, '|'); ++column)
      nudged += names == "W" ? std::to_string(column) : "";
    EXPECT_EQ(nudged, each.nudged) << each.columns;
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no column 9")));
}

}  // namespace

}  // namespace tidewheel::gold_reels
