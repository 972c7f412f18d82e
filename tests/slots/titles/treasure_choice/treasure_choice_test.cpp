/*
 * Checks the choice among five treasures that comes before the free spins, including a refusal, a
 * cut connection and a player who signs in again midway. Most of the way leads through a scripted
 * bet, while one test plays the event alone and another runs under the harness for spoiled
 * answers. A pick goes to the server as a perform call, and the number of free spins played tells
 * whether it counted once.
 */
#include "tests/slots/titles/common/house_deals.h"
#include "tests/slots/titles/common/title.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::treasure_choice {

namespace {

using namespace testing;

class TreasureChoiceTest : public legacy::SampleTitleTest {
 protected:
  void OpenChoice() {
    Visit("treasure_choice", R"("free")");
    Bet();
    ASSERT_TRUE(Comes("Choice"));
    Pass(0.5);
  }
  void ComeAgain() {
    SignIn();
    Enter("treasure_choice");
  }
};

TEST_F(TreasureChoiceTest, TheChoiceCountsOnceThoughItIsRefusedAndTheLineIsCut) {
  OpenChoice();
  Server().Add({.on = "perform", .answer = 422});
  Tap("Choice/Treasures/1/Pick");
  Pass(2);
  if (Find("Ok")) Tap("Ok");
  Pass(1);
  EXPECT_FALSE(Find("Choice/Treasures/Marks/1"));
  Server().Add({.on = "perform", .cut = server::Cut::after});
  Tap("Choice/Treasures/3/Pick");
  ASSERT_TRUE(Comes("Choice/Treasures/Marks/3"));
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"3")"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 5.8, 0.1);
  ASSERT_TRUE(BetEnds());
  // Six is what treasure 3 brings, so neither the refused pick nor the cut connection has added to
  // it.
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 6);
}

TEST_F(TreasureChoiceTest, TheScattersGlowUntilTheChoiceComes) {
  Visit("treasure_choice", R"("free")");
  Bet();
  ASSERT_TRUE(Comes("S/Look/Glow"));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4, 0.1);
  EXPECT_FALSE(Find("S/Look/Glow"));
}

TEST_F(TreasureChoiceTest, EachTreasureTellsHowManySpinsItBrings) {
  OpenChoice();
  const Json modes = HouseDeals()["treasure_choice"]["free_modes"]["treasures"];
  // Without this count, an empty table would let the loop below pass with nothing compared.
  ASSERT_EQ(modes.Size(), 5);
  for (auto [mode, deals] : modes.Members()) {
    EXPECT_EQ(TextOf(fmt::format("Treasures/{}/Times/Number", mode)), deals[0]["game"]["freespins"].Text());
  }
}

TEST_F(TreasureChoiceTest, AnInterruptedChoiceOpensAgainAndChosenFreeGamesGoOn) {
  OpenChoice();
  ComeAgain();
  ASSERT_TRUE(Comes("Choice", 5));
  Pass(0.5);
  Tap("Choice/Treasures/3/Pick");
  ASSERT_TRUE(Comes("Choice/Treasures/Marks/3"));
  ComeAgain();
  // The marked choice is kept though the player left before playing a free spin, so six are still
  // to come.
  EXPECT_EQ(Game().FreeLeft(), 6);
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 6);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TreasureChoiceTest, TheChosenTreasureIsTheOnlyOneOnTheStrips) {
  Visit("treasure_choice");
  Task<> event = Play(R"({"type":"freespin_begin"})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4, 0.1);
  Pass(0.5);
  Answer("perform", "");
  Tap("Choice/Treasures/3/Pick");
  // The event waits for the pick, so it can be awaited only after the tap.
  Await(event);
  EXPECT_EQ(Drawn("A"), "A3|A3|A3|A3|A3");
}

TEST_F(SpoiledAnswersTest, OfTheChoiceOfATreasure) {
  Try({.path = "perform", .holding = "free_mode=", .act = [this] {
         Enter("treasure_choice");
         // What was left the last time, a choice or free games, goes on first.
         ASSERT_TRUE(Until([&] { return Find("Choice") || Find("SpinControls/Spin"); }, 400));
         if (!Find("Choice")) {
           Tap("Leave");
           ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
           // The script is set from outside the title, before it is entered again, so that the
           // next spin leads to the choice.
           Do(R"({"do":"server","on":"results","game":"treasure_choice","first":["free"]})");
           Enter("treasure_choice");
           Tap("SpinControls/Spin");
         }
         ASSERT_TRUE(Comes("Choice"));
         Pass(0.5);
         Tap("Choice/Treasures/5/Pick");
       }});
}

}  // namespace

}  // namespace tidewheel::treasure_choice
