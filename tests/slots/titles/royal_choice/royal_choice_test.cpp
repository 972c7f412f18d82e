/*
 * Checks the choice among kings when the game picks by itself, and the fourth row that free games
 * bring. The height of the reels tells how many rows there are, both after the choice and after a
 * return.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::royal_choice {

namespace {

using namespace testing;

class RoyalChoiceTest : public legacy::SampleTitleTest {
 protected:
  // It is 1 with three rows and 3/4 = 0.75 with four.
  float HeightOfTheRows() { return Find("Window/Reels")->LocalScale().y; }
};

constexpr const char* offer =
    R"({"type":"freespin_begin","mystery_choice":[{"times_group":5,"boosts_group":2},{"times_group":0,"boosts_group":1}]})";

TEST_F(RoyalChoiceTest, TheStrangerIsChosenForWhoLetsTheGamePlayAndTheHallMakesRoomForAFourthRow) {
  Visit("royal_choice");
  Get<slots::AutoSpinManager>().SpecialEventHasTimeoutToSkip = true;
  Get<slots::AutoSpinManager>().EnableAutoSpin(5);
  Answer("perform", "");
  const Task<> event = Play(offer);
  EXPECT_TRUE(Find("Choice"));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice/Kings/7/Mark"); }), 15, 0.1);
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"7")"));
  // The first entry of the offer, with groups 5 and 2, belongs to the chosen king.
  EXPECT_TRUE(Find("Choice/Kings/7/Times5") && Find("Choice/Kings/7/Boost2"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 3.8, 0.1);
  // The rows change only after the window has gone, so this has to be checked before the event is
  // awaited.
  EXPECT_EQ(HeightOfTheRows(), 1);
  Await(event);
  EXPECT_EQ(HeightOfTheRows(), 0.75f);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(RoyalChoiceTest, TheFourthRowIsThereForWhoComesBackUntilTheFreeGamesEnd) {
  Visit(
      "royal_choice",
      R"({"win":0,"events":[{"type":"spin","result":[["A1","B1","B2","A1"],["B1","A2","A3","A1"],["B3","B2","A4","A1"],
            ["A1","A2","A3","A1"],["B1","B2","B3","A1"]]}],"game":{"freespins":3,"free_mode":4}})");
  Bet();
  Pass(1);
  SignIn();
  Enter("royal_choice");
  Pass(0.6);
  EXPECT_EQ(HeightOfTheRows(), 0.75f);
  Await(Play(R"({"type":"freespin_end","total_win":0})"));
  EXPECT_EQ(HeightOfTheRows(), 1);
}

}  // namespace

}  // namespace tidewheel::royal_choice
