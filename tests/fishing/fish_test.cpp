/*
 * Puts fish, queues and flocks into a sea and follows them through the game's count of living
 * fish, its clear event and the generator's lists. Most tests place what they need themselves and
 * then let time pass; one switches the generator on. The spawn tables are tested without a sea, as
 * plain functions under a fixed random seed.
 */
#include "fishing/fish/generator_plugins.h"
#include "fishing/game/fish_ai.h"
#include "fishing/preludes/formation.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishInTheSea = SeaTest;

TEST_F(FishInTheSea, ATurnEndsJustShortAndWhoLeavesIsClearedOnce) {
  Dive();
  int cleared = 0;
  Subscription counting = Game().EvtFishClear.Subscribe([&] { ++cleared; });
  // Held by a Ref, which turns empty once the fish is gone; the wait below relies on that.
  const Ref<Fish> fish = Put("sprat", {0, -300});
  fish->swimmer().Go();
  fish->swimmer().Rotate(90);
  Pass(4);
  EXPECT_NEAR(fish->GetObject().Angles().z, 85.7, 0.2);
  const float before = fish->GetObject().Angles().z;
  fish->swimmer().Rotate(-0.01f);
  Pass(0.1);
  EXPECT_NEAR(fish->GetObject().Angles().z, before - 0.01f, 0.002);
  EXPECT_TRUE(Until([&] { return !fish; }, 4));

  Fish& twice = Put("sprat");
  twice.Clear();
  twice.Clear();
  Put("sprat").GetObject().Destroy();  // as with its shoal
  Pass(0.1);
  // One for the fish that swam out, one for the fish cleared twice, one for the fish whose object
  // was destroyed.
  EXPECT_EQ(cleared, 3);
  EXPECT_EQ(Game().NumFishAlive, 0);
  EXPECT_TRUE(Game().FishGenerator->LivingFish().empty());
}

TEST_F(FishInTheSea, ADartingFishNearlyStopsAndComesBackToItsSpeed) {
  Dive();
  Swimmer& swimmer = World::Get().Copy(Kind("puffer")).swimmer();
  const float speed = swimmer.Speed;
  EXPECT_TRUE(Until([&] { return swimmer.Speed < speed * 0.11f; }, 9));
  // Exact equality: the usual speed has to be restored, not merely approached.
  EXPECT_TRUE(Until([&] { return swimmer.Speed == speed; }, 2));
  EXPECT_NE(swimmer.GetObject().Angles().z, 0);
}

TEST_F(FishInTheSea, AQueueTurnsWhereItsLeaderDidAlsoAcrossAFreeze) {
  Dive();
  auto& queue = World::Get().Make("Queue").Add<FishEmitter_Queue>();
  queue.GetObject().SetPosition({-650, -300});
  queue.Prefab_Fish = Kind("pepper");
  queue.NumMin = queue.NumMax = 3;
  queue.Generate();
  Pass(2.5);
  ASSERT_EQ(Game().NumFishAlive, 3);
  Swimmer& leader = *Game().FishGenerator->LeadersAll().at(0);
  const float corner = leader.GetObject().Position().x;
  std::vector<float> corners;
  // Subscribed before the leader turns, so that no turn is missed. The handlers end with their
  // fish.
  for (Fish* fish : All<Fish>())
    fish->swimmer()
        .EvtRotateStart.Subscribe([&, fish] { corners.push_back(fish->GetObject().Position().x); })
        .EndWith(*fish);
  leader.Rotate(40);
  Pass(0.3);
  // The freeze falls between the leader's turn and those of its followers. If its 10 seconds
  // counted as swimming time, they would turn too early, more than 12 units from the corner.
  Game().EvtFreezeBombActive.Raise();
  Pass(10);
  Game().EvtFreezeBombDeactive.Raise();
  Pass(2);
  EXPECT_THAT(corners, testing::AllOf(testing::SizeIs(3), testing::Each(testing::FloatNear(corner, 12))));
  EXPECT_TRUE(Until([] { return Game().NumFishAlive == 0 && Game().FishGenerator->LeadersAll().empty(); }));
}

TEST_F(FishInTheSea, AFlockStaysAboutItsLeader) {
  Dive();
  auto& flock = World::Get().Make("Flock").Add<FishEmitter_Flock>();
  flock.GetObject().SetPosition({-900, 0});
  flock.Prefab_Fish = Kind("damsel");
  flock.Radius = 200;
  flock.NumMin = flock.NumMax = 7;
  flock.Generate();
  Pass(10);
  EXPECT_EQ(Game().NumFishAlive, 6);
  const Vector2 leader = Game().FishGenerator->LeadersAll().at(0)->GetObject().Position().XY();
  for (Fish* fish : All<Fish>()) EXPECT_LT((fish->GetObject().Position().XY() - leader).Length(), 220);
}

TEST_F(FishInTheSea, TheSeaFillsFromOutsideWithOneOfEachUniqueKind) {
  Dive();
  FishGenerator& generator = *Game().FishGenerator;
  generator.IsGenerate = true;
  generator.StartFishGenerate();
  Pass(20);
  EXPECT_GT(Game().NumFishAlive, 20);
  size_t most = 0;
  // The condition is never true, so this just runs for the whole 40 seconds and keeps the highest
  // count seen. Exactly 1 then means that a unique kind did come, and never two of it at once.
  Until(
      [&] {
        for (const FishGenerateData& unique : generator.FishGenerateUniqueDatas)
          most = std::max(most, generator.FishOfKind(unique.Prefab_Fish->TypeIndex).size());
        return false;
      },
      40);
  EXPECT_EQ(most, 1);

  // The order matters: first no new fish, then time for the queues to run out, then the killing.
  // The 5 seconds after it would show any latecomer.
  generator.MaxFishAtWorld = 0;
  Pass(6);  // queues that are under way
  generator.KillAllImmediate();
  Pass(5);
  EXPECT_EQ(Game().NumFishAlive, 0);
}

TEST(SpawnTables, PickByWeightAndFindTheBorder) {
  Random::Seed(1);
  const std::vector<FishGenerateData> table{{.Weight = 100}, {.Weight = 0}, {.Weight = 50}};
  std::array<int, 3> picked{};
  // The result points into the table, so the difference is an index. Weights of 100 and 50 make
  // 3000 * 100 / 150 = 2000 picks of the first entry; a weight of 0 is never picked, and a table
  // with nothing else gives null.
  for (int i = 0; i < 3000; ++i) ++picked[PickByWeight(table) - table.data()];
  EXPECT_NEAR(picked[0], 2000, 80);
  EXPECT_EQ(picked[1], 0);
  EXPECT_EQ(PickByWeight(std::vector{table[1]}), nullptr);
  for (auto [kinds, drawn] : {std::pair(0, 0), {1, 1}, {3, 3}, {4, 3}, {10, 8}})
    EXPECT_THAT(DrawUniqueFish(std::vector<FishGenerateData>(kinds)), testing::SizeIs(drawn));

  // The direction is stretched until it meets the nearer border of a world of half size 683 by
  // 384: {0.5, 1} times 384 gives {192, 384}, and {1, -0.5} times 683 gives {683, -341.5}.
  const std::pair<Vector2, Vector2> borders[] = {
      {{-1, 0}, {-683, 0}}, {{0.5f, 1}, {192, 384}}, {{1, -0.5f}, {683, -341.5f}}, {{0, -1}, {}}};
  for (auto [direction, point] : borders)
    EXPECT_EQ(BorderPoint(Defines::WorldDimensionUnit, direction), point);
}

TEST_F(FishInTheSea, TheKindsAtTheEndOfItsTableComeToo) {
  Dive();
  std::map<int, int> drawn;
  for (int i = 0; i < 1000; ++i) {
    for (const Ref<Fish>& kind : DrawUniqueFish(Game().FishGenerator->FishGenerateUniqueDatas))
      ++drawn[kind->TypeIndex];
  }
  EXPECT_EQ(drawn.size(), 14u);
  for (auto [kind, times] : drawn)
    EXPECT_GT(times, 300) << Game().FishGenerator->Prefab_FishAll()[kind]->GetObject().Name();
}

TEST_F(FishInTheSea, ABigFishWaitsAndKeepsOthersAway) {
  Dive(R"(, {"name": "Rule", "fishing.ChangeFishGenerator": {"MyFish": "@games/fishing/fish/shark/fish"}})");
  // Read before the shark comes, since its arrival lowers the limit to 10 until it is cleared.
  const int usual = Game().FishGenerator->MaxFishAtWorld;
  Fish& shark = Put("shark");
  Pass(4.9);
  EXPECT_EQ(shark.swimmer().Speed, 0);
  EXPECT_EQ(Game().FishGenerator->MaxFishAtWorld, 10);
  Pass(0.2);
  EXPECT_EQ(shark.swimmer().Speed, Kind("shark").swimmer().Speed);
  shark.Clear();
  EXPECT_EQ(Game().FishGenerator->MaxFishAtWorld, usual);
}

TEST_F(FishInTheSea, EatersPassOnTheirOddsUntilOneIsKilled) {
  Dive();
  Fish& eater = Put("orca");
  // The orca starts at 40 and adds what it eats: 40 + 250 = 290, then 290 + 40 = 330. From there
  // on the odds of 2 add nothing.
  for (auto [odds, after] : {std::pair(250, 290), {40, 330}, {2, 330}}) {
    Put("sprat", {130, 0}).Odds = odds;
    Pass(0.1);
    EXPECT_EQ(eater.Odds, after);
  }
  eater.Clear();
  // Clearing isn't killing, so the next orca takes over the 330. It is also the one shot below,
  // for 10 * 330 points, after which the odds start from 40 again.
  EXPECT_EQ(Put("orca").Odds, 330);
  Force(1);
  Shoot();
  EXPECT_EQ(Seat().Score(), 990 + 3300);
  EXPECT_EQ(Put("orca").Odds, 40);
}

TEST_F(FishInTheSea, ACompositeCarriesDifferentKindsAtTheSumOfTheirOdds) {
  std::string kinds;
  for (std::string key : {"sprat", "clown", "tang", "turtle"}) {
    key.insert(0, "@games/fishing/fish/");
    kinds += fmt::format(
        R"({1}{{"Prefab_fish": "{0}/fish", "Prefab_Ani": "{0}/swim", "Prefab_AniDie": "{0}/die"}})", key,
        kinds.empty() ? "" : ",");
  }
  Dive(
      R"(, {"template": "games/fishing/fish/clown_king/fish", "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}],
    "fishing.FishEx_RndPosSTB": {"TsLocalPos": ["A", "B", "C"], "FishAniConnect": [)" +
      kinds + "]}}");
  const int odds = First<Fish>().Odds;
  // Four kinds for three places: the sum of all, 34, less the fish's odds must be the one left
  // out. Without the turtle that is 34 - 14 = 20. A kind carried twice can't pass: 2 + 2 + 4 = 8
  // leaves 26.
  EXPECT_THAT(2 + 4 + 8 + 20 - odds, testing::AnyOf(2, 4, 8, 20));
  Force(1);
  Shoot();
  EXPECT_EQ(Seat().Score(), 990 + 10 * odds);
  EXPECT_THAT(Ref(World::Get().FindByName("goSameTypeBombDieAni"))->Children(), testing::SizeIs(3));
  Pass(1.5);
  EXPECT_FALSE(World::Get().FindByName("goSameTypeBombDieAni"));
}

TEST_F(FishInTheSea, AMarkerBecomesAFishNearTheWorld) {
  Dive(R"(, {"name": "Shoal", "children": [{"name": "Marker", "at": [-800, 0],
    "fishing.FishGenerateWhenEnterWorld": {"Prefab_Fish": "@games/fishing/fish/pepper/fish"}}]})");
  Object& shoal = *World::Get().FindByName("Shoal");
  // The marker goes from -800 to -760, -600 and back to -760. On the way in, -760 already makes a
  // fish, though the world ends at -683. On the way out the same place clears it, as it has been
  // inside.
  for (auto [x, alive] : {std::pair(0.f, 0), {40.f, 1}, {200.f, 1}, {40.f, 0}}) {
    shoal.SetPosition({x, 0});
    Pass(0.5);
    EXPECT_EQ(Game().NumFishAlive, alive) << x;
  }
  EXPECT_THAT(shoal.Children(), testing::IsEmpty());
}

}  // namespace

}  // namespace tidewheel::fishing
