/*
 * Waits for rare events in a cabinet's sea and checks what some of them do. The fixture starts a
 * long scene with paid seats and names what is special about a fish, so that a test can collect
 * these names in a set until it has met them all. Other tests place the fish or the bullet
 * themselves and compare scores and positions.
 */
#include <set>

#include "fishing/fish/fish_extensions.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/hunts/fish_locker.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {
namespace {

// What a cabinet's sea brings by itself, and only now and then.
class Surprises : public CabinetTest {
 protected:
  // The prelude is fixed instead of random, so each run opens alike. The coins keep ten guns
  // firing through a long wait.
  void Begin(ArenaType arena, float secondsOfScene) {
    SwitchOn();
    Setting().ArenaType_.SetVal(arena);
    Start("cabinet/main");
    Game().TimeNormalScene = secondsOfScene;
    Game().ScenePreludeMgr->IsRandomPrelude = false;
    Game().ScenePreludeMgr->PreludeIdxStart = 5;  // the arrows
    Strike({KeyCode::Space});
    for (int seat = 0; seat < 10; ++seat) Board().Handle({.at = seat, .coins = 100'000});
  }
  // What is special about this one now; empty when nothing is.
  std::string Look(Fish& fish) {
    const std::string name = fish.GetObject().Name();
    const auto* times = fish.GetObject().Get<FishEx_OddsMulti>();
    if (name == "trio") {
      // The trio's odds must be the sum of its three kinds' odds, and a multiplier of 2 must come
      // on top.
      int odds = 0;
      for (const Ref<Fish>& kind : fish.Prefab_SameTypeBombAffect) odds += kind->Odds;
      return odds == fish.Odds && times && times->OddsMulti == 2 ? "three kinds on one wheel, twice" : "";
    }
    // Speaks only when a new value turns up after the first. With odds of 50, 80 and 80 in turn,
    // only the second clam is reported. The caller's set keeps that answer.
    if (name == "clam" && _pearls.insert(fish.Odds).second && _pearls.size() > 1) return "odds of its own";
    if (name == "masked" && fish.Odds != Kind("masked").Odds) return "odds of another";
    if (name == "chain") return "a chain of bombs";
    if (name == "ray" && fish.GetObject().Position().z == 860) return "below all others";
    if (name == "eel" && LockPointOf(fish) != fish.GetObject().Position().XY()) return "locked at its head";
    if (name == "gold_shark" && Game().FishGenerator->MaxFishAtWorld == 20) return "an entrance";
    return "";
  }

  std::set<int> _pearls;
};

TEST_F(Surprises, AllComeInOneSceneOfALargeVenue) {
  Begin(ArenaType::Larger, 900);
  EXPECT_NEAR(Game().FishGenerator->Interval_FishUniqueGenerate.Max, 2.92f, 0.01);
  std::set<std::string> met;
  const Subscription shots = Game().EvtBulletFired.Subscribe([&](Bullet& bullet) {
    if (bullet.FactorSplit == 2) met.insert("a fan");
  });
  for (int seat = 0; seat < 10; ++seat) Board().Handle({.at = seat, .press = Key::B});
  Until(
      [&] {
        for (const auto& [id, fish] : Game().FishGenerator->LivingFish()) met.insert(Look(*fish));
        // Eight surprises and the empty string that ordinary fish give make nine. The fan comes
        // from the bullet subscription, the others from Look.
        return met.size() == 9;
      },
      800);
  EXPECT_THAT(met, testing::ElementsAre("", "a chain of bombs", "a fan", "an entrance", "below all others",
                                        "locked at its head", "odds of another", "odds of its own",
                                        "three kinds on one wheel, twice"));
}

TEST_F(Surprises, AChainSetsOffEveryWheelAndWhatItTakes) {
  SwitchOn();
  Board().Handle({.coins = 1});
  const std::vector<Ref<Fish>> taken{Put("clown", {300, 200}), Put("clown_king", {-300, 200}),
                                     Put("tang_king", {-300, 0}), Put("tang", {300, 0}), PutAhead("chain")};
  const Ref<Fish> spared = Put("sprat", {300, 100});
  Force(1);
  Shoot();
  // A reference to a destroyed fish compares equal to an empty one. The sprat shows that the chain
  // leaves other kinds alone.
  EXPECT_THAT(taken, testing::Each(Ref<Fish>()));
  EXPECT_TRUE(spared);
  // The coin's 10 points went into the shot, so only the five catches remain: 34 times 10 is 340.
  EXPECT_EQ(Seat().Score(), (4 + 4 + 8 + 8 + 10) * 10);
}

TEST_F(Surprises, ASnowflakeInAFormationStopsThatToo) {
  Begin(ArenaType::Small, 1);
  First<Module_Bullet>().Split = nullptr;
  ASSERT_TRUE(
      Until([] { return !Game().FishGenerator->FishOfKind(Kind("snowflake").TypeIndex).empty(); }, 60));
  Fish* snowflake = Game().FishGenerator->FishOfKind(Kind("snowflake").TypeIndex)[0];
  ASSERT_TRUE(Until([&] { return snowflake->swimmer().IsInWorld(); }, 20));
  Bullet& bullet = World::Get().Make("Ice").Add<Bullet>();
  bullet.Owner = Seat();
  Force(1);
  // The hit is handed over directly, so the test depends on neither aim nor flight.
  Game().Hits.ProcessHit(bullet, *snowflake);
  Pass(0.1);
  std::map<uint32_t, Vector3> before;
  for (const auto& [id, fish] : Game().FishGenerator->LivingFish()) before[id] = fish->GetObject().Position();
  // Without enough fish the loops below would pass with nothing to compare.
  ASSERT_GT(before.size(), 5);
  Pass(9);
  for (const auto& [id, fish] : Game().FishGenerator->LivingFish())
    EXPECT_EQ(fish->GetObject().Position(), before[id]);
  Pass(2);
  for (const auto& [id, fish] : Game().FishGenerator->LivingFish()) {
    // The freeze must have ended within these two seconds. New fish may come again, so only those
    // known from before are measured.
    if (before.contains(id)) EXPECT_NEAR((fish->GetObject().Position() - before[id]).Length(), 96, 12);
  }
}

}  // namespace
}  // namespace tidewheel::fishing
