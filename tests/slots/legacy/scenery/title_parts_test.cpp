/*
 * Runs single parts of a legacy machine against a small scene and a clock that the test moves by
 * hand. Load or LoadMachine builds the objects from JSON, the test starts a part, loop.Advance
 * lets its timers and tweens run, and the checks read what the scene then shows. The two record
 * tests load no scene; they check who hears of new data and how the values read back. Times add up
 * within a test, so a changed Advance shifts the checks after it.
 */
#include "core/time/server_time.h"
#include "slots/legacy/machine/win_parts.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/legacy/scenery/scene_effects.h"
#include "slots/legacy/scenery/title_indicators.h"
#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {
namespace {

// Four updates tell of freespins three times, and of id and free_mode not at all, though both come
// in on the way. GetInteger reads 0 while the record has no id, whereas ContainsKey and GetAttr
// already see the raw value.
TEST(GameSessionRecord, TellsOfTheKeysThatHaveChanged) {
  GameSessionRecord record;
  std::string told;
  for (const char* key : {"id", "freespins", "free_mode"}) {
    record.OnChange(key).Subscribe([&told, key] { told += std::string(key) + " "; }).EndWith(record);
  }
  record.Update(Json::Parse(R"({"freespins":5})"));
  EXPECT_EQ(record.GetInteger("freespins"), 0);  // it has no id yet
  EXPECT_TRUE(record.ContainsKey("freespins"));
  EXPECT_EQ(record.GetAttr("freespins"), Json(5));
  // The number comes as a string here and still has to read as an integer.
  record.Update(Json::Parse(R"({"id":1,"freespins":"5"})"));
  EXPECT_EQ(record.GetInteger("freespins"), 5);
  record.Update(Json::Parse(R"({"id":1,"freespins":4,"free_mode":2})"));
  record.Update(Json());
  EXPECT_EQ(told, "freespins freespins freespins ");
  EXPECT_FALSE(record.ContainsKey("free_mode"));
}

// Update runs BeforeSet, then AfterSet, then the data-change stream. Set runs the two hooks only,
// which is why "changed" stands once in the expected text.
TEST_F(MachineTest, ARecordThatIsSetTellsNobody) {
  struct : Record {
    // The old value still reads at this point, so the first call notes an empty win and the second
    // one notes 1.
    void BeforeSet(const Json&) override { told += "before " + GetString("win") + ", "; }
    void AfterSet(const Json&) override { told += "after " + GetString("win") + ", "; }
    std::string told;
  } record;
  record.OnDataChange().Subscribe([&] { record.told += "changed, "; }).EndWith(record);
  int64_t now = core::Utils::ServerTime().Now();
  record.Update(Json::Object({{"win", 1}, {"updated_at", now - 2}}));
  EXPECT_TRUE(record.isJustUpdated());
  record.Set(Json::Object({{"win", "1234567"}, {"boost", 1.5}, {"updated_at", now - 3}}));
  EXPECT_EQ(record.told, "before , after 1, changed, before 1, after 1234567, ");
  EXPECT_TRUE(record.DataBefore().IsNone());
  EXPECT_FALSE(record.isJustUpdated());
  EXPECT_EQ(record.GetDottedNumber("win"), "1,234,567");
  EXPECT_EQ(record.GetFloat("boost"), 1.5);
}

TEST_F(MachineTest, TheFreeSpinIndicatorShowsOnItsView) {
  app.Bind<FreeSpinIndicator>();
  auto& indicator = app.Get<FreeSpinIndicator>();
  // With no view loaded the call simply has to pass; the 8 set after loading is what the view
  // shows.
  indicator.SetFreeLeft(9);  // there is none yet
  Load(R"({"name":"Left","active":false,"Text":{}},
          {"name":"View","legacy.FreeSpinIndicatorView":{"_container":"Left","_freeLeft":"Left"}})");
  indicator.SetFreeLeft(8);
  indicator.Show();
  EXPECT_EQ(Get<Text>("Left").GetText(), "8");
  indicator.Hide();
  EXPECT_FALSE(world.FindByName("Left"));
}

// The text drops a started second: 1.5 seconds left read 00:01, and half a second reads 00:00 with
// the face already full. CloseTimer drops the callback, so acted stays 0 until the second timer
// runs out, which calls it once and hides the panel.
TEST_F(MachineTest, TheClockActsForThePlayer) {
  Load(
      Box("Face", {0, 0, 20, 20}) + "," + Box("Time", {0, 0, 20, 20}, R"(,"Text":{})") +
      R"(,{"name":"Clock","legacy.CountDownClock":{"imgClock":"Face","txtTimeLeft":"Time","panel":"Face"}})");
  auto& clock = Get<CountDownClock>("Clock");
  Object& panel = Find("Face");
  int acted = 0;
  clock.StartTimer(3, [&] { ++acted; });
  EXPECT_EQ(Get<Text>("Time").GetText(), "00:03");
  loop.Advance(1.5);
  EXPECT_EQ(Get<Text>("Time").GetText(), "00:01");
  loop.Advance(1);
  EXPECT_EQ(Get<Text>("Time").GetText(), "00:00");
  EXPECT_EQ(Get<Image>("Face").GetFillAmount(), 1);
  clock.CloseTimer();
  loop.Advance(3);
  EXPECT_EQ(acted, 0);
  clock.StartTimer(3, [&] { ++acted; });
  loop.Advance(3.1);
  EXPECT_EQ(acted, 1);
  EXPECT_FALSE(panel.IsActive());
}

TEST_F(MachineTest, AShakeEndsWhereItBegan) {
  Load(R"({"name":"Box","at":[30,40],"legacy.CamShakeEffect":{"positionShake":[9,5,0],"fCycleCount":3.5}})");
  const Vector3 place(30, 40);
  auto& shake = Get<CamShakeEffect>("Box");
  for (int i = 0; i < 2; ++i) {
    // Measured anew in each pass. The second one, begun by Restart, has to swing as far and end on
    // the same spot, so no offset may add up.
    float farthest = 0;
    loop.RunUntil(
        [&] {
          farthest = std::max(farthest, (Find("Box").LocalPosition() - place).Length());
          return !shake.IsOn();
        },
        5);
    EXPECT_GT(farthest, 5);
    EXPECT_EQ(Find("Box").LocalPosition(), place);
    shake.Restart();
  }
}

// The inactive first coin stays as a child and is counted too: sizes of 2, 4 and 1 mean one, three
// and no thrown coins.
TEST_F(MachineTest, CoinsAreThrownFromWhereTheFirstLies) {
  Load(R"({"name":"Spring","children":[{"name":"Coin","active":false,"at":[30,40],"legacy.TDCoin":{}}]})");
  Object& spring = Find("Spring");
  CoinSpringEffect(spring.FindChild("Coin")->Get<TDCoin>(), 1, 0.3);
  loop.Advance(0.1);
  ASSERT_EQ(spring.Children().size(), 2);
  EXPECT_GT(spring.Children()[1]->LocalPosition().y, 41);
  loop.Advance(2);
  EXPECT_EQ(spring.Children().size(), 4);
  loop.Advance(5);
  EXPECT_EQ(spring.Children().size(), 1);

  CoinSpringEffect(spring.FindChild("Coin")->Get<TDCoin>(), 1, 0.3);
  loop.Advance(2);
  spring.SetActive(false);
  spring.SetActive(true);
  loop.Advance(0.02);
  EXPECT_EQ(spring.Children().size(), 1) << "none hangs in the air until the next show";
}

// Lines 2 and 5 of a win, in turn, until the next spin.
TEST_F(MachineTest, DrawnLinesLightUpInTurn) {
  LoadMachine(R"(},"legacy.ReelBlink":{"ReelBGS":["Reel1/Back"]},)"
              R"("legacy.WinLines":{"winLines":["Reel0/Line1","Reel0/Line2","","","Reel0/Line5"])");
  Machine().RenderInitial({});
  auto lit = [&] {
    std::string names;
    for (const char* name : {"Reel0/Line1", "Reel0/Line2", "Reel0/Line5", "Reel1/Back"}) {
      if (Find("Machine").FindChild(name)->IsActive()) names += name + 6;
    }
    return names;
  };
  EXPECT_EQ(lit(), "");
  Machine().SkipIdleSpinning = true;
  Machine().StartSpin();
  Task<> shown = Machine()
                     .RenderSpinAsync(Json::Parse(
                         R"({"result":[],"lines":{"2":[[0,0],[1,0]],"5":[[0,1],[1,1]],"3":[[0,2]]}})"))
                     ->Render();
  ASSERT_TRUE(loop.RunUntil([&] { return !lit().empty(); }, 10));
  for (const char* now : {"Line2Back", "Line5Back", "Line2Back"}) {
    loop.Advance(0.1);
    EXPECT_EQ(lit(), now);
    loop.Advance(1.9);
  }
  Machine().StartSpin();
  loop.Advance(3);
  EXPECT_EQ(lit(), "");
}

TEST_F(MachineTest, LinesThatATitleDrawsLightUpTogetherOnce) {
  LoadMachine(R"(},"legacy.WinLines":{"areTogether":true,"areRepeated":false,"BlinkPeriodic":1)");
  std::string shown;
  auto& lines = Get<WinLines>("Machine");
  lines.LineShown
      .Subscribe(
          [&](const WinLines::Line& each) { shown += fmt::format("{}:{} ", each.number, each.cells.size()); })
      .EndWith(lines);
  // Lines in an array are numbered from 1 by their place; in an object the keys are the numbers,
  // kept in the order given.
  for (const char* won : {R"([[[0,0],[1,0]],[[0,1]]])", R"({"7":[[0,0],[1,0]],"4":[[0,1]]})"}) {
    lines.ShowWin(Json::Parse(won));
    loop.Advance(0.1);
    // The exchange empties the text, so the check three seconds later would catch a repeat.
    EXPECT_EQ(std::exchange(shown, ""), won[0] == '[' ? "1:2 2:1 " : "7:2 4:1 ");
    loop.Advance(3);
    EXPECT_EQ(shown, "");
  }
}

TEST_F(MachineTest, IndicatorsClimb) {
  Load(
      R"({"name":"Rounds","Slider":{},"legacy.RoundIndicator":{}},{"name":"Text","Text":{}},)"
      R"({"name":"Found","Slider":{},"legacy.CollectionIndicator":{"target":20,"zero":0.1,"txtProgress":"Text"}})");
  // Only the first entry names its type, and the list takes it over for the others. Round 12 shows
  // the same full bar as round 7.
  for (auto [round, level] : {std::pair(0, 0.329f), {3, 0.596f}, {7, 1.f}, {12, 1.f}}) {
    Get<RoundIndicator>("Rounds").Render(round);
    loop.Advance(1.1);
    EXPECT_NEAR(Get<Slider>("Rounds").GetValue(), level, 0.001) << round;
  }
  // The bar starts at "zero" and the finds share the rest: 0.1 + 0.9 * 5 / 20 = 0.325. A find of
  // 30 is held at the target of 20, in the text as well.
  for (auto [found, bar, text] : {std::tuple(5, 0.325f, "5 / 20"), {30, 1.f, "20 / 20"}}) {
    Get<CollectionIndicator>("Found").Render(found);
    // Finishes the tweens under this id at once, so no time has to pass before the checks.
    Tweens::Complete(symbolRendering);
    EXPECT_NEAR(Get<Slider>("Found").GetValue(), bar, 0.001);
    EXPECT_EQ(Get<Text>("Text").GetText(), text);
  }
}

}  // namespace
}  // namespace tidewheel::legacy
