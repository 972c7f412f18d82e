/*
 * Fires single bullets at fish whose hit type is set by hand, and checks who dies with the target,
 * what the seat earns and whether the game pauses. Each case clears the sea, places the target and
 * its neighbours, calls Force before Shoot, then compares. Two further checks follow a bomb that
 * finds nobody and the coins that fly for a catch.
 */
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishingHit = SeaTest;

TEST_F(FishingHit, TakesWhatTheHitTypeSays) {
  struct Other {
    const char* kind;
    Vector2 place;
    bool dies;
  };
  struct {
    const char *kind, *hitType;
    std::vector<Other> others;
    // The sum for the target and those that die with it. A turtle counts 20 and a mine nothing, so
    // three gold_sharks of 100 and a turtle make 320; the sprat at 200 is nearer and still lives.
    int odds;
  } cases[] = {
      {"clown",
       "Normal",
       {{"sprat", {45, -10}, true}, {"clown_king", {-75, -10}, false}, {"sprat", {120, 0}, false}},
       4 + 2},
      {"mine",
       "AreaBomb",
       {{"turtle", {400, 0}, true}, {"tang_king", {-300, 0}, false}, {"sprat", {-660, 300}, false}},
       20},
      // The nearest first, up to the one that passes the limit of 300.
      {"mine",
       "AreaBomb",
       {{"sprat", {200, 0}, false},
        {"gold_shark", {300, 0}, true},
        {"gold_shark", {300, 99}, true},
        {"gold_shark", {-300, 0}, true},
        {"turtle", {-300, 99}, true}},
       320},
      {"clown_king",
       "SameTypeBomb",
       {{"clown", {600, 300}, true}, {"clown", {-600, 0}, true}, {"tang", {99, 99}, false}},
       3 * 4},
      {"turtle",
       "SameTypeBombEx",
       {{"clown_king", {300, 0}, true},
        {"clown_king", {-300, 0}, true},
        {"clown", {0, 300}, true},
        {"tang", {200, 300}, false}},
       20 + 3 * 4},
      {"turtle", "FreezeBomb", {{"sprat", {60, -40}, false}}, 20},
  };
  Dive();
  for (auto& c : cases) {
    SCOPED_TRACE(c.hitType);
    Game().FishGenerator->KillAllImmediate();
    const int64_t before = Seat().Score();
    const Ref<Fish> hit = Put(c.kind);
    hit->HittableTypeS = c.hitType;
    std::vector<Ref<Fish>> others;
    for (const Other& other : c.others) others.push_back(Put(other.kind, other.place));
    Force(9);
    Shoot();
    Pass(0.1);
    EXPECT_FALSE(hit);
    for (size_t i = 0; i < others.size(); ++i) EXPECT_EQ(!others[i], c.others[i].dies) << i;
    // The shot itself costs 10: the first row gains 10 * 6 - 10 = 50.
    EXPECT_EQ(Seat().Score() - before, 10 * c.odds - 10);
    // The freeze stands last, so no other row begins in its pause.
    EXPECT_EQ(Game().IsMainProcessPause, c.hitType == std::string("FreezeBomb"));
  }
}

TEST_F(FishingHit, ABombWithNothingInReachLetsTheBulletThrough) {
  Dive();
  std::vector<bool> misses;
  Subscription hits = Game().Hits.Evt_Hit.Subscribe([&](bool isMiss, auto&...) { misses.push_back(isMiss); });
  Put("mine");
  FireOnce();
  Pass(0.6);
  EXPECT_THAT(misses, testing::ElementsAre(true));
  EXPECT_EQ(SeatGun().NumBulletInWorld, 1);
}

TEST_F(FishingHit, CoinsFlyByTheOddsAndGoBack) {
  Dive();
  for (auto [odds, name, count] :
       {std::tuple(9, "SilverCoin", 9), {10, "GoldCoin", 2}, {12, "GoldCoin", 3}, {1000, "GoldCoin", 11}}) {
    Seat().Ef_FlyCoin->FlyFrom({500, 300}, odds, 0);
    size_t most = 0;
    // The condition never holds, so Until runs its full 1.5 seconds and serves to look at the
    // coins as they fly.
    Until(
        [&, name = name] {
          for (FlyingCoin* coin : All<FlyingCoin>()) EXPECT_EQ(coin->GetObject().Name(), name);
          most = std::max(most, All<FlyingCoin>().size());
          return false;
        },
        1.5);
    EXPECT_EQ(most, count);
    EXPECT_THAT(All<FlyingCoin>(), testing::IsEmpty());
  }
}

}  // namespace

}  // namespace tidewheel::fishing
