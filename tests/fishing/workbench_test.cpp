/*
 * Tries the developers' scenes and lets the game play alone for a long time. The tests press the
 * workbench's buttons by their text and look for the effect in the game. The long run counts
 * shots, objects and heap memory minute by minute, to find seats that stall and anything that
 * piles up.
 */
#include <malloc.h>

#include "fishing/workbench/odds_bench.h"
#include "shell/app_info.h"
#include "tests/fishing/cabinet.h"
#include "tests/objects_in_scenes.h"

namespace tidewheel::fishing {

namespace {

class Workbench : public CabinetTest {
 protected:
  void Open() {
    Start("cabinet/workbench");
    Strike({KeyCode::Space});
    Pass(0.5);
  }
};

TEST_F(Workbench, TheKillRuleReturnsTheCostLessTheGain) {
  Open();
  Game().Odds.SetGainRatio(0.04f);
  First<Test_Probability>().Test_FishDieRatio();
  long long used = 0, got = 0;
  // The totals are read back from the printed line, so its wording must stay in step with this
  // format.
  ASSERT_EQ(std::sscanf(First<Test_Probability>().LastLine().c_str(), "scoreUsed = %lld scoreGetted = %lld",
                        &used, &got),
            2);
  std::cout << First<Test_Probability>().LastLine() << "\n";
  EXPECT_EQ(used, 1'000'000'000);
  // A gain of 0.04 leaves 0.96 of the billion spent. The tolerance is half a percent of the stake,
  // since the kills are random.
  EXPECT_NEAR(static_cast<double>(got), 0.96e9, 0.005e9);
}

TEST_F(Workbench, ItsButtonsReachTheGame) {
  Open();
  Game().BSSetting().Dat_PlayersScore[3].SetVal(1000);
  TapText("StartFireCount");
  Pass(1);
  TapText("StopCount");
  const int64_t left = Game().Players()[3]->Score();
  EXPECT_LT(left, 1000);
  Pass(1);
  // After the stop no more shots are paid for. The score may still rise, as bullets on their way
  // can win.
  EXPECT_GE(Game().Players()[3]->Score(), left);
  TapText("Language: Cn");
  // There are two strokes of destroy after a single create. The language is checked after the
  // reboot, so it must outlast that too.
  for (const char* button : {"Test_PropAndFreque", "output fishGenerator data", "create", "destroy",
                             "destroy", "reboot", "Start From", "call"})
    TapText(button);
  Pass(0.1);
  EXPECT_EQ(Setting().LaguageUsing.Val(), Language::En);
}

TEST_F(Workbench, TheGalleryShowsSmallMotions) {
  Start("cabinet/gallery");
  Strike({KeyCode::Space});
  Pass(0.9);
  auto heightOf = [this](const char* object) { return Find(object)->LocalPosition().y; };
  // Heights before the taps, to be compared with those 0.6 seconds later.
  const float buoy = heightOf("Buoy"), place = heightOf("Place"),
              knob = Find("Music/Middle/Knob")->LocalPosition().x;
  const Vector3 drifter = Find("Drifter")->Position();
  EXPECT_EQ(heightOf("Board"), 0);
  Tap("control_down/Menu");
  Tap("Music/Middle/Knob");
  TapText("Language: Cn");
  Pass(0.6);
  EXPECT_GT(heightOf("Buoy"), buoy + 50);
  EXPECT_GT(heightOf("Place"), place);
  EXPECT_LT(Find("Music/Middle/Knob")->LocalPosition().x, knob);
  EXPECT_NE(Find("Drifter")->Position(), drifter);
}

TEST_F(Workbench, ItsSpeedEndsWithItsScene) {
  Dive(R"(, {"name": "Options", "fishing.GameTestOption": {"GameSpeed": 3}})");
  EXPECT_EQ(Time::Scale(), 3);
  World::Get().Unload(World::Get().ActiveScene());
  // The time scale is global, so unloading the scene must set it back or later scenes would run
  // three times too fast.
  EXPECT_EQ(Time::Scale(), 1);
}

// SOAK_MINUTES=60 is the full run.
TEST_F(Workbench, AllSeatsPlayByThemselves) {
  const int minutes = Repeats("SOAK_MINUTES", 2);
  Open();
  for (const Ref<Player>& seat : Game().Players()) seat->ChangeScore(1'000'000);
  Type("OddsMin", "5");
  std::vector<int> shots(Game().Players().size());
  Subscription counting =
      Game().EvtPlayerGunFired.Subscribe([&](Player& seat, Gun&, int64_t) { ++shots[seat.Idx]; });
  int64_t mostAtFirst = 0;
  double heapAtFirst = 0;
  for (int minute = 1; minute <= minutes; ++minute) {
    // Counting afresh each minute shows a seat that stops firing late in the run.
    std::ranges::fill(shots, 0);
    Pass(60);
    EXPECT_THAT(shots, testing::Each(testing::Gt(0))) << "in minute " << minute;
    // The first ten minutes set the measure. After them the number of objects may vary but not
    // reach twice that peak.
    if (minute <= 10) mostAtFirst = std::max(mostAtFirst, ObjectsInScenes());
    EXPECT_LT(ObjectsInScenes(), 2 * mostAtFirst) << "in minute " << minute;
    // Memory is measured only in every tenth minute, so the default run of two minutes checks just
    // shots and objects.
    if (minute % 10 != 0) continue;
    // Not by the driver's stats: those draw a frame, and each picture that first shows then takes memory.
    const struct mallinfo2 heap = mallinfo2();
    // Adds the blocks that malloc maps separately to those in use in its arenas, since large ones
    // are missing from the first figure.
    const double megabytes = static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
    if (minute == 10) heapAtFirst = megabytes;
    EXPECT_LT(megabytes, heapAtFirst + 3) << "in minute " << minute;
    std::cout << ObjectsInScenes() << " objects, " << megabytes << " MB" << std::endl;
  }
}

TEST_F(CabinetTest, TheVersionShowsWhileCancelIsHeld) {
  SwitchOn();
  Game().EvtInputKey.Raise(0, YorInputKey::BS_Cancel, true);
  // The version appears after about three seconds of holding: not yet at 2.9, but at 3.1.
  Pass(2.9);
  EXPECT_FALSE(Find("VersionText"));
  Pass(0.2);
  EXPECT_EQ(TextOf("VersionText"), Get<shell::AppInfo>().VersionWithGit());
  Game().EvtInputKey.Raise(0, YorInputKey::BS_Cancel, false);
  Pass(0.1);
  EXPECT_FALSE(Find("VersionText"));
}

}  // namespace

}  // namespace tidewheel::fishing
