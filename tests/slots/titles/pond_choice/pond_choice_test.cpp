/*
 * Checks the window in which the player, or the game after a timeout, picks a frog that stands for
 * a number of free games and a set of multipliers. Play sends an event straight to the title, and
 * its task is awaited once the steps in between have been checked, so that times can be measured
 * while the show runs. Two further tests cover reels that are held back and the look after a
 * return.
 */
#include "engine/ui/graphics/alpha_group.h"
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::pond_choice {

namespace {

using namespace testing;

class PondChoiceTest : public legacy::SampleTitleTest {
 protected:
  void Choose(int frog) {
    // The answer to "perform" has to be ready before the tap that asks for it.
    Answer("perform", "");
    Tap(fmt::format("Choice/Frogs/{}/Pick", frog));
  }
  // The number of free games that a frog shows, and its multipliers.
  std::string FrogShows(int frog) {
    const std::string path = fmt::format("Choice/Frogs/{}/", frog);
    std::string text = TextOf(path + "Times/Number");
    for (int i = 0; i < 3; ++i) {
      // A multiplier that has been removed is skipped, so the text grows shorter: "20 ×3 ×4 ×6"
      // becomes "22 ×4 ×6".
      if (const std::string boost = fmt::format("{}Boosts/{}", path, i); Find(boost))
        text += ' ' + TextOf(boost + "/By");
    }
    return text;
  }
  float AlphaOf(const char* path) { return Find(path)->Get<AlphaGroup>()->GetAlpha(); }
};

// This is a format string, hence the doubled braces. Its one placeholder takes the list of
// multipliers to remove, which may be empty.
constexpr const char* superBonus =
    R"({{"type":"freespin_begin","bonus_type":"super","mystery_choice":[{{"times_group":4,"boosts_group":1}},{{"times_group":0,"boosts_group":0}}],
        "super_feature":{{"times_add":[[5,2],[5,2],[5,2],[5,2],[5,2],[5,2]],"boosts_remove":[{}]}}}})";

TEST_F(PondChoiceTest, LotusesFromTheLeftHoldTheNextReelBack) {
  Visit("pond_choice", BetOf(R"({"type":"spin","result":[["S","B1","B2"],["B1","SS","A3"],["B3","B2","A4"],
                                ["A1","A2","A3"],["B1","B2","B3"]]})"));
  Bet();
  // Reels land 0.35 s apart, but the third one waits for 3 s after the second, from 0.35 to 3.35,
  // because both reels before it show a scatter. The last two keep the usual step.
  EXPECT_THAT(Landings(), ElementsAre(0, DoubleNear(0.35, 0.03), DoubleNear(3.35, 0.03),
                                      DoubleNear(3.7, 0.03), DoubleNear(4.05, 0.03)));
}

TEST_F(PondChoiceTest, TheChosenFrogReadsWhatTheSuperBonusAddsAlsoWhereTheGameChooses) {
  Visit("pond_choice");
  Get<slots::AutoSpinManager>().SpecialEventHasTimeoutToSkip = true;
  Get<slots::AutoSpinManager>().EnableAutoSpin(5);
  Answer("perform", "");
  const Task<> event = Play(fmt::format(superBonus, ""));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 1, 0.1);
  Pass(0.5);
  EXPECT_EQ(FrogShows(3), "15 ×4 ×6 ×8");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice/Frogs/6/Mark"); }), 14.5, 0.1);
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"6")"));
  const double chosen = Time::Now();
  Pass(2);
  EXPECT_EQ(FrogShows(6), "10 ×3 ×4 ×6");
  Pass(11);
  // Of each pair [5,2] the chosen frog gets the 5, from 10 to 15, and the others get the 2, as
  // frog 3 does from 15 to 17.
  EXPECT_EQ(FrogShows(6), "15 ×3 ×4 ×6");
  EXPECT_EQ(FrogShows(3), "17 ×4 ×6 ×8");
  Await(event);
  EXPECT_NEAR(Time::Now() - chosen, 20.8, 0.2);
  EXPECT_FALSE(Find("Choice"));
  EXPECT_EQ(AlphaOf("Scenery/Super"), 1);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PondChoiceTest, TheWindowWaitsForEachMultiplierThatGoesAndLeavesNothingDark) {
  Visit("pond_choice");
  Task<> event = Play(fmt::format(superBonus, "[0,0],[1,0],[2,0],[3,0],[4,0],[5,0]"));
  ASSERT_TRUE(Comes("Choice"));
  Pass(0.5);
  Choose(1);
  const double chosen = Time::Now();
  Pass(20.6);
  EXPECT_EQ(FrogShows(2), "22 ×4 ×6");
  EXPECT_TRUE(Find("Choice/Start"));
  Await(event);
  EXPECT_NEAR(Time::Now() - chosen, 22.5, 0.2);

  // A normal choice right after the super one must show nothing of it: no start button, no dimmer,
  // and frog 2 back at 20 with its ×3.
  event = Play(
      R"({"type":"free_respin","bonus_type":"normal","mystery_choice":[{"times_group":7},{"times_group":7}]})");
  ASSERT_TRUE(Comes("Choice"));
  Pass(0.5);
  EXPECT_FALSE(Find("Choice/Start"));
  EXPECT_EQ(AlphaOf("Choice/Dimmer"), 0);
  EXPECT_EQ(FrogShows(2), "20 ×3 ×4 ×6");
  Choose(2);
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 6.8, 0.1);
  Await(event);
  // The second choice names no boosts_group and a times_group of 7, and each of these is reported
  // once while the window still closes.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("boosts_group"), HasSubstr("times_group")));
}

TEST_F(PondChoiceTest, WhoComesBackIntoSuperFreeGamesSeesTheirLight) {
  Visit(
      "pond_choice",
      R"({"win":0,"events":[{"type":"spin","result":[["A1","B1","B2"],["B1","A2","A3"],["B3","B2","A4"],["A1","A2","A3"],
            ["B1","B2","B3"]]}],"game":{"freespins":3,"free_mode":4,"is_super":true}})");
  Bet();
  Pass(1);
  SignIn();
  Enter("pond_choice");
  Pass(0.6);
  EXPECT_EQ(AlphaOf("Scenery/Super"), 1);
  EXPECT_EQ(World::Get().ActiveScene().FindFirst<legacy::PlayLook>()->Mode().Current(), "4");
}

}  // namespace

}  // namespace tidewheel::pond_choice
