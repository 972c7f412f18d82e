/*
 * Checks how long the reels hold back for a third scatter, and how a choice among dragons runs
 * with and without a player. The choice tests start an event with Play, which gives a task that
 * runs on while the test waits, taps and reads the calls named "perform", and is awaited at the
 * end. Answer has to come before the pick, so that the reply is ready when the call goes out.
 */
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::jade_gorge {

namespace {

using namespace testing;

class JadeGorgeTest : public legacy::SampleTitleTest {};

// The first entry is what the chosen dragon brings, here Times4 and Boost3 on dragon 7. The second
// is what dragon 7 shows when another one is picked.
constexpr const char* offer =
    R"({"type":"freespin_begin","mystery_choice":[{"times_group":4,"boosts_group":3},{"times_group":0,"boosts_group":1}]})";

TEST_F(JadeGorgeTest, ThePlayerWaitsForTheThirdGateAlsoWhenHeTaps) {
  Visit("jade_gorge", BetOf(R"({"type":"spin","result":[["S","A2","A3"],["B1","S","B3"],["A1","A2","S"],
                                                        ["B1","B2","B3"],["A1","A2","A3"]]})"));
  Bet();
  std::vector<double> landings;
  for (const Ref<legacy::Reel>& each : Machine().Reels()) {
    ASSERT_TRUE(Until([&] { return !each->IsSpinning(); }));
    if (landings.empty()) Tap("Stop");
    landings.push_back(Time::Now());
  }
  // Counts down so that landings[0] is taken from itself last; going up, it would be 0 before the
  // others had been measured against it.
  for (size_t i = landings.size(); i-- > 0;) landings[i] -= landings[0];
  EXPECT_THAT(landings, Pointwise(DoubleNear(0.1), std::vector<double>{0, 1, 4, 4.35, 4.7}));
}

TEST_F(JadeGorgeTest, TheBlackDragonIsChosenForWhoLetsTheGamePlayAndShowsWhatItBrings) {
  Visit("jade_gorge");
  Get<slots::AutoSpinManager>().SpecialEventHasTimeoutToSkip = true;
  Get<slots::AutoSpinManager>().EnableAutoSpin(5);
  Answer("perform", "");
  const Task<> event = Play(offer);
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4, 0.1);
  // Nobody taps: the mark comes after the timeout that the first setting allows under auto spin.
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice/Dragons/7/Mark"); }), 15, 0.1);
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"7")"));
  EXPECT_TRUE(Find("Dragons/7/Times4") && Find("Dragons/7/Boost3"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 5.8, 0.1);
  Await(event);
  EXPECT_EQ(Get<legacy::PlayLook>().Mode().Current(), "7");
}

TEST_F(JadeGorgeTest, AnotherDragonShowsWhatTheBlackOneWouldHaveBroughtAlsoIfThatIsUnknown) {
  Visit("jade_gorge");
  // The unknown times group 9 is reported once, in the second round, and the boost beside it must
  // still show.
  for (const char* groups :
       {R"([{},{"times_group":0,"boosts_group":1}])", R"([{},{"times_group":9,"boosts_group":1}])"}) {
    const Task<> event = Play(fmt::format(R"({{"type":"free_respin","mystery_choice":{}}})", groups));
    ASSERT_TRUE(Comes("Choice"));
    Pass(0.5);
    Answer("perform", "");
    Tap("Dragons/2/Pick");
    Pass(1.5);
    EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"2")"));
    EXPECT_TRUE(Find("Dragons/7/Boost1"));
    EXPECT_FALSE(Find("Dragons/7/Cover"));
    Await(event);
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("9")));
}

}  // namespace

}  // namespace tidewheel::jade_gorge
