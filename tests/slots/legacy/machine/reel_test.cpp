/*
 * Tests single reels and the symbol pool below the level of a full game. One test spins a locked
 * group a hundred times with random frame lengths and random moments of hurry, and after each
 * landing compares names, shared symbols and positions. Others check the order in which the pool
 * hands out symbols, and a reel subclass that runs along another axis.
 */
#include "engine/base/random.h"
#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {

class SidewaysReel : public Reel {
  Vector3 Axis() const override { return {1, 0, 0}; }
  // There is no closing movement here, but FinishSpin still has to be called, or the reel would go
  // on counting as spinning.
  void RenderFinalMove() override { FinishSpin(); }

  BOOST_DESCRIBE_CLASS(SidewaysReel, (Reel), (), (), ())
};

namespace {

// Three reels that are held in step, in frames of any length.
TEST_F(MachineTest, ALockedGroupLandsLevelWithItsSymbols) {
  std::string reels;
  for (int i = 0; i < 3; ++i) {
    reels += fmt::format(
        R"(,{{"name":"Reel{}","legacy.Reel":{{"movable":"Strip","locker":"Machine"}},"children":[{{"name":"Strip"}}]}})",
        i);
  }
  Load(R"({"name":"Machine","legacy.ReelLocker":{},"legacy.Slots":{},"children":[
             {"name":"Pool","legacy.SymbolPool":{"cellHeight":1.45,"stepTime":0.052,"maxSymbolLength":3},"children":[
               {"name":"a","legacy.Symbol":{}},{"name":"b","legacy.Symbol":{}},{"name":"bar[1x3]","legacy.Symbol":{}},
               {"name":"big[3x3]","legacy.Symbol":{"length":3}}]})" +
       reels + "]}");
  // Each column is given to all three reels. Row 1 always holds a symbol three reels wide, and the
  // last column cuts two big ones: the top row of one lies at the bottom, the first row of another
  // at the top.
  const std::vector<std::string> results[] = {{"a", "bar[1x3]", "b"},
                                              {"big[3x3]", "big[3x3]_1", "big[3x3]_2"},
                                              {"big[3x3]_2", "bar[1x3]", "big[3x3]"}};
  Machine().RenderInitial(Layout(3, results[1]));
  Machine().SkipIdleSpinning = true;
  // Frames last from 4 to about 100 milliseconds, some shorter and some longer than a step of
  // 0.052 seconds.
  auto frame = [&] { loop.Frame(static_cast<double>(Random::Int(4, 101)) / 1000); };
  for (int spin = 0; spin < 100; ++spin) {
    const std::vector<std::string>& column = results[spin % 3];
    Machine().StartSpin();
    for (int64_t i = Random::Int(0, 20); i > 0; --i) frame();
    RenderTaskRef task = Machine().RenderSpinAsync(Json::Object({{"result", ToJson(Layout(3, column))}}));
    Task<> shown = task->Render();
    const int64_t hurriedIn = Random::Int(0, 30);
    for (int i = 0; shown.IsRunning(); ++i, frame()) {
      ASSERT_LT(i, 1000);
      // The spin may be over before this frame is reached, in which case nobody hurries it.
      if (i == hurriedIn) task->SpeedUp();
    }
    for (int i = 0; i < 3; ++i) {
      ASSERT_EQ(Shown(i), column[0] + " " + column[1] + " " + column[2]) << spin;
      // A symbol that spans the reels is one object, and every reel must return that same one.
      ASSERT_EQ(ReelAt(i).GetSymbol(1), ReelAt(0).GetSymbol(1)) << spin;
      for (Symbol* each : ReelAt(i).GetSymbols(-1, 3)) {
        // A cell of 1.45 is 145 units in the reel's own space. A symbol may begin below the
        // window: with "big[3x3]_2" in row 0 its first row is -2, so it has to lie at -290.
        ASSERT_NEAR(ReelAt(i).GetObject().PointToLocal(each->GetObject().Position()).y, each->FirstRow * 145,
                    0.1);
      }
    }
  }
}

TEST_F(MachineTest, ThePoolHandsOutWhatHasWaitedLongest) {
  LoadMachine();
  SymbolPool& pool = ReelAt(0).Pool();
  Symbol* first = pool.GetSymbolObject("a");
  pool.RetakeSymbol(*first);
  // The same symbol is handed back a second time on purpose; it must not wait in the pool twice.
  pool.RetakeSymbol(*first);
  // The pool starts with 30 of each symbol. The other 29 come first and this one at i = 29. Had it
  // been queued twice, it would turn up again in the calls after that.
  for (int i = 0; i < 40; ++i) EXPECT_EQ(pool.GetSymbolObject("a") == first, i == 29) << i;
}

// A title's reel, with an axis and a landing of its own.
TEST_F(MachineTest, AReelMayRunSideways) {
  types.Add<SidewaysReel>();
  Load(R"({"name":"Machine","children":[
             {"name":"Pool","legacy.SymbolPool":{},"children":[{"name":"a","legacy.Symbol":{}},{"name":"b","legacy.Symbol":{}}]},
             {"name":"Reel0","legacy.SidewaysReel":{"movable":"Strip"},"children":[{"name":"Strip"}]}]})");
  Reel& reel = ReelAt(0);
  reel.RenderInitial({"a", "a", "a"});
  reel.Spin();
  loop.Advance(0.4);
  // Cells are 100 units wide here, so the strip has run more than three of them, towards negative
  // x.
  EXPECT_LT(Find("Strip").LocalPosition().x, -300);
  reel.SetResult({"b", "a", "b"});
  reel.Stop();
  loop.Advance(0.6);
  EXPECT_FALSE(reel.IsSpinning());
  EXPECT_EQ(Shown(0), "b a b");
  EXPECT_EQ(reel.GetSymbol(2)->GetObject().LocalPosition(), Vector3(200, 0, 0));
  // After landing the strip is back at its origin and the symbols carry the positions, row 2 at
  // 200.
  EXPECT_EQ(Find("Strip").LocalPosition(), Vector3());
}

}  // namespace
}  // namespace tidewheel::legacy
