#include "fishing/shots/gain_adjuster.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

TEST(GameOdds, AShotReturnsTheSameWhateverItTouches) {
  struct {
    int first;
    std::vector<FishOddsData> others;
    double returned;
  } cases[] = {
      {2, {}, 0.96}, {10, {{1, 20}}, 0.96}, {3, {{1, 2}, {2, 8}, {3, 5}}, 0.96}, {4, {{1, 96}}, 0.992}};
  Random::Seed(1);
  GameOdds odds;
  odds.SetDifficulty(GameDifficult::DieHard);
  odds.SetArena(ArenaType::Larger);
  constexpr int shots = 400'000;
  for (auto& c : cases) {
    int64_t paid = 0;
    for (int i = 0; i < shots; ++i) {
      for (FishOddsData killed : odds.OneBulletKillFish({0, c.first}, c.others)) paid += killed.Odds;
    }
    EXPECT_NEAR(static_cast<double>(paid) / shots, c.returned, 0.02) << c.first;
  }
}

using FishingOdds = SeaTest;

// DECISIONS=10000000 brings each within 1 %.
TEST_F(FishingOdds, SingleParticleAndFanBulletsReturnAlike) {
  Dive(
      R"(, {"name": "Fans", "core.StringSet": {}, "fishing.Module_BulletSplit": {"ModuleBullet": "Sea/Bullets",
    "Prefab_AniBullet": "@games/fishing/bullets/normal_look", "nameSetAniBulletNor": ".", "nameSetAniBulletLizi": "."}})");
  Game().Odds.SetDifficulty(GameDifficult::DieHard);
  const int decisions = Repeats("DECISIONS", 1'000'000);
  Fish& fish = Put("swordfish");
  ASSERT_EQ(fish.Odds, 25);
  Bullet& bullet = World::Get().Make("Bullet").Add<Bullet>();
  bullet.Owner = Seat();
  for (auto [multiplier, fan] : {std::pair(1, 1), {2, 1}, {1, 3}}) {
    bullet.FishOddsMulti = multiplier;
    bullet.FactorSplit = fan;
    const int against = Game().Hits.GetFishOddForDieRatio(bullet, fish, fish),
              pays = Game().Hits.GetFishOddBonus(bullet, fish, fish);
    double paid = 0;
    for (int i = 0; i < decisions; ++i)
      paid += Game().Odds.OneBulletKillFish({1, against}).empty() ? 0 : pays;
    const double returned = paid / (static_cast<double>(decisions) / fan);
    std::cout << "pays " << pays << " at 1 in " << against << ": " << returned << '\n';
    EXPECT_NEAR(returned, 0.96, 0.0096 * std::sqrt(1e7 / decisions));
  }
}

TEST_F(FishingOdds, AWindowOverridesTheGainUntilItsCoinsArePassed) {
  const std::string adjuster = R"(, {"name": "Gain", "fishing.GainAdjuster": {"GiftCoinSmall": 38}})";
  auto winOnce = [&] {
    Put("turtle");
    Force(1);
    Shoot();
  };
  Dive(adjuster);
  winOnce();
  Pass(6);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), -0.01f);

  Dive(adjuster);  // the count goes on
  winOnce();
  Pass(2);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), -0.01f) << "380 are not more than 38 coins";
  winOnce();
  Pass(2);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), 0.001f);
  EXPECT_EQ(Game().BSSetting().Dat_GainAdjustIdx.Val(), 0);

  First<GainAdjuster>().FreeGainCustom(19);
  winOnce();
  Pass(2);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), -0.01f);
  winOnce();
  Pass(2);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), 0.001f);
}

}  // namespace

}  // namespace tidewheel::fishing
