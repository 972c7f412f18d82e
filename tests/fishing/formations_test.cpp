/*
 * Plays formations of fish and checks where the fish set off, how long each formation lasts and
 * that it ends without help. Two formations written here are played by the game itself, through a
 * prelude manager of the test's own. The game's own ten are copied and started by hand, on one
 * screen and on two, with the main process paused. One more test kills the fish to see a crossing
 * end early.
 */
#include "fishing/preludes/formation.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {

namespace {

class Formations : public CabinetTest {
 protected:
  // Lets the game play only these, in turn; "FISH" in them is a kind of radius 30.
  void PlayInTurn(const std::vector<std::string>& formations) {
    std::string list;
    for (size_t i = 0; std::string text : formations) {
      // Each text must contain "FISH": replace throws when find comes back with nothing. Only the
      // first one is replaced.
      text.replace(text.find("FISH"), 4, "@games/fishing/fish/pepper/fish");
      WriteContent(fmt::format("test/formation{}.template.json", i), "{" + text + "}");
      list += fmt::format(R"({}"@test/formation{}")", i > 0 ? "," : "", i);
      ++i;
    }
    Dive(
        R"(, {"name": "Own", "fishing.ScenePreludeManager": {"IsRandomPrelude": false, "Prefab_preludes": [)" +
        list + "]}}");
    // The fragment is appended to the scene, so the test's own manager is the last root.
    Game().ScenePreludeMgr = World::Get().ActiveScene().Roots().back()->Get<ScenePreludeManager>();
    Game().TimeNormalScene = 1;
    Pass(240);
  }
  // The next formation's fish as they set off, and the seconds from the first to the normal period.
  struct Seen {
    std::vector<Vector2> places;
    std::vector<long> angles;
    double seconds = 0;
  };
  Seen WatchNext() {
    Seen seen;
    std::set<uint32_t> known;
    EXPECT_TRUE(Until([] { return Game().NumFishAlive > 0; }));
    const double begun = Time::Now();
    while (Game().GetState() != GameMain::State::Normal && Time::Now() < begun + 60) {
      for (const auto& [id, fish] : Game().FishGenerator->LivingFish()) {
        // An id seen before is skipped, so each fish is recorded once, within a frame of setting
        // off.
        if (!known.insert(id).second) continue;
        seen.places.push_back(fish->GetObject().Position().XY());
        // Whole degrees from 0 to 359: -54 becomes 306.
        seen.angles.push_back((std::lround(AngleOf(fish->GetObject().Right().XY())) + 360) % 360);
      }
      Pass(1 / 60.);
    }
    seen.seconds = Time::Now() - begun;
    return seen;
  }
  // Plays all ten, with nobody shooting.
  void ExpectEachToEndByItself() {
    Game().IsMainProcessPause = true;
    ASSERT_EQ(Game().ScenePreludeMgr->Prefab_preludes.size(), 10u);
    for (const Ref<ScenePrelude>& prefab : Game().ScenePreludeMgr->Prefab_preludes) {
      SCOPED_TRACE(prefab->GetObject().Name());
      std::set<int> kinds;
      int vanished = 0;
      Subscription watch = Game().EvtFishClear.Subscribe([&](Fish& fish) {
        kinds.insert(fish.TypeIndex);
        // Grown by the fish's radius: a fish whose centre is in here may still show at the edge,
        // so clearing it counts as vanishing.
        const Rect sight = Grown(Game().WorldDimension(), fish.swimmer().BoundCircleRadius);
        vanished += sight.Contains(fish.GetObject().Position().XY());
      });
      const Ref<Formation> formation = dynamic_cast<Formation&>(World::Get().Copy(*prefab));
      // Set to 0 before the start, so that the limit can't end the formation. It then has to
      // finish at least a second before its usual limit, or within 60 seconds if it had none.
      const float limit = std::exchange(formation->TimeLimit, 0);
      formation->Go();
      const double begun = Time::Now();
      ASSERT_TRUE(Until([&] { return !formation; }, 120));
      EXPECT_LT(Time::Now() - begun, limit > 0 ? limit - 1 : 60);
      EXPECT_EQ(vanished, 0);
      EXPECT_GE(kinds.size(), 3u);
    }
  }
};

TEST_F(Formations, AStreamFillsEachLaneOnceAndAWreathSpreadsEvenly) {
  PlayInTurn({R"("fishing.ScenePrelude_UpDownFlow": {"GenData": [{"Prefab_Fish": "FISH"}]})",
              R"("fishing.ScenePrelude_FlowerEmitCircle": {"FlowerEmitDatas": [{"PrefabFish": "FISH"}]})"});
  const Seen stream = WatchNext();
  std::vector<int> lanes;
  for (Vector2 place : stream.places) {
    // Just out of sight above: half the world's height, 384, plus the radius of 30.
    EXPECT_NEAR(place.y, 414, 6);
    // Ten lanes of 98.2 from -491 to 491: x = -491 is in lane 0, x = 0 in lane 5.
    lanes.push_back(static_cast<int>(std::floor((place.x + 491) / 98.2f)));
  }
  EXPECT_THAT(lanes, testing::UnorderedElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
  EXPECT_NEAR(stream.seconds, 7.5, 0.5);

  const Seen wreath = WatchNext();
  // Five fish 72 degrees apart, in the order they set off; the last is 306 + 72 = 378, so 18.
  EXPECT_THAT(wreath.angles, testing::ElementsAre(90, 162, 234, 306, 18));
  EXPECT_NEAR(wreath.seconds, 12.5, 0.5);
}

TEST_F(Formations, EachEndsByItselfAndNoFishVanishesInSight) {
  Dive();
  ExpectEachToEndByItself();
}

TEST_F(Formations, SoTheyDoOnTwoScreens) {
  SwitchOn(GunLayoutType::S_W20S);
  ASSERT_EQ(Game().ScreenNumUsing(), 2);
  for (const Ref<ScenePrelude>& prefab : Game().ScenePreludeMgr->Prefab_preludes) {
    if (prefab->GetObject().Name() != "TwinWheels") continue;
    const Ref<ScenePrelude> wheels = World::Get().Copy(*prefab);
    wheels->Go();
    Pass(1);
    // Each wheel is centred on a screen of its own: two screens of 1366 side by side have their
    // middles at -683 and 683. Either side will do.
    EXPECT_EQ(std::abs(Find("TwinWheels/octopus")->Position().x), 683);
    EXPECT_EQ(std::abs(Find("TwinWheels/jelly")->Position().x), 683);
    wheels->GetObject().Destroy();
    Game().FishGenerator->KillAllImmediate();
  }
  ExpectEachToEndByItself();
}

TEST_F(Formations, ShoalsThatAreCaughtEndTheirCrossingEarly) {
  Dive();
  auto& preludes = Game().ScenePreludeMgr->Prefab_preludes;
  // Leaves a single formation in the game's own list, so DoPrelude has no other to choose.
  std::erase_if(preludes, [](auto& each) { return each->GetObject().Name() != "GreatFish"; });
  const Ref<ScenePrelude> formation = Game().ScenePreludeMgr->DoPrelude();
  Pass(5);
  Game().FishGenerator->KillAllImmediate();
  Pass(0.1);
  ASSERT_TRUE(formation) << "more are to come";
  // While markers remain, killing the living fish must not end the formation. Once the last marker
  // is gone, the same kill ends it within 0.1 seconds.
  ASSERT_TRUE(Until([] { return All<FishGenerateWhenEnterWorld>().empty(); }, 20));
  Game().FishGenerator->KillAllImmediate();
  Pass(0.1);
  EXPECT_FALSE(formation);
}

}  // namespace

}  // namespace tidewheel::fishing
