#pragma once

#include <fmt/core.h>

#include "fishing/game/bullet.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "tests/whole_game.h"

namespace tidewheel::fishing {

// The sea of the app by itself, with nobody signed in. A test that logs an error fails.
class SeaTest : public WholeGameTest {
 protected:
  void TearDown() override { EXPECT_THAT(TakeErrors(), testing::IsEmpty()); }

  // Starts the game with one seat and a score of 1000, in a sea that stays empty. `more` are further roots of
  // the scene, each behind a comma.
  void Dive(const std::string& more = "") {
    WriteContent("test/sea.scene.json", R"({"children": [
      {"template": "games/fishing/sea", "fishing.GameMain": {"Prefab_PlayerCreatorSet": ["L1"]},
       "fishing.BackStageSetting": {"Def_GunLayoutType": "L1"},
       "change": {"FishGenerator": {"fishing.FishGenerator": {"IsGenerate": false}},
                  "Bullets": {"fishing.GunLiziGettorMain": {"LiziRatio": 0}}}},
      {"name": "L1", "children": [{"name": "Seat", "at": [0, -334, 350], "fishing.PlayerCreator": {}}]})" +
                                            more + "]}");
    Start("test/sea");
    Pass(0.1);
    Game().StartGame();
    Game().BSSetting().Dat_PlayersScore[0].SetVal(1000);
  }

  static Player& Seat() { return *Game().Players().at(0); }
  static Gun& SeatGun() { return *Seat().GunInst; }
  template <class T>
  static T& First() {
    return *Ref(World::Get().ActiveScene().FindFirst<T>());
  }
  template <class T>
  static std::vector<T*> All() {
    return Game().GetObject().GetAllInChildren<T>();
  }

  static Fish& Kind(const std::string& name) {
    for (Fish* kind : Game().FishGenerator->Prefab_FishAll()) {
      if (kind->GetObject().Name() == name) return *kind;
    }
    throw std::invalid_argument("no fish is called " + name);
  }
  // It stands still there; by default straight ahead of the gun.
  static Fish& Put(const std::string& kind, Vector2 place = {}) {
    Fish& fish = World::Get().Copy(Kind(kind), &Game().FishGenerator->GetObject());
    fish.ClearAI();
    fish.GetObject().SetPosition(
        AtDepth(place, Defines::GMDepth_Fish + Game().FishGenerator->ApplyFishDepth()));
    return fish;
  }

  // The next so many draws succeed.
  static void Force(int draws) {
    Game().Odds.Boost = 1e6f;
    Game().Odds.BoostCount = draws + 1;
  }
  void FireOnce() {
    SeatGun().StartFire();
    Pass(0.05);
    SeatGun().StopFire();
  }
  // Until its bullets have landed.
  void Shoot() {
    FireOnce();
    ASSERT_TRUE(Until([] { return SeatGun().NumBulletInWorld == 0; }, 5));
  }
};

}  // namespace tidewheel::fishing
