/*
 * Checks how free spins with a chosen racer change the look and the strips of this title, and that
 * both come back after a restart and end when they should. Events are played straight into the
 * running title, or come from a bet that the server was told to deal.
 */
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::derby {

namespace {

using namespace testing;

class DerbyTest : public legacy::SampleTitleTest {};

TEST_F(DerbyTest, ItIsEnteredInTheStoredRaceWhichTheNextTitleKnowsNothingOf) {
  Visit("derby", R"({"win":0,"bet_standard":10000,"game":{"freespins":3,"free_wild":2},
                     "events":[{"type":"spin","result":[["A5","B1","B2"],["B1","S","A6"],["B3","B2","A5"]]}]})");
  Bet();
  Pass(1);
  // Signing in again a second after the bet leaves the free spins stored but not played.
  SignIn();
  Enter("derby");
  Pass(0.2);
  EXPECT_EQ(Find("Scenery/Normal")->Get<AlphaGroup>()->GetAlpha(), 0);
  EXPECT_EQ(World::Get().ActiveScene().FindFirst<legacy::PlayLook>()->Mode().Current(), "2");
  Tap("Leave");
  ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
  // This record has free spins but no free_wild, so a mode other than "normal" could only come
  // from the race before.
  Get<legacy::GameSessionRecord>().Update(Json::Parse(R"({"id":1,"freespins":3})"));
  Enter("gem_chest");
  EXPECT_EQ(World::Get().ActiveScene().FindFirst<legacy::PlayLook>()->Mode().Current(), "normal");
}

TEST_F(DerbyTest, ARaceFillsTheStripsWithItsWinnersUntilTheFreeSpinsEnd) {
  Visit("derby");
  Task<> race = Play(R"({"type":"freespin_begin","free_wild":2})");
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return !race.IsRunning(); }); }), 10.2, 0.15);
  EXPECT_EQ(Drawn("A"), "A1A2|A1A2|A1A2");
  // S stands on the middle strip alone and is drawn as SE during the race.
  EXPECT_EQ(Drawn("S"), "|SE|");
  Await(Play(R"({"type":"freespin_end","total_win":0})"));
  EXPECT_EQ(Drawn("S"), "|S|");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(DerbyTest, ARosetteBringsTwoMoreFreeSpins) {
  Visit("derby", R"("free")");
  Bet();
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 6);
}

}  // namespace

}  // namespace tidewheel::derby
