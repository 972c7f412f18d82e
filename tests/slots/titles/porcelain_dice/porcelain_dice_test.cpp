/*
 * Checks the free games played with dice, the prize table that they light, and the draw of the
 * mystery choice. RollsOf scripts a whole bonus from the choice to the last of three rolls, and
 * LitRow reads the table so that the order of its lights can be followed. One test leaves after
 * the first roll and comes back to find the remaining ones; the others deal with the draw, which
 * runs after the tap and keeps the choice window open.
 */
#include "slots/framework/wins/win_shows.h"
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::porcelain_dice {

namespace {

using namespace testing;

class PorcelainDiceTest : public legacy::SampleTitleTest {
 protected:
  // From the choice with the dice: three rolls, of which the first is this one.
  static std::string RollsOf(std::string_view first) {
    constexpr const char* prizes = "[100,200,400,800,1500,3000,6000,500000]";
    // The table is needed in several places, so the placeholders are numbered. The rolls are
    // listed under the free mode "5", which is why the test has to pick 5.
    return fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{{"type":"spin","result":[["S","A2","A3"],["B1","S","B3"],["A1","A2","S"],
             ["B1","B2","B3"],["A1","A2","A3"]]}},{{"type":"freespin_begin"}}],"free_modes":{{"5":[{{
             "game":{{"freespins":3,"free_mode":5,"bonus_pay_table":{0}}},"run":[
               {{"win":800,"bet_standard":10000,"events":[{1},{{"type":"score"}}],"game":{{"freespins":2,"free_mode":5,"bonus_pay_table":{0}}}}},
               {{"win":0,"bet_standard":10000,"events":[{{"type":"roll","result":[]}}],"game":{{"freespins":1,"free_mode":5,"bonus_pay_table":{0}}}}},
               {{"win":0,"bet_standard":10000,"events":[{{"type":"roll","result":[]}},{{"type":"freespin_end"}},{{"type":"bet_finish"}}],"game":{{"freespins":0}}}}]}}]}}}})",
        prizes, first);
  }
  // Rows are counted from 1 in the text, and several lit at once are joined: rows 0 and 1 together
  // give "12".
  std::string LitRow() {
    std::string lit;
    for (int row = 0; row < 8; ++row) {
      if (Find(fmt::format("Table/Row{}/Lit", row))) lit += std::to_string(row + 1);
    }
    return lit;
  }
};

TEST_F(PorcelainDiceTest, EightsLightThePrizesAndTheDiceAreThereAgainForWhoComesBack) {
  Visit("porcelain_dice", RollsOf(R"({"type":"roll","result":[
          {"result":[[0,"E"],[1,"E"],[2,"E"],[3,"D"],[5,"1"],[6,"2"],[7,"3"],[8,"4"]],"dividend":0},
          {"result":[[3,"E"]],"dividend":25000}]})"));
  Bet();
  ASSERT_TRUE(Comes("Choice/Table"));
  Pass(0.5);
  Tap("Choice/Table/5/Pick");
  ASSERT_TRUE(Comes("Dice/Table/Roll"));
  EXPECT_FALSE(Find("Choice/Table"));
  // Amounts are shown at twice the scripted ones, which are given for a bet of 10,000: 500,000
  // reads 1,000,000. Likewise the dividend of 25,000 later adds 50,000.
  EXPECT_EQ(TextOf("Row7/Amount"), "1,000,000");
  Tap("Dice/Table/Roll");
  const double thrown = Time::Now();
  EXPECT_EQ(TextOf("Left/Number"), "2");

  std::vector<std::string> lit;
  ASSERT_TRUE(Until([&] { return !(lit.emplace_back(LitRow())).empty(); }));
  const double first = Time::Now();
  EXPECT_NEAR(first - thrown, 4, 0.2);  // they have rolled for one second
  ASSERT_TRUE(Until([&] {
    if (const std::string now = LitRow(); now != lit.back()) lit.push_back(now);
    return Find("Dice/Table/Roll") != nullptr;
  }));
  // The wait for the first light has stored an empty text for each frame without one, and these
  // are dropped here.
  lit.erase(lit.begin(), std::ranges::find(lit, "1"));
  // The first throw has three dice with "E" and the second throw one more, so four rows light up
  // in turn. The fourth prize is 800, hence the win of 1,600.
  EXPECT_THAT(lit, ElementsAre("1", "2", "3", "4"));
  EXPECT_EQ(TextOf("Row7/Amount"), "1,050,000");
  EXPECT_GT(Time::Now() - first, 12);  // the first three seconds have passed
  EXPECT_EQ(Game().Win(), 1600);

  SignIn();
  Enter("porcelain_dice");
  Game().SetOriginBet(20'000);
  ASSERT_TRUE(Comes("Dice/Table/Roll"));
  EXPECT_EQ(TextOf("Left/Number"), "2");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PorcelainDiceTest, TheMysteryIsDrawnInTwoRowsUnlessTheServerTellsNothingOfIt) {
  Visit("porcelain_dice");
  Answer("perform", "");
  // The seconds are the length of the draw. A times_group of 4 is refused here, so that case
  // closes at once, as does the one without a mystery.
  struct {
    const char* mystery;
    double seconds;
  } cases[] = {{R"(,"mystery_choice":{"times_group":2,"boosts_group":1})", 26},
               {R"(,"mystery_choice":{"times_group":4,"boosts_group":1})", 0},
               {"", 0}};
  for (auto& each : cases) {
    const Task<> event = Play(fmt::format(R"({{"type":"freespin_begin"{}}})", each.mystery));
    EXPECT_NEAR(SecondsOf([&] { return Comes("Choice/Table"); }), 1.5, 0.1);
    Pass(0.5);
    Answer("perform", "");
    Tap("Choice/Table/6/Pick");
    if (each.seconds > 0) {
      Pass(9.5);
      EXPECT_TRUE(Find("Draw/Times/2/Lit"));
      Pass(14);
      EXPECT_TRUE(Find("Draw/Times/2/Drawn") && Find("Draw/Boosts/1/Drawn"));
    }
    // Of the 26 seconds, 9.5 + 14 have passed in the checks above, which leaves 2.5.
    EXPECT_NEAR(SecondsOf([&] { return Goes("Choice/Table"); }), each.seconds > 0 ? 2.5 : 0, 0.2);
    Await(event);
  }
  // One error for each of the two cases that have no draw.
  EXPECT_THAT(TakeErrors(), SizeIs(2));
}

TEST_F(PorcelainDiceTest, NothingAsksHimToChooseWhileHisGamesAreDrawn) {
  Visit("porcelain_dice", R"("drawn")");
  Bet();
  ASSERT_TRUE(Comes("Choice/Table"));
  Pass(0.5);
  Tap("Choice/Table/6/Pick");
  ASSERT_TRUE(Comes("Draw/Times"));
  Pass(5);
  EXPECT_FALSE(Find("Choice/Table/Sign"));
  ASSERT_TRUE(Goes("Choice/Table", 30));
}

}  // namespace

}  // namespace tidewheel::porcelain_dice
