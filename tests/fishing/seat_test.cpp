#include "fishing/shots/bullet_modules.h"
#include "fishing/shots/gun_lizi_gettor.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

class FishingSeat : public SeaTest {
 protected:
  void Press(YorInputKey key, double seconds) {
    Seat().OnKeyDown(key, true);
    Pass(seconds);
    Seat().OnKeyDown(key, false);
  }
  static int64_t InFlight() { return Game().BSSetting().Dat_PlayersBulletScore[0].Val(); }
};

TEST_F(FishingSeat, ScoreKeysBookWhatTheyMove) {
  Dive();
  Game().BSSetting().Dat_PlayersScore[0].SetVal(55);
  Game().NumScoreUpMax = 1255;
  using enum YorInputKey;
  struct {
    YorInputKey key;
    double held;
    int64_t score, gain;
  } steps[] = {{ScoreDown, 0.1, 55, 0},   {ScoreUp, 0.1, 155, 10},     {ScoreUp, 2.5, 1155, 110},
               {ScoreUp, 0.1, 1155, 110}, {ScoreDown, 0.1, 1055, 100}, {ScoreDown, 1.1, 5, -5}};
  for (auto& step : steps) {
    Press(step.key, step.held);
    Pass(0.1);  // until the disk has it
    EXPECT_EQ(Seat().Score(), step.score);
    EXPECT_EQ(Game().BSSetting().His_GainTotal.Val(), step.gain);
  }
}

TEST_F(FishingSeat, KeysTurnTheGunUpToItsStops) {
  Dive();
  auto angle = [] { return std::remainder(SeatGun().TsGun->LocalAngles().z, 360.f); };
  Seat().OnKeyDown(YorInputKey::Left, true);
  Pass(1.5);
  EXPECT_NEAR(angle(), 90, 0.01);
  Seat().OnKeyDown(YorInputKey::Right, true);
  Pass(0.5);
  EXPECT_NEAR(angle(), 90, 0.01);
  Seat().OnKeyDown(YorInputKey::Left, false);
  Pass(3);
  EXPECT_NEAR(angle(), -90, 0.01);
}

TEST_F(FishingSeat, ANewGunTakesOverAimFireAndBullets) {
  Dive();
  int changes = 0;
  Subscription counting = Game().EvtPlayerGunChanged.Subscribe([&] { ++changes; });
  Press(YorInputKey::Left, 0.3);
  const Quaternion aim = SeatGun().TsGun->Rotation();
  SeatGun().StartFire();
  Pass(0.1);
  Seat().ChangeNeedScore(50);
  EXPECT_EQ(changes, 0);
  Press(YorInputKey::Advance, 0.05);
  EXPECT_EQ(SeatGun().GunType_, GunType::NormalTri);
  EXPECT_EQ(SeatGun().TsGun->Rotation(), aim);
  Pass(0.2);
  EXPECT_EQ(SeatGun().NumBulletInWorld, 2);
  EXPECT_EQ(Seat().Score(), 1000 - 10 - 60);

  Seat().ChangeNeedScore(1000);
  Press(YorInputKey::Advance, 0.05);
  EXPECT_EQ(SeatGun().NeedScore(), 10);
  EXPECT_EQ(changes, 3);
}

TEST_F(FishingSeat, ThreeQuickPressesFireFastByThemselves) {
  Dive();
  for (auto [presses, least, most] : {std::tuple(2, 0, 0), {3, 7, 9}}) {
    for (int i = 0; i < presses; ++i) {
      Pass(0.15);
      Press(YorInputKey::Fire, 0.05);
    }
    const int before = SeatGun().NumBulletInWorld;
    Pass(3);
    EXPECT_THAT(SeatGun().NumBulletInWorld - before, testing::AllOf(testing::Ge(least), testing::Le(most)));
  }
}

TEST_F(FishingSeat, SixteenBulletsBounceOffAllEdgesAndKeepMoving) {
  Dive();
  Seat().GetObject().SetPosition({660, -334, 350});  // its muzzle is outside
  SeatGun().TsGun->SetLocalAngles({0, 0, -60});
  SeatGun().StartFire();
  Pass(6);
  ASSERT_EQ(SeatGun().NumBulletInWorld, 16);
  EXPECT_EQ(Seat().Score(), 840);
  for (Bullet* bullet : All<Bullet>()) {
    const Vector3 before = bullet->GetObject().Position();
    EXPECT_TRUE(Grown(Game().WorldDimension(), 0.1f).Contains(before.XY()));
    EXPECT_TRUE(Until([&] { return (bullet->GetObject().Position() - before).Length() > 150; }, 0.7));
  }
}

TEST_F(FishingSeat, ALockedBulletPassesOthersOnItsWay) {
  Dive();
  const Ref<Fish> target = Put("turtle", {300, 250}), between = Put("manta", {120, -100});
  Force(1);
  Module_Bullet::Load(*First<Module_Bullet>().Get_PrefabBullet_Used(SeatGun()), SeatGun(), 10)
      .Fire(Seat(), target.Get(), {});
  Pass(1.5);
  EXPECT_FALSE(target);
  EXPECT_TRUE(between);
}

TEST_F(FishingSeat, AFanCostsOneShotAndLeavesNothingBehind) {
  Dive(
      R"(, {"name": "Fans", "core.StringSet": {}, "fishing.Module_BulletSplit": {"ModuleBullet": "Sea/Bullets",
    "WidthBulletNormal": [20, 20, 20], "Prefab_AniBullet": "@games/fishing/bullets/lizi_look",
    "nameSetAniBulletNor": ".", "nameSetAniBulletLizi": "."}})");
  Seat().ChangeNeedScore(100);
  Put("gold_shark").Odds = 1'000'000;
  FireOnce();
  std::vector<float> places;
  for (Bullet* bullet : All<Bullet>()) places.push_back(std::round(bullet->GetObject().Position().x));
  EXPECT_THAT(places, testing::ElementsAre(-30, -10, 10));
  EXPECT_EQ(InFlight(), 100);
  Pass(0.5);
  EXPECT_EQ(InFlight(), 0);
  EXPECT_EQ(Seat().Score(), 900);

  First<Module_Bullet>().Split = nullptr;
  FireOnce();
  EXPECT_EQ(All<Bullet>().at(0)->FactorSplit, 1);
}

TEST_F(FishingSeat, ACardDoublesWinsForTwentySeconds) {
  Dive();
  First<GunLiziGettorMain>().LiziRatio = 2;
  for (auto [power, score] : {std::pair(GunPowerType::Normal, 1190), {GunPowerType::Lizi, 1580}}) {
    EXPECT_EQ(SeatGun().GetPowerType(), power);
    Put("turtle");
    Force(1);
    Shoot();
    EXPECT_EQ(Seat().Score(), score);
    Pass(3);
  }
  Pass(16);
  EXPECT_EQ(SeatGun().GetPowerType(), GunPowerType::Normal);
}

}  // namespace

}  // namespace tidewheel::fishing
