/*
 * Plays whole spins on the loop's clock and checks when the reels land, what they show and what a
 * win leaves behind. The usual path is LoadMachine, RenderInitial, StartSpin, then a result
 * through RenderSpinAsync or SetResult, after which the loop runs until the task has ended or the
 * reels stand. RespinSlots shows how a subclass adds steps of its own to a spin. The stop planners
 * are tested without a machine, from short texts that describe the reels.
 */
#include "slots/legacy/machine/slots.h"

#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {
// As a title does it: the reels named by a round turn again, and land on its result.
class RespinSlots : public Slots {
 public:
  // This collects the reel numbers in the order they stop, and then the end, so that a single text
  // shows the whole course of a spin.
  std::string seen;

 protected:
  // The steps run in this order: the first result, then the rounds of respins, then the closing
  // step.
  Steps CreateSpinRenderTasks() override {
    return {Step(&RespinSlots::Next_RenderResult), Step(&RespinSlots::Next_RenderRespin),
            Step(&RespinSlots::RenderEnd)};
  }
  TweenSequence RenderRespin(int round) override {
    return MakeSequence().Append({*this, [this, round] { Respin(ResultOf(round)); }});
  }
  void RenderRespinResult(int round, core::Resume resume) override {
    // The callback is registered before the result is given, so that the end of the spin can't be
    // missed however soon it comes.
    OnceSpinFinished(resume);
    SetResult(ResultOf(round));
  }
  void OnReelStop(int reel) override { seen += std::to_string(reel); }

 private:
  // An empty column in a round means that this reel stays as it is.
  Layout ResultOf(int round) const { return ToLayout(Data()["rounds"][round]["result"]); }
  RenderTaskRef RenderEnd() {
    // The step lasts 0.2 seconds and this call is due after 0.5, so it falls after the end of the
    // spin. The end must cancel it, and " too late" must not show up in the text.
    StopHelper.Delay(0.5, {*this, [this] { seen += " too late"; }});
    seen += " end";
    return slots::render_task::Delay(0.2);
  }

  BOOST_DESCRIBE_CLASS(RespinSlots, (Slots), (), (), ())
};

namespace {

const Layout start{{"a", "b", "c"}, {"a", "b", "c"}, {"a", "b", "c"}, {"a", "b", "c"}, {"a", "b", "c"}};

TEST_F(MachineTest, TheReelsStopOneAfterTheOther) {
  LoadMachine();
  Slots& machine = Machine();
  machine.RenderInitial(start);
  EXPECT_EQ(Shown(2), "a b c");
  std::vector<double> landing, landed;
  for (int i = 0; i < 5; ++i) {
    // OnRenderFinalMove comes when a reel begins its last movement and onSpinFinished when that is
    // over. Both subscriptions end with the machine.
    ReelAt(i).OnRenderFinalMove.Subscribe([&] { landing.push_back(Time::Now()); }).EndWith(machine);
    ReelAt(i).onSpinFinished.Subscribe([&] { landed.push_back(Time::Now()); }).EndWith(machine);
  }

  machine.StartSpin();
  loop.Advance(0.3);
  // Times below count from the arrival of the result, not from the start of the spin 0.3 seconds
  // earlier.
  double shown = Time::Now();
  Task<> task =
      machine
          .RenderSpinAsync(Json::Parse(
              R"({"result":[["c","d","e"],["a","a","a"],["b","b","b"],["d","d","d"],["e","nothing"]],
                            "lines":[[[0,1],[1,1],[2,1]]],"win":500})"))
          ->Render();
  ASSERT_TRUE(loop.RunUntil([&] { return !task.IsRunning(); }, 10));
  ASSERT_EQ(landing.size(), 5);
  // The last reel, for example, is due 1.5 + 0.35 * 4 + 0.25 = 3.15 seconds after the result.
  for (int i = 0; i < 5; ++i) {
    // The step under way, four more, and the bounce.
    EXPECT_NEAR(landing[i] - shown, 1.5 + 0.35 * i + 0.25, 0.06) << i;
    EXPECT_NEAR(landed[i] - landing[i], 0.4, 0.03) << i;
  }
  EXPECT_EQ(Shown(0), "c d e");
  EXPECT_EQ(Shown(3), "d d d");
  // The result for this reel has only two entries and one of them is unknown. It still lands, with
  // its known symbol in the lowest row.
  EXPECT_EQ(Shown(4)[0], 'e');
}

// They land at once, and nothing of that reaches the next spin.
TEST_F(MachineTest, AHurriedSpinLeavesNothingForTheNext) {
  LoadMachine();
  Slots& machine = Machine();
  machine.RenderInitial(start);
  // The first stop is due after 1.5 seconds and the second after 1.85. So one pass hurries before
  // any reel was told to stop, the other between the first two stops.
  for (double hurriedAfter : {0.2, 1.6}) {
    machine.StartSpin();
    RenderTaskRef task = machine.RenderSpinAsync(
        Json::Parse(R"({"result":[["a","a","a"],["a","a","a"],["a","a","a"],["a","a","a"],["a","a","a"]]})"));
    Task<> shown = task->Render();
    loop.Advance(hurriedAfter);
    task->SpeedUp();
    loop.Advance(0.9);
    EXPECT_EQ(shown.Status(), TaskStatus::Done);
    EXPECT_EQ(Shown(4), "a a a");
    machine.StartSpin();
    loop.Advance(1.4);
    // No result has come for this spin, so the reel must still turn. A stop left over from the
    // hurried spin would have landed it by now.
    EXPECT_TRUE(ReelAt(4).IsSpinning());
    machine.AbortSpin();
    loop.Advance(3);
    EXPECT_FALSE(ReelAt(4).IsSpinning());
    EXPECT_EQ(Shown(4), "a a a");  // what was there before
  }
}

// As fast at any frame rate.
TEST_F(MachineTest, TheReelsRollEvenly) {
  LoadMachine();
  Machine().RenderInitial(start);
  Machine().StartSpin();
  loop.Advance(0.5);
  Object& strip = *ReelAt(3).GetObject().FindChild("Strip");
  // A cell is 50 units high and takes 0.05 seconds, which makes 21 units for a frame of 0.021. The
  // 50 frames cover about 21 cells, so passing from one cell to the next must not make the strip
  // jump either.
  for (int i = 0; i < 50; ++i) {
    float before = strip.LocalPosition().y;
    loop.Frame(0.021);
    EXPECT_NEAR(before - strip.LocalPosition().y, 50 * 0.021 / 0.05, 0.01);
  }
}

TEST_F(MachineTest, AReelThatMayBringTheLastScatterLetsThePlayerWait) {
  struct {
    const char* result;
    std::vector<double> landing;  // after the first
    bool isHurried = false;
  } cases[] = {
      {R"([["a","e","a"],["b","b","b"],["a","a","e"],["a","a","a"],["a","a","a"]])", {0.35, 0.7, 3.05, 5.4}},
      {R"([["a","e","a"],["e","b","b"],["a","a","e"],["a","a","a"],["a","a","a"]])", {0.35, 2.7, 3.05, 3.4}},
      {R"([["a","e","a"],["e","b","b"],["a","a","e"],["a","a","a"],["a","a","a"]])",
       {0.35, 1.4, 1.4, 1.4},
       true},
      {R"([["a","a","a"],["b","b","b"],["a","a","a"],["a","a","e"],["e","a","a"]])", {0.35, 0.7, 1.05, 1.4}},
  };
  for (auto& c : cases) {
    // With two scatters down, each following reel waits 2 seconds more until a third comes. In the
    // first case they lie on reels 0 and 2, so reel 3 lands at 0.7 + 0.35 + 2 = 3.05 and reel 4 at
    // 3.05 + 2.35 = 5.4. In the second, reel 2 waits and brings the third, and the rest follow at
    // 0.35 again.
    LoadMachine(R"("scatter":"e","stoppingDelayWatingLastScatter":2)", 1, "legacy.SuspenseSlots");
    Machine().RenderInitial(start);
    std::vector<double> landing;
    for (int i = 0; i < 5; ++i) {
      ReelAt(i).OnRenderFinalMove.Subscribe([&] { landing.push_back(Time::Now()); }).EndWith(Machine());
    }
    // Without the idle time the first reel lands soon after the result, so the hurry at 1.4
    // seconds falls into the wait for reel 2, and the remaining reels land together.
    Machine().SkipIdleSpinning = true;
    Machine().StartSpin();
    loop.Advance(0.3);
    RenderTaskRef spin = Machine().RenderSpinAsync(Json::Object({{"result", Json::Parse(c.result)}}));
    Task<> shown = spin->Render();
    if (c.isHurried) {
      loop.Advance(1.4);
      spin->SpeedUp();
    }
    ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 10));
    ASSERT_EQ(landing.size(), 5);
    // Only the distances to the first landing are compared, so the time before it doesn't matter.
    for (int i = 1; i < 5; ++i) EXPECT_NEAR(landing[i] - landing[0], c.landing[i - 1], 0.1) << c.result << i;
  }
}

// Whenever he hurries, or not at all, and also where reels land together.
TEST_F(MachineTest, NobodyWaitsForAReelThatHasLanded) {
  for (int i = 0; i < 10; ++i) {
    // Each moment is tried twice, first with free reels and then, through a longest symbol of 2,
    // with locked ones. At 30 seconds the spin is long over, and hurrying it must do no harm.
    double hurriedAfter = std::vector{0.2, 1.0, 1.4, 1.7, 30.0}[i / 2];
    LoadMachine(R"("scatter":"e")", 1 + i % 2, "legacy.SuspenseSlots");
    Machine().RenderInitial(start);
    Machine().StartSpin();
    RenderTaskRef spin = Machine().RenderSpinAsync(
        Json::Parse(R"({"result":[["e","a","a"],["e","b","b"],["a","a","a"],["a","a","a"],["a","a","a"]]})"));
    Task<> shown = spin->Render();
    loop.Advance(hurriedAfter);
    spin->SpeedUp();
    loop.Advance(1.5);
    EXPECT_EQ(shown.Status(), TaskStatus::Done);
    for (int i = 0; i < 5; ++i) {
      // "Expected" marks a reel that is being waited for. The scatters on the first two reels make
      // the third such a reel, and the mark must be gone once all have landed.
      EXPECT_FALSE(ReelAt(i).GetObject().FindChild("Expected")->IsActive()) << hurriedAfter << ' ' << i;
    }
  }
}

// Whatever the server sends, the reels land, full.
TEST_F(MachineTest, AResultThatCanNotBeShownLandsAllTheSame) {
  for (const char* reel : {R"([])", R"(["nothing","a","a"])", R"(["a_b","a","a"])", R"(["a_7","a","a"])",
                           R"(["a","tall_5","a"])", R"(["a","a","big[2x2]"])",
                           R"(["a","a","a","a","a","a","a","a","a","a","a","a","a","a","a","a"])"}) {
    LoadMachine("", 2);
    Machine().RenderInitial(start);
    int objects = world.ObjectCount();
    // The second spin starts from what the odd result has left on the reel.
    for (int i = 0; i < 2; ++i) {
      Machine().StartSpin();
      Json result = Json::Parse(R"([["a","a","a"],["a","a","a"],["a","a","a"],["a","a","a"]])");
      result.Append(Json::Parse(reel));
      // The lines name a reel 7, which doesn't exist, and that mustn't keep the spin from ending
      // either.
      Task<> shown =
          Machine()
              .RenderSpinAsync(Json::Object({{"result", result}, {"lines", Json::Parse("[[[0,0],[7,1]]]")}}))
              ->Render();
      ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 10)) << reel;
      EXPECT_EQ(ReelAt(4).GetSymbols(0, 2).size(), 3) << reel;
    }
    // A result that can't be shown must neither lose symbols nor add any.
    EXPECT_EQ(world.ObjectCount(), objects) << reel;
  }
}

TEST_F(MachineTest, ATitleSpinsReelsAgain) {
  types.Add<RespinSlots>();
  LoadMachine("", 1, "legacy.RespinSlots");
  Machine().RenderInitial(start);
  for (bool isSnapping : {false, true}) {
    Machine().AutoSnap = isSnapping;
    Machine().StartSpin();
    Task<> shown = Machine()
                       .RenderSpinAsync(Json::Parse(R"({
                           "result":[["a","a","a"],["a","a","a"],["a","a","a"],["a","a","a"],["a","a","a"]],
                           "rounds":[{"lines":[],"result":[[],["b","b","b"],[],["c","c","c"],[]]},
                                     {"lines":[],"result":[[],[],[],["d","d","d"],[]]}]})"))
                       ->Render();
    ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 20));
    loop.Advance(1);
    EXPECT_EQ(Shown(0) + "|" + Shown(1) + "|" + Shown(3), "a a a|b b b|d d d");
    // All five reels stop first, then 1 and 3 in the first round and 3 alone in the second. It is
    // the same whether the machine snaps to its results or not.
    EXPECT_EQ(std::exchange(Get<RespinSlots>("Machine").seen, ""), "01234133 end");
  }
}

// A plain machine has no taste of its own: scatters neither delay it nor end what a win shows. And what an
// earlier spin was to sound like isn't heard in one that jumps to its result.
TEST_F(MachineTest, APlainMachineMakesNothingOfScatters) {
  LoadMachine(R"("winStage":"Win")");
  Machine().RenderInitial(start);
  // This stands for a sound that an earlier spin has chosen; the next one has to replace it by the
  // plain one.
  ReelAt(1).StopSound = "Scatter_stop_2";
  Machine().AutoSnap = true;
  Machine().StartSpin();
  Task<> shown = Machine()
                     .RenderSpinAsync(Json::Parse(R"({"lines":[[[3,0],[4,0]]],
                         "result":[["S","a","a"],["S","b","b"],["S","a","a"],["a","a","a"],["a","a","a"]]})"))
                     ->Render();
  Object& stage = *Find("Machine").FindChild("Win");
  ASSERT_TRUE(loop.RunUntil([&] { return stage.IsActive(); }, 2));
  EXPECT_EQ(ReelAt(1).StopSound, "reel_stop");
  loop.Advance(1.1);
  EXPECT_EQ(shown.Status(), TaskStatus::Done);
  Machine().RenderScatter(Json::Parse("[[0,0]]"));
  loop.Advance(0.5);
  EXPECT_NEAR(Machine().GetSymbol(0, 0)->GetObject().LocalScale().x, 1.5, 0.02);
  // The two symbols of the winning line are still on the stage, although a scatter is being shown
  // meanwhile.
  EXPECT_EQ(stage.GetAllInChildren<Symbol>(true).size(), 2);
}

TEST(StopPlan, ScattersLetThePlayerWait) {
  using Plan = std::function<StopPlan(std::vector<ReelOutlook>, const StopTimes&)>;
  // The rule is captured by value, because the plan is called after this function has returned and
  // its parameter is gone.
  auto run = [](ScatterRun rule) -> Plan {
    return [rule](auto reels, auto times) { return PlanScatterRun(reels, times, rule); };
  };
  struct {
    Plan plan;
    std::string_view reels;  // S has a scatter; = stops with the one before
    // Example: "SS..." gives "0/1 1/2 4? 4.35 4.7 held". A scatter on the first reel puts the
    // second at 1 instead of 0.35, two in a row let the third wait 3 seconds more and mark it, and
    // as it brings none the rest follow at 0.35.
    const char* stops;       // seconds; ? is expected; the number of its scatter sound, or - for none at all
  } cases[] = {
      {PlanEvenStops, "SS.==", "0 0.35 0.7 0.7 0.7"},
      {run({}), ".SSS.", "0 0.35 0.7 1.05 1.4"},
      {run({}), "S.S..", "0/1 1 1.35 1.7 2.05 held"},
      {run({}), "SS...", "0/1 1/2 4? 4.35 4.7 held"},
      {run({}), "SSSS.", "0/1 1/2 4?/3 4.35 4.7 held"},
      {run({.pairedReels = 3}), "SS.S..", "0/1 1/2 4? 0- 1- 4- held"},
      {run({.soundingReels = 5, .waitsForMore = true}), "SSSS.", "0/1 0.35/2 3.35?/3 6.35?/4 9.35? held"},
      {run({.soundingReels = 5, .waitsForMore = true}), "SSS.S.", "0/1 0.35/2 3.35?/3 6.35? 6.7 9.7 held"},
      {PlanScatterCount, "S.S..", "0 0.35 0.7 4.05? 7.4?"},
      {PlanScatterCount, "SS=..", "0 0.35 0.35 3.7? 7.05?"},
  };
  for (auto& c : cases) {
    std::vector<ReelOutlook> reels;
    for (char each : c.reels) reels.push_back({each == 'S', each == '='});
    // The times are 0.35 between plain stops, 1 after the first scatter of a run and 3 for an
    // expected reel. PlanScatterCount adds both, as in 0.7 + 0.35 + 3 = 4.05.
    StopPlan plan = c.plan(reels, {0.35, 1, 3});
    std::string stops;
    for (const ReelStop& each : plan.stops) {
      stops += fmt::format("{}{:.3g}{}", stops.empty() ? "" : " ", each.seconds, each.isExpected ? "?" : "");
      if (each.sound.empty()) stops += "-";
      // The prefix has 13 characters, so what is left is the number alone.
      if (each.sound.starts_with("Scatter_stop_")) stops += "/" + each.sound.substr(13);
    }
    EXPECT_EQ(stops + (plan.holdsSnap ? " held" : ""), c.stops) << c.reels;
  }
}

TEST_F(MachineTest, TheSymbolsOfAWinStepForwardUntilTheNextSpin) {
  LoadMachine(R"("winStage":"Win")");
  Machine().RenderInitial(start);
  Machine().StartSpin();
  Json spin = Json::Parse(
      R"({"result":[["a","b","c"],["a","b","c"],["a","b","c"],["d","b","c"],["a","b","c"]],
          "lines":[[[0,0],[1,0],[2,0]],[[0,2],[1,1],[2,0]]],"win":500})");
  ReelAt(1).PlaceFloatingSymbol(0, "e");  // what lies over a cell has won, not what it covers
  Task<> shown = Machine().RenderSpinAsync(spin)->Render();
  ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 10));
  auto forward = [&] {
    std::string names;
    for (Symbol* each : Find("Machine").FindChild("Win")->GetAllInChildren<Symbol>(true))
      names += each->Name();
    return names;
  };
  // The two lines have six cells but share the lowest one of reel 2, which steps forward once.
  // Reel 1 gives "e" for its covered cell and "b" for the one above.
  EXPECT_EQ(forward(), "aeacb");
  // Its lines lead through the cells, also when the machine has changed its place since.
  Machine().GetObject().SetLocalScale({0.5f, 0.5f, 1});
  Machine().GetObject().SetLocalPosition({100, 0, 0});
  loop.Advance(2);
  const Line& line = Get<Line>("Line");
  ASSERT_EQ(line.GetPoints().size(), 3);
  // Either of the two lines may be drawn at this moment. The first stays in row 0, the second goes
  // down from row 2 to row 0, so its row is 2 - reel.
  const bool isLevel = line.GetPoints()[0].y == line.GetPoints()[2].y;
  for (int reel = 0; reel < 3; ++reel) {
    const Vector3 drawn = line.GetObject().PointToWorld(line.GetPoints()[reel]);
    const Vector3 cell = ReelAt(reel).CellCenter(isLevel ? 0 : 2 - reel);
    EXPECT_NEAR(drawn.x, cell.x, 0.01);
    EXPECT_NEAR(drawn.y, cell.y, 0.01);
  }
  Machine().StartSpin();
  EXPECT_EQ(forward(), "");
  // The symbols are back in their reels, and the "e" that lay over reel 1 is gone.
  EXPECT_EQ(Shown(0) + "|" + Shown(1), "a b c|a b c");
  Machine().SetResult(start);
  loop.Advance(3);
  EXPECT_EQ(Shown(0) + "|" + Shown(3), "a b c|a b c");
}

TEST_F(MachineTest, ACellIsWhereItsSymbolLands) {
  LoadMachine();
  const Object& reel = ReelAt(0).GetObject();
  for (bool isLower : {false, true}) {
    ReelAt(0).halfGridMore = isLower;
    Machine().StartSpin();
    Machine().SetResult(start);
    loop.Advance(5);
    const Vector3 symbol = reel.PointToLocal(Machine().GetSymbol(0, 1)->GetObject().Position());
    // A symbol's position is its lower edge and CellCenter is the middle, half a cell higher. This
    // must hold with and without the half cell of offset.
    EXPECT_NEAR(reel.PointToLocal(ReelAt(0).CellCenter(1)).y, symbol.y + ReelAt(0).LocalCellHeight() / 2,
                0.01);
  }
}

TEST_F(MachineTest, HalfCellsAreThoseOfThisSpin) {
  LoadMachine();
  Machine().RenderInitial(start);
  Machine().SkipIdleSpinning = true;
  // The second result has no "offset", so what the first has set must be cleared and not carried
  // over.
  for (auto [more, isLower] : {std::pair(R"(,"offset":[true,false,true])", true), {"", false}}) {
    Machine().StartSpin();
    const Task<> shown =
        Machine().RenderSpinAsync(Json::Parse(fmt::format(R"({{"result":[]{}}})", more)))->Render();
    ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 10));
    EXPECT_EQ(ReelAt(0).halfGridMore, isLower) << more;
    EXPECT_FALSE(ReelAt(1).halfGridMore);
  }
}

// On its result, or, if none has come, on what it has shown before.
TEST_F(MachineTest, WhatStillTurnsCanBeLanded) {
  LoadMachine();
  Machine().RenderInitial(start);
  for (const char* shown : {"a b c", "c a b"}) {
    Machine().StartSpin();
    loop.Advance(1);
    // In the second pass one reel gets its result before the landing is asked for, while the
    // others have none.
    if (shown[0] == 'c') ReelAt(4).SetResult({"c", "a", "b"});
    Task<> landed = Machine().LandAsync();
    ASSERT_TRUE(loop.RunUntil([&] { return !landed.IsRunning(); }, 5));
    EXPECT_FALSE(ReelAt(0).IsSpinning() || ReelAt(4).IsSpinning());
    EXPECT_EQ(Shown(4), shown);
  }
  Slots& machine = Machine();
  machine.StartSpin();
  // An inactive machine can't finish its movement, so a task that waited for it would never end.
  machine.GetObject().SetActive(false);  // it can't land now, and holds nothing up
  Task<> landed = machine.LandAsync();
  loop.Advance(0.1);
  EXPECT_FALSE(landed.IsRunning());
}

TEST_F(MachineTest, TheWinOfASecondMachineEndsByItself) {
  LoadMachine(R"("winStage":"Win","winningRenderType":"BOTH","renderingId":"second")");
  Machine().RenderInitial(start);
  Machine().SkipIdleSpinning = true;
  Machine().StartSpin();
  Task<> shown = Machine().RenderSpinAsync(Json::Parse(R"({"result":[],"lines":[[[0,0]]]})"))->Render();
  Object& stage = *Find("Machine").FindChild("Win");
  ASSERT_TRUE(loop.RunUntil([&] { return stage.IsActive(); }, 5));
  // The machine has a "renderingId" of its own, so completing the common group must leave its win
  // running. Only StopWinRendering ends it.
  Tweens::Complete(symbolRendering);
  EXPECT_TRUE(stage.IsActive());
  Machine().StopWinRendering();
  EXPECT_FALSE(stage.IsActive());
}

TEST_F(MachineTest, OnlyTheReelsOfARespinTurn) {
  LoadMachine();
  Slots& machine = Machine();
  machine.RenderInitial(start);
  int finished = 0;
  machine.onSpinFinished.Subscribe([&] { ++finished; }).EndWith(machine);
  // Reels with an empty column stay where they are, in Respin as well as in SetResult. The end of
  // the spin is still told once, when the single turning reel has landed.
  machine.Respin({{}, {"d", "d", "d"}, {}, {}, {}});
  loop.Advance(0.3);
  EXPECT_TRUE(ReelAt(1).IsSpinning());
  EXPECT_FALSE(ReelAt(0).IsSpinning());
  machine.SetResult({{}, {"d", "d", "d"}, {}, {}, {}});
  loop.Advance(2);
  EXPECT_EQ(Shown(0) + "|" + Shown(1), "a b c|d d d");
  EXPECT_EQ(finished, 1);
}

// After thousands of spins, too, each symbol lies exactly on its cell, and none is lost.
TEST_F(MachineTest, TheStripNeverWearsOut) {
  LoadMachine();
  Slots& machine = Machine();
  machine.RenderInitial(start);
  int objects = 0;
  for (int spin = 0; spin < 300; ++spin) {
    machine.StartSpin();
    machine.SetResult(start);
    loop.Advance(0.1);
    machine.Snap();
    ASSERT_TRUE(loop.RunUntil([&] { return !ReelAt(4).IsSpinning(); }, 5));
    loop.Advance(0.05);
    // The count is taken after a hundred spins, when the pool has had time to grow to what it
    // needs. From then on it must stay the same.
    if (spin == 100) objects = world.ObjectCount();
  }
  EXPECT_EQ(Shown(4), "a b c");
  Reel& last = ReelAt(4);
  // The comparison allows only the last digits of a float to differ, so even a tiny error added by
  // each spin would show after 300 of them.
  EXPECT_FLOAT_EQ(last.GetSymbol(1)->GetObject().Position().y,
                  last.GetObject().Position().y + last.Pool().CellHeight());
  EXPECT_EQ(world.ObjectCount(), objects);
}

TEST_F(MachineTest, SymbolsCoverSeveralCells) {
  LoadMachine("", 2);
  Slots& machine = Machine();
  const std::vector<std::string> plain{"a", "a", "a"};
  // A name with "_1" is the second cell of a symbol from below. "tall_1" in row 0 therefore begins
  // in row -1, under the window, while "tall" in row 2 reaches beyond its top.
  machine.RenderInitial({{"tall_1", "a", "tall"},
                         plain,
                         plain,
                         {"big[2x2]", "big[2x2]_1", "a"},
                         {"big[2x2]", "big[2x2]_1", "b"}});
  EXPECT_EQ(Shown(0), "tall_1 a tall");
  EXPECT_EQ(ReelAt(0).GetSymbol(0)->FirstRow, -1);
  // The big symbol covers two reels and two rows, so all four cells lead to one and the same
  // object.
  EXPECT_EQ(machine.GetSymbol(3, 0), machine.GetSymbol(4, 1));
  EXPECT_EQ(Shown(4), "big[2x2] big[2x2]_1 b");

  machine.StartSpin();
  loop.Advance(0.3);
  machine.SetResult({{"a", "tall", "tall_1"},
                     plain,
                     plain,
                     {"c", "big[2x2]", "big[2x2]_1"},
                     {"d", "big[2x2]", "big[2x2]_1"}});
  loop.Advance(5);
  EXPECT_EQ(Shown(0), "a tall tall_1");
  EXPECT_EQ(Shown(4), "d big[2x2] big[2x2]_1");
  EXPECT_EQ(machine.GetSymbol(3, 1), machine.GetSymbol(4, 2));

  // One of those that are held in step turns alone.
  machine.RenderInitial({plain, plain, plain, plain, {"b", "b", "b"}});
  // The reel that is to turn alone must not drag along the others that share its locker, nor wait
  // for them.
  machine.Respin({{}, {}, {}, {}, plain});
  loop.Advance(0.3);
  machine.SetResult({{}, {}, {}, {}, plain});
  loop.Advance(5);
  EXPECT_EQ(Shown(4), "a a a");

  // It leaves the others, and is as fast as it likes.
  ReelAt(4).Change(ReelAt(4).Pool(), nullptr);
  ReelAt(4).SetStepTime(0.01f);
  machine.StartSpin();
  loop.Advance(0.3);
  machine.SetResult({plain, plain, plain, {"c", "big[2x2]", "big[2x2]_1"}, {"b", "b", "b"}});
  loop.Advance(0.95);
  EXPECT_FALSE(ReelAt(4).IsSpinning());
  loop.Advance(3);
  EXPECT_EQ(Shown(3).substr(0, 1) + "|" + Shown(4), "c|b b b");
}

// What lies above falls by as many cells as have gone from below it, and new symbols follow.
TEST_F(MachineTest, AnEmptiedReelIsEmptyUpToItsTop) {
  LoadMachine();
  Reel& reel = ReelAt(0);
  // The last row is the highest one the map knows, far above the visible three, and Clear has to
  // reach it as well.
  ASSERT_TRUE(reel.TryPlaceSymbol(reel.Map().LastRow(), "a", true));
  reel.Clear();
  EXPECT_TRUE(reel.Map().Symbols().empty());
}

TEST_F(MachineTest, SymbolsFallIntoTheGaps) {
  LoadMachine("", 2);
  // Without the long symbols, what lies above the window takes one cell each, so the symbol in row
  // 3 falls by exactly the number of rows removed.
  for (int i = 0; i < 5; ++i) ReelAt(i).DisableSymbols({"tall", "big[2x2]"});  // above, by chance
  Machine().RenderInitial({{"a", "tall", "tall_1"}, {"a", "b", "c"}});
  for (auto& [reel, rows, shown] : std::vector<std::tuple<int, std::vector<int>, std::string>>{
           {0, {0}, "tall tall_1 "}, {1, {0, 2}, "b "}}) {
    Reel& falling = ReelAt(reel);
    std::string above = falling.GetSymbol(3)->Name();
    // The symbols are still showing their win when they are taken away, and going back to the pool
    // has to end that.
    for (int row : rows) falling.GetSymbol(row)->RenderWinning(untilCompleted);
    falling.DropSymbols(rows);
    loop.Advance(0.7);
    EXPECT_EQ(Find("Pool").GetAllInChildren<Symbol>().size(), 0);  // what has gone doesn't blink there
    // Only the beginning is compared, since the symbols that follow from above are chosen at
    // random.
    EXPECT_EQ(Shown(reel).substr(0, shown.size()), shown);
    // With row 0 gone, the symbol of row 3 is now in row 2; with rows 0 and 2 gone, it is in row
    // 1.
    EXPECT_EQ(falling.GetSymbol(3 - static_cast<int>(rows.size()))->Name(), above);
    for (Symbol* each : falling.GetSymbols(0, 6)) {
      EXPECT_NEAR(each->GetObject().Position().y,
                  falling.GetObject().Position().y + each->FirstRow * falling.Pool().CellHeight(), 0.01);
    }
    // The reel has been filled up again above the window, so the next fall finds symbols there.
    EXPECT_TRUE(falling.GetSymbol(6));
  }
}

}  // namespace
}  // namespace tidewheel::legacy
