#include "fishing/game/scene_bg_manager.h"
#include "fishing/preludes/formation.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using enum GameMain::State;

class SceneChange : public SeaTest {
 protected:
  // The seconds until the game is in this state.
  double Reach(GameMain::State state) {
    const double begun = Time::Now();
    EXPECT_TRUE(Until([&] { return Game().GetState() == state; }, 300));
    return Time::Now() - begun;
  }
};

TEST_F(SceneChange, WaitsForTheLastBulletSweepsAndPlaysTheFormationsInTurn) {
  Dive();
  Game().ScenePreludeMgr->IsRandomPrelude = false;
  auto& preludes = Game().ScenePreludeMgr->Prefab_preludes;
  auto isSharks = [](const Ref<ScenePrelude>& each) { return each->GetObject().Name() == "Sharks"; };
  std::iter_swap(preludes.begin(), std::ranges::find_if(preludes, isSharks));
  Game().SceneBGMgr->NewBG(3);
  const Ref<Object> oldGround = Game().SceneBGMgr->CurrentBG();
  const Ref<Fish> oldFish = Put("turtle", {400, 0});
  Pass(239.6);
  SeatGun().StartFire();
  EXPECT_NEAR(Reach(BeforeSweeping_WaitBulletClear), 0.4, 0.05);
  Pass(2);
  EXPECT_EQ(Game().GetState(), BeforeSweeping_WaitBulletClear);
  EXPECT_EQ(Seat().Score(), 980) << "the gun rests";
  SeatGun().StopFire();
  Put("gold_shark").Odds = 1'000'000;
  Reach(Sweeping);

  Game().FishGenerator->IsGenerate = true;
  EXPECT_NEAR(Reach(Preluding), 3.3, 0.05);
  EXPECT_FALSE(oldFish || oldGround);
  EXPECT_EQ(Game().SceneBGMgr->CurrentBGIdx, 0);
  EXPECT_EQ(Game().SceneBGMgr->CurrentBG()->Position(), Vector3(0, 0, 950));
  EXPECT_TRUE(SeatGun().Fireable);

  Game().TimeNormalScene = 5;
  const double sharks = Reach(Normal);
  std::cout << "the sharks took " << sharks << " s\n";
  EXPECT_NEAR(sharks, 35.5, 1.5);
  Pass(4);
  EXPECT_GT(Game().NumFishAlive, 0);

  Game().IsMainProcessPause = true;
  Pass(5);
  Game().IsMainProcessPause = false;
  EXPECT_LT(Reach(Sweeping), 0.05);
  Reach(Preluding);
  EXPECT_NE(First<Formation>().GetObject().Name(), "Sharks");
}

TEST_F(SceneChange, AFormationAtItsLimitEndsOnceAndTakesItsFish) {
  Dive();
  for (const Ref<ScenePrelude>& prefab : Game().ScenePreludeMgr->Prefab_preludes) {
    const Ref<Formation> formation = dynamic_cast<Formation&>(World::Get().Copy(*prefab));
    formation->TimeLimit = 5;
    int ends = 0;
    Subscription counting = formation->Evt_PreludeEnd.Subscribe([&] { ++ends; });
    formation->Go();
    Pass(4.9);
    EXPECT_GT(Game().NumFishAlive, 0);
    Pass(0.3);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Game().NumFishAlive, 0);
    EXPECT_FALSE(formation);
  }
}

TEST_F(SceneChange, OnTwoScreensTheWavesMeetInTheMiddle) {
  Dive();
  Game().BSSetting().GunLayoutType_.SetVal(GunLayoutType::L_L2S);
  WriteContent("test/two.scene.json", R"({"children": [{"template": "games/fishing/sea"}]})");
  Start("test/two");
  EXPECT_EQ(Game().WorldDimension(), (Rect{-1366, -384, 2732, 768}));
  auto placesOf = [](const Object& parent, const std::string& name) {
    std::vector<float> places;
    for (const Object* child : parent.Children()) {
      if (child->Name() == name) places.push_back(child->Position().x);
    }
    return places;
  };
  SceneBGManager& grounds = *Game().SceneBGMgr;
  grounds.NewBG(0);
  const size_t before = grounds.GetObject().Children().size();
  grounds.Sweep();
  Pass(3.5);
  EXPECT_THAT(placesOf(grounds.GetObject(), "Wave"), testing::ElementsAre(0, 0));
  Pass(1);
  EXPECT_THAT(placesOf(*grounds.CurrentBG(), "Ground"), testing::ElementsAre(-683, 683));
  EXPECT_EQ(grounds.GetObject().Children().size(), before);
}

}  // namespace

}  // namespace tidewheel::fishing
