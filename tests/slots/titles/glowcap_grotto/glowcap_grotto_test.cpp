/*
 * Tests a game whose winning symbols burst and fall away in rounds. EnterPlain replaces its scene
 * and its server answers with simple ones, so that exact times, symbols and round counts can be
 * expected; EnterGrotto alone enters the real game. The last test plays that real game for many
 * bets and compares counts of objects, tasks, subscriptions and tweens between its two halves.
 */
#include "slots/framework/game_manager.h"
#include "tests/objects_in_scenes.h"
#include "tests/slots/reel_set/reel_set.h"

namespace tidewheel::glowcap_grotto {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class GlowcapGrottoTest : public slots::ReelSetTest {
 protected:
  void EnterGrotto() {
    SignIn();
    Enter("glowcap_grotto");
    Pass(1);
  }
  // With plain reels in place of its own, and a server that always sends this spin, in a result with `more`.
  void EnterPlain(const Json& spin, int64_t win, std::string_view more = "") {
    // All content has to be written before EnterGrotto, which loads the scene and talks to the
    // server.
    WriteContent("games/glowcap_grotto/main.scene.json",
                 R"({"children":[{"name":"Title","slots.SingleSlotsGame":{"slots":"Game/Screen/Machine"}},
                                 {"template":"slots/game","change":{"Screen":{"children":[)" +
                     Machine("RollingReel", false) + R"(,{"template":"slots/bars"}]}}}]})");
    // Added here, so callers give only the result and its rounds.
    spin.Set("type", "spin");
    WriteContent("server/games/glowcap_grotto.json",
                 R"({"order":0,"node":{"type":"game_entrance","parent":"loop_scroll_container"},
                     "info":{"id":"16","bet_type":"coin","game_levels":[
                       {"id":"1","game_zone_id":"161","title":"Grotto","bets":[1000],"locked_until":0}]}})");
    // `more` stands before "events", so it has to end with a comma when it is not empty.
    WriteContent(
        "server/deals/glowcap_grotto.json",
        fmt::format(
            R"({{"results":[{{"win":{},"bet_standard":1000,{}"events":[{},{{"type":"bet_finish"}}]}}]}})",
            win, more, spin.Write()));
    EnterGrotto();
    // Drops what was logged while entering, so a test sees only the errors of its own bets.
    TakeErrors();
  }
  slots::GameDataSource& Game() { return Get<slots::GameDataSource>(); }
  bool IsBetting() { return Game().IsBetting().Current(); }
};

TEST_F(GlowcapGrottoTest, RoundsPayAndFallAway) {
  EnterPlain(Spin("A B C D E F", R"("rounds":[{"pay":2,"lines":[[[0,0],[1,0],[2,0]],[[0,0],[1,1],[2,0]]]},
                                             {"pay":0,"lines":[[[0,0],[1,0],[2,0]]]}])"),
             2000);
  std::vector<int64_t> raised;
  Subscription meter =
      Game().RunWinToCalled().Subscribe([&](slots::RunWinToData to) { raised.push_back(to.To); });
  ASSERT_TRUE(Get<slots::GameManager>().StartBet());
  ASSERT_TRUE(Comes("Reel1/Floating/Cell/Frame"));
  const double began = Time::Now();
  // Cell 0,0 belongs to both lines of the first round but must be lit only once.
  EXPECT_EQ(Lit(0, 0), 1);
  EXPECT_EQ(Lit(0, 1), 0);
  ASSERT_TRUE(Comes("Reel1/Floating/Cell/Burst"));
  EXPECT_NEAR(Time::Now() - began, 1, 0.04);
  ASSERT_TRUE(Until([&] { return !IsBetting(); }));
  EXPECT_NEAR(Time::Now() - began, 3.6, 0.06);
  // The first round pays 2 times the bet of 1000. The second pays 0 and must not move the meter.
  EXPECT_THAT(raised, ElementsAre(2000));
  EXPECT_EQ(Find("Machine")->Get<slots::NotedRounds>()->noted, "reset +1 +1 ");
  // Every reel starts as A B C D E F. Reel 0 loses one cell in each round, since the cell shared
  // by two lines falls once, and shows C D E. Reel 1 loses two and then one, which leaves D E F.
  // Reels 3 and 4 have no part in a line and stay.
  EXPECT_EQ(Shown(), "C D E|D E F|C D E|A B C|A B C");
  EXPECT_FALSE(Find("Cell/Frame") || Find("Cell/Burst"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(GlowcapGrottoTest, ABoughtSpinCountsItsRoundsOnAndTheNextBetAnew) {
  EnterPlain(Spin("A B C D", R"("rounds":[{"lines":[[[0,0]]]}])"), 0, R"("re_spin_offer":{"rounds":3},)");
  ASSERT_TRUE(Get<slots::GameManager>().StartBet());
  ASSERT_TRUE(Comes("Price"));
  Pass(1);
  // The answer has to be ready before the tap that asks for it.
  Answer("re_spin", R"({"type":"result","data":{"paid_re_spin":true}})");
  Tap("Price");
  // The bought spin brings the same offer again. The first window must be gone before the next is
  // awaited, or the old one would be taken for it.
  ASSERT_TRUE(Goes("ReSpinWindow"));
  ASSERT_TRUE(Comes("ReSpinWindow"));
  Pass(1);
  Tap("Panel/Close");
  ASSERT_TRUE(Until([&] { return !IsBetting(); }));
  ASSERT_TRUE(Get<slots::GameManager>().StartBet());
  ASSERT_TRUE(Comes("ReSpinWindow"));
  // The first bet notes one round, the bought spin goes on from the offer's 3 and adds one, and
  // the next bet starts with a reset.
  EXPECT_EQ(Find("Machine")->Get<slots::NotedRounds>()->noted, "reset +1 =3 +1 reset +1 ");
}

TEST_F(GlowcapGrottoTest, AResultThatCanNotBeShownLandsAndTheNextBetStarts) {
  EnterPlain(Json::Parse(R"({"result":[["A","ZZZ","C"],["A","B","C"],["A","B","C"],["A","B","C"]]})"), 0);
  // The second bet shows that the first one did not leave the game stuck.
  for (int bet = 0; bet < 2; ++bet) {
    ASSERT_TRUE(Get<slots::GameManager>().StartBet());
    ASSERT_TRUE(Until([&] { return !IsBetting(); }, 10));
    // A dot stands for what the server did not settle: the unknown ZZZ in reel 0 and the whole
    // fifth reel, for which no column was sent.
    EXPECT_THAT(Shown(), testing::MatchesRegex("A . C(\\|A B C){3}\\|. . ."));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("4 columns"), HasSubstr("ZZZ")));
  }
}

// GROTTO_SPINS=1000 for the long form.
TEST_F(GlowcapGrottoTest, OnALyingTabletItsSignHangsBesideTheMachine) {
  // Set before entering, so that the scene is laid out for this size.
  width = 1024, height = 768;
  EnterGrotto();
  const Json sign = Do(R"({"do":"tree","under":{"path":"Beside/Sign"}})")["objects"][0]["rect"],
             machine = Do(R"({"do":"tree","under":{"path":"Screen/Machine"}})")["objects"][0]["rect"];
  // A rect begins with its left edge and has its width at index 2, so the sign has to begin right
  // of the machine's right edge.
  EXPECT_GT(sign[0].Real(), machine[0].Real() + machine[2].Real());
  EXPECT_GT(sign[2].Real(), 120);
}

TEST_F(GlowcapGrottoTest, ItPlaysOnWithoutErrorsOrGrowth) {
  EnterGrotto();
  auto play = [&](int bets) {
    for (int bet = 0; bet < bets; ++bet) {
      ASSERT_TRUE(Comes("SpinControls/Spin"));
      Tap("SpinControls/Spin");
      ASSERT_TRUE(IsBetting());
      for (int waited = 0; IsBetting(); ++waited) {
        // Bounds the wait: a bet that never ends fails here instead of hanging the test.
        ASSERT_LT(waited, 2000);
        const bool isOffered = Find("Panel/Close");
        Pass(1);
        // Taps only a window that was already there a second ago, so one that has just come is not
        // closed at once.
        if (isOffered && Find("Panel/Close")) Tap("Panel/Close");
      }
      // What is seen is what is left of the server's columns.
      for (int i = 0; i < 5; ++i) {
        Json column = Game().SpinResult().SlotsLayout()[i];
        ASSERT_EQ(ReelAt(i).GetSymbol(2)->Name(), column[column.Size() - 1].Text()) << bet;
      }
    }
    // Lets the shows that outlast the bet come to an end before anything is counted.
    Pass(5);
  };
  const int bets = Repeats("GROTTO_SPINS", 12);
  // The first half creates what the game makes once and keeps, so only growth from bet to bet
  // shows up in the second. With the default of 12, each half has 6 bets.
  play(bets / 2);
  const Json before = Do(R"({"do":"stats"})");
  const int64_t objects = ObjectsInScenes();
  play(bets / 2);
  const Json after = Do(R"({"do":"stats"})");
  std::cout << before << '\n' << after << '\n';
  EXPECT_EQ(ObjectsInScenes(), objects);
  // The last win may still be heard.
  for (const char* count : {"tasks", "subscriptions", "tweens"}) {
    EXPECT_LE(after[count].Integer(), before[count].Integer() + 5) << count;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace tidewheel::glowcap_grotto
