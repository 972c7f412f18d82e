/*
 * Spins small machines built from JSON with the kit's variants of reels, machines and layouts, and
 * checks them by three traces: when a reel was told to stop, which sounds were played and where
 * things stand. TimedReel takes the times and the fixture's Spin sets up a round, with `begun` as
 * its zero. A test that wants another reel sets reelType before LoadMachine. The last test needs
 * no machine and covers the record of a reel's symbols.
 */
#include "slots/kit/kit_types.h"
#include "slots/kit/machine_variants.h"
#include "slots/kit/reel_layouts.h"
#include "slots/kit/reel_tools.h"
#include "slots/kit/reel_variants.h"
#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {

class TimedReel : public Reel {
 public:
  void Stop() override {
    toldToStop = Time::Now();
    Reel::Stop();
  }
  double toldToStop = 0;

  BOOST_DESCRIBE_CLASS(TimedReel, (Reel), (), (), ())
};

namespace {

class KitMachineTest : public MachineTest {
 protected:
  KitMachineTest() {
    AddKitTypes(types);
    types.Add<TimedReel>();
    reelType = "legacy.TimedReel";
    // Each sound is a group with a file of the same name, so Heard can give back the names used
    // here.
    for (const char* name : {"reel_stop", "Scatter_stop_1", "Scatter_stop_2", "Scatter_stop_5",
                             "star_reel_spin", "wait_scatter", "anticipate_bonus", "heaven", "earth"}) {
      audio.AddGroup({.name = name, .files = {name}});
    }
  }
  // With this symbol on each reel, or none that matters.
  Task<> Spin(std::string_view scatters, const std::string& more = "{}") {
    // One character stands for one reel and goes to its middle row: "S." gives a S c on the first
    // reel and a b c on the second. What `more` holds stays, apart from a result of its own, which
    // is replaced.
    Json data = Json::Parse(more);
    data.Set("result", Json::Array());
    for (char each : scatters)
      data["result"].Append(Json::Array({"a", each == '.' ? "b" : std::string(1, each), "c"}));
    // Emptied for each spin, so that Heard tells of the last one alone.
    speaker.played.clear();
    Machine().StartSpin();
    loop.Advance(0.3);
    begun = Time::Now();
    spin = Machine().RenderSpinAsync(data);
    return spin->Render();
  }
  void Finish(const Task<>& shown) {
    ASSERT_TRUE(loop.RunUntil([&] { return !shown.IsRunning(); }, 20));
  }
  // Works with TimedReel only: with any other reelType the cast to a reference throws.
  double ToldToStop(int reel) { return dynamic_cast<TimedReel&>(ReelAt(reel)).toldToStop - begun; }
  std::string Heard() const {
    std::string all;
    for (const auto& each : speaker.played) all += (all.empty() ? "" : " ") + each.sound;
    return all;
  }

  RenderTaskRef spin;
  double begun = 0;
};

TEST_F(KitMachineTest, ARunOfScattersIsNotToBeHurried) {
  LoadMachine("", 1, "legacy.TreasureSlots");
  Machine().RenderInitial({});
  Machine().SkipIdleSpinning = true;
  const Object& expected = *ReelAt(2).GetObject().FindChild("Expected");
  Task<> shown = Spin("SS...");
  ASSERT_TRUE(loop.RunUntil(
      [&] {
        // Asked for at every look, and still the reels keep the times below. The frame around the
        // third reel must show just while the second stands and the third turns.
        spin->SpeedUp();
        EXPECT_EQ(expected.IsActive(), !ReelAt(1).IsSpinning() && ReelAt(2).IsTurning());
        return !shown.IsRunning();
      },
      20));
  // Two scatters on the first reels make the third wait 3 seconds, from 1 to 4. It brings none,
  // and the others follow 0.35 seconds apart.
  const double stops[] = {0, 1, 4, 4.35, 4.7};
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(ToldToStop(i), stops[i], 0.02) << i;
  EXPECT_EQ(Heard(), "Scatter_stop_1 Scatter_stop_2 star_reel_spin reel_stop reel_stop reel_stop");
}

TEST_F(KitMachineTest, ScatterReelsLetThePlayerHearTheWait) {
  reelType = "legacy.OneScatterReel";
  LoadMachine("", 1, "legacy.ScatterCountSlots");
  Machine().RenderInitial({});
  // The first two scatters stop with the plain sound; the third, on the fourth reel, has one of
  // its own. The waiting sound starts with the second scatter.
  Finish(Spin("S.SS."));
  EXPECT_EQ(Heard(),
            "reel_stop reel_stop reel_stop wait_scatter Scatter_stop_5 wait_scatter reel_stop wait_scatter");
  Machine().AutoSnap = true;
  Finish(Spin("SS..."));
  EXPECT_EQ(Heard(), "reel_stop reel_stop reel_stop reel_stop reel_stop");
}

// It is heard as long as enough of them may come.
TEST_F(KitMachineTest, EachKindOfScatterCountsByItself) {
  reelType = "legacy.OneScatterReel";
  LoadMachine(R"("kinds":[{"names":["S"],"sound":"heaven"},{"names":["e"],"sound":"earth"}])", 1,
              "legacy.ScatterCountSlots");
  Machine().RenderInitial({});
  // Three of a kind are needed. In "..S.S" the first S can still become three with two reels to
  // come, so it is heard; the second, on the last reel, can't and stops plainly. In "SeSee" both
  // kinds can still reach three at each of their stops.
  for (auto [reels, heard] :
       {std::pair("SeSee", "heaven earth heaven wait_scatter earth wait_scatter earth wait_scatter"),
        {"..S.S", "reel_stop reel_stop heaven reel_stop reel_stop wait_scatter"},
        {"eSe..", "earth heaven earth wait_scatter reel_stop wait_scatter reel_stop wait_scatter"}}) {
    Finish(Spin(reels));
    EXPECT_EQ(Heard(), heard) << reels;
  }
}

TEST_F(KitMachineTest, AHorizontalReelLandsFromLeftToRight) {
  reelType = "legacy.HorizontalReel";
  LoadMachine("", 1, "legacy.TreasureSlots");
  Machine().RenderInitial({});
  Finish(Spin("S...."));
  EXPECT_EQ(Heard(), "reel_stop reel_stop reel_stop reel_stop reel_stop");
  EXPECT_EQ(Shown(0), "a S c");
  // The point counts as reel 0, row 2, the last of the three symbols, and so lies to the right of
  // the reel's middle.
  Vector3 last = ReelAt(0).GetObject().PointToLocal(GetPositions(Machine(), {{0.9f, 2.2f}})[0]);
  EXPECT_NEAR((last - Vector3(100, 0)).Length(), 0, 0.01);
}

TEST_F(KitMachineTest, TheBoardSlidesBeforeTheReelsStop) {
  LoadMachine(R"("board":".")", 1, "legacy.SlidingReelSlots");
  Machine().RenderInitial({});
  // The cases build on each other, as the board stays where the last one left it: 0 to 420, still
  // at 420, then back to 0. A slide takes 1.6 seconds, so 0.8 is its middle. It comes on top of
  // the 1.5 seconds of idle spinning, 3.1 in all, while the fast case has the slide alone.
  struct {
    const char* data;
    bool isFast;
    float halfway, x;
    double toldToStop;
  } cases[] = {{R"({"slide_to":3})", false, 210, 420, 3.1},
               {"{}", false, 420, 420, 1.5},
               {R"({"slide_to":1})", true, 210, 0, 1.6}};
  for (auto& c : cases) {
    Machine().SkipIdleSpinning = c.isFast;
    Task<> shown = Spin(".....", c.data);
    loop.Advance(0.8);
    EXPECT_NEAR(Find("Machine").LocalPosition().x, c.halfway, 5) << c.data;
    Finish(shown);
    EXPECT_NEAR(Find("Machine").LocalPosition().x, c.x, 0.01) << c.data;
    EXPECT_NEAR(ToldToStop(0), c.toldToStop, 0.05) << c.data;
    EXPECT_EQ(Heard().starts_with("anticipate_bonus"), c.x != c.halfway) << c.data;
  }
}

TEST_F(KitMachineTest, ATriangleShowsItsLinesInTurn) {
  LoadMachine("", 1, "legacy.TriangleSlots");
  Machine().RenderInitial({});
  Task<> shown = Spin(".....", R"({"lines":[[[0,0]],[[1,1]]]})");
  loop.Advance(3);
  // Each line has 2 seconds: the first begins at 5.5, the second at 7.5, and the round ends at
  // 9.5. A symbol is hidden while its line shows.
  for (auto [cell, seconds] : {std::pair(0, 5.5), {1, 7.5}}) {
    Object& symbol = Machine().GetSymbol(cell, cell)->GetObject();
    ASSERT_TRUE(loop.RunUntil([&] { return !symbol.IsActive(); }, 10));
    EXPECT_NEAR(Time::Now() - begun, seconds + 0.1, 0.05);
  }
  Finish(shown);
  EXPECT_NEAR(Time::Now() - begun, 9.5, 0.05);
}

TEST_F(KitMachineTest, LayoutsShrinkWithTheirMachine) {
  std::string reels;
  for (int i = 0; i < 10; ++i) {
    // Each reel begins with a comma, as it is put behind the symbol pool in the list of children.
    // Places of i * i and i differ for every reel, so one that is moved wrongly can't pass for
    // another.
    reels += fmt::format(
        R"(,{{"name":"Reel{}","at":[{},{}],"legacy.Reel":{{"movable":"Strip"}},"children":[{{"name":"Strip"}}]}})",
        i, i * i, i);
  }
  auto load = [&](const char* layout) {
    Load(fmt::format(
        R"({{"name":"Machine","scale":0.5,"legacy.Slots":{{}},"legacy.{}":{{}},"legacy.RectReelAreaLayout":
        {{"_areaWidth":10,"_cellWidth":1.5,"_frameWidth":0.5,"_reelHeight":3,"_cellHeight":1}},"children":[
        {{"legacy.SymbolPool":{{}},"children":[{{"name":"a","size":[100,100],"legacy.Symbol":{{}},
          "legacy.ClasicSlotsAutoScale":{{"symbolImage":"Picture","yPosBegin":-0.1,"yPosEnd":2.1}},
          "children":[{{"name":"Picture"}}]}}]}}{}]}})",
        layout, reels));
  };
  auto placeOf = [&](int reel) { return ReelAt(reel).GetObject().LocalPosition(); };
  load("ColossalSlotsLayout");
  // Reel 4 stood at (16, 4) and reel 9 at (81, 9): both are moved by the same (-12, -4).
  EXPECT_EQ(placeOf(4), Vector3(4, 0));
  EXPECT_EQ(placeOf(9), Vector3(69, 5));
  load("SlotsLayout");
  EXPECT_EQ(placeOf(9), Vector3(868.5f, 0));
  Vector3 cell = Get<RectReelAreaLayout>("Machine").GetPositions({{2.9f, 2.2f}})[0];
  EXPECT_NEAR((Find("Machine").PointToLocal(cell) - Vector3(-25, 100)).Length(), 0, 0.01);

  Machine().RenderInitial(Layout(10, {"a", "a", "a"}));
  loop.Frame(0.01);
  // The middle row keeps its size and place. In the outer rows the pictures of reels 0 and 2 also
  // move towards reel 1, by the same distance.
  for (auto [reel, row, scale, shift] :
       {std::tuple(0, 1, 1., 0.), {0, 0, 0.864, 6.82}, {1, 2, 0.864, 0.}, {2, 2, 0.864, -6.82}}) {
    Object& symbol = Machine().GetSymbol(reel, row)->GetObject();
    EXPECT_NEAR(symbol.LocalScale().x, scale, 0.01) << reel << row;
    EXPECT_NEAR(symbol.FindChild("Picture")->LocalPosition().x, shift, 0.01) << reel << row;
  }
}

TEST(ReelingRecord, IsWrittenAndRead) {
  ReelingRecord record{.stoppedAt = 4};
  // Reset also puts stoppedAt back from 4 to -1. The random symbols leave in the order they came,
  // so "c" is gone and "d" is what the JSON has to carry over.
  record.Reset({"a", "b"});
  record.EnqueueToRandom("c");
  record.EnqueueToRandom("d");
  EXPECT_EQ(record.DequeueFromRandom(), "c");
  EXPECT_EQ(FromJson<ReelingRecord>(ToJson(record)).ToString(),
            "initial: | a| b\nrandom: | d\nresult: \nstopped at: -1\nsnapped at: -1\n");
}

}  // namespace

}  // namespace tidewheel::legacy
