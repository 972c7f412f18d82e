/*
 * Plays bets whose results are dealt beforehand and checks how the fifteen main reels, their
 * features and the changes between states behave. A test deals its results with Visit, plays them
 * in that order with Bet, and looks at the scene in between or once BetEnds. Some deals are broken
 * on purpose: the bet must still reach its end, and TakeErrors must give just the errors that were
 * expected. Others sign in again in the middle of a bet or compare counts of objects over many
 * changes.
 */
#include "engine/base/random.h"
#include "tests/objects_in_scenes.h"
#include "tests/slots/titles/dragon_playhouse/playhouse.h"

namespace tidewheel::dragon_playhouse {
namespace {

// Each name serves both as a deal and as the state that this deal leads into.
const std::string acts[] = {"bonus", "ice_wall", "bay_battle", "dragon_nest"};

// Reels 0 to 4 are the victor's here and 5 to 9 stand above them in the same columns, so what reel
// 2 gains reel 7 loses: 3 + 3 cells become 5 + 1, as "extends" has 2 for that column.
TEST_F(PlayhouseTest, ABattleStretchesTheVictorUntilTheNextSpin) {
  const std::string spin = R"("result":)" + Grid();
  Visit(Result("main",
               spin + R"(,"lines":[[],[[[0,3],[1,3]]]],"feature":{"type":"reels_battle","victor":"house_one",
                                  "extends":[0,1,2,1,0],"add_wild":[[2,4]]})") +
        "," + Result("main", spin));
  // The height of the reel's window in cells of 80 units: 240 is three cells.
  auto cells = [&](int reel) { return ReelAt(reel).GetObject().Parent()->Size().y / 80; };
  Bet();
  double growsFrom = 0, growsUntil = 0;
  const std::vector<double> stops = StopTimes("main", [&](double now) {
    // The last frame at three cells and the last below five enclose the growth, so their
    // difference is how long it takes.
    if (cells(2) == 3) growsFrom = now;
    if (cells(2) < 5) growsUntil = now;
    EXPECT_NEAR(cells(2) + cells(7), 6, 0.001);
  });
  // The other ten reels stop first, from 0 s for reel 5 to 1.8 s for reel 14.
  for (int i = 5; i < 15; ++i) EXPECT_NEAR(stops[i], (i - 5) * 0.2, 0.07) << i;
  EXPECT_NEAR(growsUntil - growsFrom, 2, 0.05);
  // The victor's reels wait for the full height: reel 0 is told to stop 0.5 s after it, reel 4
  // after 1.3 s.
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(stops[i] - growsUntil, 0.5 + i * 0.2, 0.09) << i;
  ASSERT_TRUE(BetEnds());
  // Names count columns from one: the wild at [2,4] is in Lower3. The first list of lines is empty
  // and the second belongs to the upper reels, so [1,3] lights Upper2.
  EXPECT_TRUE(Find("Lower3/Reel/Floating/W1") && Find("Upper2/Reel/Strip/C1/WinningAni/Light"));
  EXPECT_EQ(cells(7), 1);

  // The stretched reels stay until this bet, and take 2 s to go back before anything spins.
  Bet();
  const double began = Time::Now();
  ASSERT_TRUE(Until([&] { return Set().IsSpinning(); }));
  EXPECT_NEAR(Time::Now() - began, 2, 0.06);
  EXPECT_EQ(cells(2), 3);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// A wild reads as its name, column and row. For "copy_wild" the copy lands five columns and two
// rows further on: 2,0 gives also 7,2, and 4,1 gives 9,3.
TEST_F(PlayhouseTest, FeaturesLeaveTheirWildsAndOneThatFailsStopsNothing) {
  struct {
    // A null error means that none may come. An empty one still demands exactly one error, but
    // takes whatever text it has, as for the battle without its members.
    const char *feature, *wilds, *error = nullptr;
  } cases[] = {
      {R"("type":"copy_wild","from":"house_one","add_wild":[[2,0]])", "W3 2,0 W3 7,2 "},
      {R"("type":"copy_wild","from":"other","add_wild":[[4,1]])", "W3 4,1 W3 9,3 "},
      {R"("type":"dragon_fire","add_wild":[[[[1,0],[1,2]],[[4,1]]],[[[3,1]]]])",
       "W2 1,0 W2 1,2 W2 3,1 W2 6,3 "},
      {R"("type":"copy_wild","add_wild":[[9,1]])", "", "no column 9"},
      {R"("type":"reels_battle")", "", ""},
      {R"("type":"juggling")", "", "There is no render node for feature type juggling"},
  };
  std::string deals;
  for (auto& c : cases) {
    deals += Result("main",
                    fmt::format(R"("result":{},"lines":[[[[0,0]]]],"feature":{{{}}})", Grid(), c.feature)) +
             ",";
  }
  // Each deal above ends in a comma, so one more has to close the list.
  Visit(deals + R"("plain")");
  for (auto& c : cases) {
    SCOPED_TRACE(c.feature);
    Bet();
    ASSERT_TRUE(BetEnds());
    std::string wilds;
    for (const Ref<slots::Reel>& reel : Set().Reels()) {
      // Reels are visited by index, so the wilds of lower columns come first in the text that is
      // compared.
      for (slots::Symbol* each : reel->GetObject().FindChild("Floating")->GetAllInChildren<slots::Symbol>()) {
        wilds += fmt::format("{} {},{} ", each->Name(), each->FirstCol, each->FirstRow);
      }
    }
    EXPECT_EQ(wilds, c.wilds);
    EXPECT_FALSE(Set().IsSpinning());
    // The line through [0,0] must light up even after a feature that failed, since the win is
    // shown after it.
    EXPECT_TRUE(Find("Lower1/Reel/Strip/C1/WinningAni/Light"));
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), c.error ? 1 : 0);
    if (c.error) EXPECT_THAT(errors[0], HasSubstr(c.error));
  }
}

TEST_F(PlayhouseTest, StatesChangeWhateverIsMissingOrFails) {
  // Without its curtains the transition into the bay cannot be built, which gives the third of the
  // errors below.
  WriteContent(
      "games/dragon_playhouse/playhouse.template.json",
      std::regex_replace((std::ostringstream()
                          << std::ifstream("content/games/dragon_playhouse/playhouse.template.json").rdbuf())
                             .str(),
                         std::regex("@games/dragon_playhouse/bay/curtains"), ""));
  // Only the last result has no free spins left and so ends the bet: all five are played by a
  // single Bet.
  Visit(
      Result("main", R"("result":)" + Grid(), 4, 0, SwitchTo("circus", "null")) + "," +
      Result("circus", R"("result":[])", 3, 700, SwitchTo("ice_wall", "null")) + "," +
      Result("ice_wall", R"("ice_line":[7],"result":)" + Columns(10), 2, 0, SwitchTo("bay_battle", "null")) +
      "," +
      Result("bay_battle", R"("drop_wild":{"drop_row":7},"result":)" + Columns(6), 1, 0,
             SwitchTo("dragon_nest", "null")) +
      "," + Result("dragon_nest", R"("result":[])", 0, 800, SwitchTo("main", "null")));
  const Object* main = &Set().GetObject();
  Bet();
  std::vector<std::string> states{"main"};
  ASSERT_TRUE(Until([&] {
    // Looks in each frame and notes a state only when it differs from the last, so the list holds
    // the order of changes and not their length.
    if (State() != states.back()) states.push_back(State());
    return !IsBetting();
  }));
  // The empty name stands for "circus", which has no renderer; the bet goes on from there all the
  // same.
  EXPECT_THAT(states, ElementsAre("main", "", "ice_wall", "bay_battle", "dragon_nest", "main"));
  // The main reels must be the same object as before, not a set built anew.
  EXPECT_EQ(&Set().GetObject(), main);
  // 700 from the circus and 800 from the nest, less the bet of 1,000.
  ExpectWon(500);
  EXPECT_THAT(Calls("perform"), testing::Not(testing::Contains(HasSubstr("free_mode"))));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Invalid state renderer name circus"), HasSubstr("no ice line"),
                          HasSubstr("Transition"), HasSubstr("no top row 7"), HasSubstr("no multipliers")));
}

// PLAYHOUSE_KILLS=20 for the long form.
TEST_F(PlayhouseTest, StartedAgainInAnyStateTheBetGoesOn) {
  for (int kill = 0; kill < Repeats("PLAYHOUSE_KILLS", 1); ++kill) {
    for (const std::string act : {"reels_battle", "bonus", "ice_wall", "bay_battle", "dragon_nest"}) {
      SCOPED_TRACE(act);
      Visit('"' + act + '"');
      Bet();
      const bool isMain = act == "reels_battle";
      ASSERT_TRUE(Until([&] { return isMain || State() == act; }));
      // A random moment, so repeated runs break off at different points of the bet.
      Pass(Random::Float(0.1f, isMain ? 8 : 25));
      const slots::SpinResult last = Get<slots::GameDataSource>().SpinResult();
      // A result that ends in a change of state already counts as the state it leads to, so that
      // is where the player must come back. Without such an event it is the state of the result
      // itself.
      const Json change = last.FindEvent("switch_state"),
                 state = change.IsNone() ? last.Game()["state"] : change["state"];
      ComeAgain();
      ASSERT_EQ(State(), state.Text());
      if (State() != "dragon_nest") EXPECT_TRUE(ReelAt(0).GetSymbol(0));
      if (State() == "bonus") EXPECT_NE(TextOf("Meters/Grand/Amount"), "");
      // The rest of the bet is played without another Bet.
      ASSERT_TRUE(BetEnds());
      EXPECT_EQ(State(), "main");
      ExpectServerAgrees();
      ASSERT_THAT(TakeErrors(), IsEmpty());
    }
  }
}

// The bet ends while still in the bonus, so coming again enters that state. The layout starts with
// A2 and the last result with C1, which tells the two apart, and 7 times the bet of 1,000 reads
// 7,000.
TEST_F(PlayhouseTest, ALayoutThatBringsItsJackpotsIsEnteredAsItIs) {
  Visit(fmt::format(R"({{"win":0,"bet_standard":1000,"game":{{"state":"bonus"}},
      "initial_layout":{{"layout":{},"jackpot":{{"lion":{{"from":7,"to":7}}}}}},
      "events":[{{"type":"spin","result":{}}},{{"type":"bet_finish"}}]}})",
                    Times(3, R"(["A2","B1","C1","C2"])"), Grid()));
  Bet();
  ASSERT_TRUE(BetEnds());
  ComeAgain();
  EXPECT_EQ(TextIn("Lion/Amount"), "7,000");
  EXPECT_EQ(ReelAt(0).GetSymbol(0)->Name(), "A2");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// Here the spin itself carries the jackpots and has no "result" at all, so the amounts must not
// depend on finding reels in it.
TEST_F(PlayhouseTest, JackpotsAreThereAlsoAfterAResultWithoutReels) {
  Visit(R"({"win":0,"bet_standard":1000,"game":{"state":"bonus"},
      "events":[{"type":"spin","jackpot":{"lion":{"from":7,"to":7}}},{"type":"bet_finish"}]})");
  Bet();
  ASSERT_TRUE(BetEnds());
  ComeAgain();
  EXPECT_EQ(TextIn("Lion/Amount"), "7,000");
}

// PLAYHOUSE_ROUNDS=25 for the long form: each has eight changes.
TEST_F(PlayhouseTest, ChangesOfStateLeaveNothingBehind) {
  // The counts of the last round are compared with those of an earlier one, when what is loaded
  // once is already there: round 1 of 2, or round 3 of 25. This needs at least two rounds.
  const int rounds = Repeats("PLAYHOUSE_ROUNDS", 2), warm = std::min(3, rounds - 1);
  const std::string mixed = Times(3, Times(5, R"(["A1","A2","A3","B1","B2"])"));
  std::string deals;
  for (int round = 0; round < rounds; ++round) {
    for (const std::string& act : acts) deals += R"("copy_wild",")" + act + R"(",)";
    deals += Result("main", R"("result":)" + mixed) + ",";  // ends the sound of the last win
  }
  Visit(deals + R"("plain")");
  std::string counted;
  for (int round = 1; round <= rounds; ++round) {
    // Nine bets a round, as many as were dealt for it: a "copy_wild" and an act for each of the
    // four, then the mixed one.
    for (size_t bet = 0; bet <= 2 * std::size(acts); ++bet) {
      Bet();
      ASSERT_TRUE(BetEnds());
    }
    ExpectServerAgrees();
    // Leaves time for what still runs after a bet, which would otherwise be counted as left
    // behind.
    Pass(5);
    const Json stats = Do(R"({"do":"stats"})");
    const std::string counts = fmt::format("{} objects, {} tasks, {} subscriptions", ObjectsInScenes(),
                                           stats["tasks"].Text(), stats["subscriptions"].Text());
    if (round == warm) counted = counts;
    if (round == rounds) EXPECT_EQ(counts, counted);
    RecordProperty("counts", counts);
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PlayhouseTest, EachStateCanBeRehearsed) {
  Start("games/dragon_playhouse/rehearsal");
  ASSERT_TRUE(Comes("Buttons/Spin"));
  // Each button is paired with an object that only has to appear after a spin in the state it
  // leads to.
  for (auto [button, seen] : {std::pair("ToMain", "Lane3/W3"),
                              {"ToBonus", "DragonBoard"},
                              {"ToWall", "Rubble"},
                              {"ToBay", "Stretch"},
                              {"ToNest", "Pick/Coin1"}}) {
    Tap(button);
    Pass(3);
    Tap("Buttons/Spin");
    EXPECT_TRUE(Comes(seen)) << button;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace tidewheel::dragon_playhouse
