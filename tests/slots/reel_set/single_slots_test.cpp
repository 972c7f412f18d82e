/*
 * Spins the reel set from the fixture and checks when its reels stop, what lies on them and which
 * symbols are lit. A spin has a fixed order: StartRender is awaited, RenderResult gives a task,
 * and rendering that task stops the reels and shows the wins. The later tests take the symbol pool
 * and a symbol's effects by themselves, in a scene with only a pool. Most tests end by checking
 * the error log, where bad cells and failed draws are reported.
 */
#include "engine/base/random.h"
#include "slots/reel_set/symbol_effects.h"
#include "tests/slots/reel_set/reel_set.h"

namespace tidewheel::slots {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST_F(ReelSetTest, TheReelsStopAsFastAsThePlayerLikes) {
  constexpr double rollOut = 0.5 + 0.4, jump = 0.2 + 0.4;  // after the step that is under way
  // Each case gives the mode, when the task is hurried, when reel 0 rests, the gap between reels
  // and how long the show goes on after the last. In mode 0, reel 0 rests at 0.5 + 0.9 = 1.4 and
  // reel 4 at 1.4 + 4 * 0.2 = 2.2. Hurried at 0.1, all rest together at 0.1 + 0.6 = 0.7. The last
  // case is hurried at 1.0, after its reels rest at 0.6, so only the tail shrinks, from 0.8 to
  // 0.35.
  struct {
    FastMode mode;
    std::optional<double> hurried;
    double firstRests, interval, tail;
  } cases[] = {
      {0, {}, 0.5 + rollOut, 0.2, 0.8}, {1, {}, rollOut, 0.2, 0.8}, {2, {}, jump, 0, 0.8},
      {0, 0.1, 0.1 + jump, 0, 0},       {0, 0.6, 0.6 + jump, 0, 0}, {2, 1.0, jump, 0, 0.35},
  };
  Load();
  for (auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    SetFastMode(c.mode);
    Await(Set().StartRender());
    Pass(0.3);
    const double began = Time::Now();
    // In mode 1 the column begins with the upper half of a tall symbol and ends with the lower
    // half of another, so both edges cut through one.
    RenderTaskRef task = Set().RenderResult(Spin(c.mode == 1 ? "tall_1 A tall" : "A B C"));
    Task<> shown = task->Render();
    std::vector<double> rests(5);
    ASSERT_TRUE(Until([&] {
      const double now = Time::Now() - began;
      // Called again at every look from then on, so repeated calls mustn't change anything.
      if (c.hurried && now >= *c.hurried) task->SpeedUp();
      for (int i = 0; i < 5; ++i) {
        // Overwritten while the reel spins, which leaves the last moment it was seen moving.
        if (ReelAt(i).IsSpinning()) rests[i] = now;
      }
      return !shown.IsRunning();
    }));
    for (int i = 0; i < 5; ++i) EXPECT_NEAR(rests[i], c.firstRests + i * c.interval + 0.02, 0.06) << i;
    EXPECT_NEAR(Time::Now() - began - rests[4], c.tail + 0.04, 0.06);
    EXPECT_THAT(Shown(), testing::EndsWith(c.mode == 1 ? "|tall_1 A tall" : "|A B C"));
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ReelSetTest, LockedReelsStopTogetherUnderOneSymbol) {
  Load("RollingReel", true);
  Await(Set().StartRender());
  const char* columns = "A B C|big[2x2] big[2x2]_1 A|big[2x2] big[2x2]_1 B|A B C|A B C";
  Task<> shown = Set().RenderResult(Spin(columns, R"("lines":[[[1,0],[2,1]],[[0,0],[9,0]]])"))->Render();
  const double began = Time::Now();
  ASSERT_TRUE(Until([&] { return !ReelAt(1).IsSpinning(); }));
  // Reel i is told to stop at 0.5 + 0.2 * i, which is 0.7 for reel 1 and 1.1 for reel 3. Reel 2
  // would be due at 0.9 but stops along with reel 1.
  EXPECT_NEAR(Time::Now() - began, 0.7 + 0.95, 0.06);
  EXPECT_FALSE(ReelAt(2).IsSpinning());
  ASSERT_TRUE(Until([&] { return !ReelAt(3).IsSpinning(); }));
  EXPECT_NEAR(Time::Now() - began, 1.1 + 0.95, 0.06);
  Await(shown);
  EXPECT_EQ(Shown(), columns);
  // Both reels hold the same object. The line crosses it in two cells and it is still lit only
  // once. Reel 9 is reported without keeping [0,0] from being lit.
  EXPECT_EQ(ReelAt(1).GetSymbol(0), ReelAt(2).GetSymbol(1));
  EXPECT_EQ(Lit(1, 0), 1);
  EXPECT_EQ(Lit(0, 0), 1);
  EXPECT_EQ(Lit(0, 1), 0);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no reel 9")));

  Await(Set().StartRender());
  EXPECT_EQ(Lit(1, 0), 0);
}

TEST_F(ReelSetTest, WhatLiesAboveAWinFallsIntoItsPlace) {
  struct {
    const char *columns, *lines, *left;
  } cases[] = {
      {"A B tall tall_1 C|A B C", "[[[0,1],[0,0]]]", "tall tall_1 C|A B C|A B C|A B C|A B C"},
      {"tall_1 A B C D|A B C", "[[[0,0]]]", "B C D|A B C|A B C|A B C|A B C"},
      // A wide symbol leaves all of its reels, and falls only where all of them have room.
      {"A B C|big[2x2] big[2x2]_1 A B C|big[2x2] big[2x2]_1 D E F|A B C", "[[[1,1]]]",
       "A B C|A B C|D E F|A B C|A B C"},
      {"A B C|A big[2x2] big[2x2]_1 B|D big[2x2] big[2x2]_1 E|A B C", "[[[1,0],[2,0]]]",
       "A B C|big[2x2] big[2x2]_1 B|big[2x2] big[2x2]_1 E|A B C|A B C"},
  };
  Load("RollingReel", true);
  for (auto& c : cases) {
    Await(Set().StartRender());
    Await(
        Set().RenderResult(Spin(c.columns, fmt::format(R"("rounds":[{{"lines":{}}}])", c.lines)))->Render());
    EXPECT_EQ(Shown(), c.left);
    // The names must reach well past the three rows in sight even after cells were taken away.
    for (int i = 0; i < 5; ++i) EXPECT_GT(ReelAt(i).GetInitialData().size(), 10) << c.columns;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ReelSetTest, ARowThatIsNotSeenWinsNothingAndMovesNothing) {
  Load();
  Await(Set().StartRender());
  // Reel 1 holds "D" in row 3, but only rows 0 to 2 can win. Of the four cells just [1,2] counts:
  // "C" goes and "D" falls into its place.
  Await(Set()
            .RenderResult(Spin("A B C D E", R"("rounds":[{"lines":[[[0,-1],[1,3],[1,2],[2,99]]]}])"))
            ->Render());
  EXPECT_EQ(Shown(), "A B C|A B D|A B C|A B C|A B C");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("row -1"), HasSubstr("row 3"), HasSubstr("row 99")));
}

TEST_F(ReelSetTest, DroppingReelsComeToRestOnTheirResult) {
  Load("DroppingReel", true);
  const char* results[] = {"A B C|D E F|A A A|B B B|C C C",
                           "tall_1 A tall|A big[2x2] big[2x2]_1|B big[2x2] big[2x2]_1|tall tall_1 D|F E D"};
  for (int spin = 0; spin < 300; ++spin) {
    // A hundred spins in each of the modes 0, 1 and 2.
    SetFastMode(spin / 100);
    Await(Set().StartRender());
    ASSERT_FALSE(ReelAt(0).GetSymbol(0));
    // The two more names go to the last reel only, and must neither be seen nor leave symbols
    // behind.
    RenderTaskRef task = Set().RenderResult(Spin(results[spin % 2] + std::string(" A B")));
    Task<> shown = task->Render();
    // Hurries at a random step, to hit each stage of the drop sooner or later; a high number may
    // let the spin end unhurried.
    int64_t hurriedIn = Random::Int(0, 200);
    ASSERT_TRUE(Until([&] {
      if (--hurriedIn < 0) task->SpeedUp();
      return !shown.IsRunning();
    }));
    ASSERT_EQ(Shown(), results[spin % 2]) << spin;
    // The first result has 15 single symbols. The second has 3 + 2 + 1 + 2 + 3 = 11, as the big
    // one is counted once for both reels and the whole tall one fills two cells.
    ASSERT_EQ(Set().GetObject().GetAllInChildren<Symbol>().size(), spin % 2 ? 11 : 15) << spin;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ReelSetTest, AHalfGridReelRestsHalfACellLowerEachTime) {
  Load();
  Reel& reel = ReelAt(0);
  auto heightOf = [&](Symbol* symbol) {
    return reel.GetObject().PointToLocal(symbol->GetObject().Position()).y;
  };
  // The second half-cell spin rests at 50 again and not at 0, and the third returns to 100.
  for (bool isHalf : {true, true, false}) {
    reel.halfGridMore = isHalf;
    Await(Set().StartRender());
    // From the second pass on, this shows that the start of a spin clears away the floating "E" of
    // the pass before.
    EXPECT_THAT(reel.GetObject().FindChild("Floating")->GetAllInChildren<Symbol>(), IsEmpty());
    Await(Set().RenderResult(Spin("A B C D"))->Render());
    EXPECT_NEAR(heightOf(reel.GetSymbol(1)), isHalf ? 50 : 100, 0.1);
    // A floating symbol lies at the height of the row's own symbol and doesn't replace it: the
    // reel still gives "B".
    EXPECT_NEAR(heightOf(reel.PlaceFloatingSymbol(1, "E")), isHalf ? 50 : 100, 0.1);
    EXPECT_EQ(reel.GetSymbol(1)->Name(), "B");
  }
}

TEST_F(ReelSetTest, ASymbolShakesAndShinesAndIsAsItWasAfterwards) {
  WriteContent("shine.material.json", R"({"like":"outline"})");
  WriteContent("pool.scene.json", R"({"children":[
      {"name":"Pool","slots.SymbolPool":{"initialPoolSize":1},"children":[
        {"name":"A","slots.Symbol":{},"Image":{},
         "slots.ShakePositionEffect":{"Tags":["winning"],"_duration":0.6},
         "slots.MaterialReplaceSymbolEffect":{"Tags":["winning"],"target":".","renderEffect":"shine"}}]}]})");
  Start("pool");
  ASSERT_TRUE(Comes("Pool"));
  SymbolPool& pool = *Find("Pool")->Get<SymbolPool>();
  Symbol& symbol = *pool.GetSymbolObject("A");
  Object& object = symbol.GetObject();
  // The distance from the middle of the cell at that height, whichever way the symbol is shaken.
  auto offset = [&](float cell) {
    return std::hypot(object.LocalPosition().x, object.LocalPosition().y - cell);
  };
  auto shines = [&] { return object.Get<Graphic>()->GetMaterial() != nullptr; };
  auto shake = [&] {
    symbol.RenderEffect("winning");
    Pass(0.1);
    EXPECT_GT(offset(100), 0.1);
    EXPECT_TRUE(shines());
  };
  object.SetLocalPosition({0, 100, 0});

  shake();
  // A second start mustn't take the shaken position for the place to return to.
  shake();  // in the middle of the first
  Pass(1);
  EXPECT_NEAR(offset(100), 0, 0.01);

  shake();
  // No time passes before the checks, so stopping has to restore the place and the material at
  // once.
  symbol.StopEffect("winning");
  EXPECT_NEAR(offset(100), 0, 0.01);
  EXPECT_FALSE(shines());

  // Nothing of it goes with the symbol to its next cell.
  shake();
  pool.RetakeSymbol(symbol);
  ASSERT_EQ(pool.GetSymbolObject("A"), &symbol);
  object.SetLocalPosition({0, 300, 0});
  // Longer than the 0.6 seconds of the shake: one still running would pull the symbol off its new
  // cell.
  Pass(1);
  EXPECT_NEAR(offset(300), 0, 0.01);
  EXPECT_FALSE(shines());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ReelSetTest, ThePoolDrawsByWeight) {
  WriteContent("pool.scene.json", R"({"children":[
      {"name":"Pool","slots.SymbolPool":{"symbolWeights":[{"name":"C","weight":0}]},"children":[
        {"name":"A","slots.Symbol":{}},{"name":"B","slots.Symbol":{}},{"name":"C","slots.Symbol":{}}]}]})");
  Start("pool");
  ASSERT_TRUE(Comes("Pool"));
  SymbolPool& pool = *Find("Pool")->Get<SymbolPool>();
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) {
    // The weight given here counts for this draw only; "B" keeps its default of 100 and "C" has 0.
    // That makes 300 / 400 of 4000 draws, or 3000, and 100 is more than three standard deviations.
    ++drawn[pool.GetRandomName({{"A", 300}})];
    ASSERT_EQ(pool.FindPlaceholderName({"A"}), "B");
  }
  EXPECT_NEAR(drawn["A"], 3000, 100);
  EXPECT_EQ(drawn["C"], 0);
  // With all weights at 0 a name still comes back, and no error is logged.
  EXPECT_EQ(pool.GetRandomName({{"A", 0}, {"B", 0}}), "C");
  EXPECT_THAT(TakeErrors(), IsEmpty());
  // Only "C" is left, and its weight is 0. One of the excluded names is given instead, with an
  // error.
  EXPECT_THAT(pool.FindPlaceholderName({"A", "B"}), testing::AnyOf("A", "B"));
  EXPECT_EQ(TakeErrors().size(), 1);
}

}  // namespace
}  // namespace tidewheel::slots
