/*
 * Plays through what takes more than one shot: sets of kinds and their bonus, the lock, the
 * slayer, the freeze and a bomb's factor. A case switches the cabinet on, pays coins in, places or
 * catches fish and lets time pass, then reads scores, texts and the odds against a kind. Starting
 * again within a case keeps what is stored, which is how the bonus and the slayer are followed
 * over a restart.
 */
#include <fmt/format.h>

#include "fishing/effects/score_signs.h"
#include "fishing/fish/fish_extensions.h"
#include "fishing/hunts/dragon_slayer.h"
#include "fishing/hunts/fish_locker.h"
#include "fishing/hunts/gun_locker.h"
#include "fishing/shots/gain_adjuster.h"
#include "fishing/shots/gun_lizi_gettor.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {
namespace {

class Hunts : public CabinetTest {
 protected:
  // Called again in mid-case it is a restart: what is stored stays, and LiziRatio is put back to
  // 0.
  void Begin() {
    SwitchOn();
    First<GunLiziGettorMain>().LiziRatio = 0;
  }
  // Asks for the odds with a bullet that is never shot, so no score changes. Seat() has to own it,
  // because the odds depend on what that seat has caught.
  static int OddsAgainst(Fish& fish) {
    Bullet& bullet = World::Get().Make("Probe").Add<Bullet>();
    bullet.Owner = Seat();
    return Game().Hits.GetFishOddForDieRatio(bullet, fish, fish);
  }
};

TEST_F(Hunts, ASetIsShotWithTheLockAndPaysItsBonus) {
  Begin();
  First<GainAdjuster>().SetGiftCoin(32, -1, -1);
  Do(R"({"do": "phone", "set": "control_board", "to": {"at": 0, "coins": 3}})");
  for (float x = -400; const char* kind : {"lionfish", "squid", "lobster"}) Put(kind, {x += 200, 0}).Odds = 2;
  Board().Handle({.press = Key::Down});
  for (int shot = 0; shot < 3; ++shot) {
    Pass(0.6);
    EXPECT_TRUE(Find("Player0/LockCard"));
    Force(1);
    Shoot();
  }
  // 30 paid in, three shots at 10 and three catches at 2 * 10 leave 60.
  EXPECT_EQ(Seat().Score(), 60);
  Pass(3.8);
  EXPECT_EQ(Seat().Score(), 60);
  EXPECT_EQ(Setting().Dat_GainAdjustIdx.Val(), 21);
  EXPECT_TRUE(SeatGun().Rotatable);
  EXPECT_FALSE(Find("Player0/Targeter/Moving"));
  Pass(0.6);
  EXPECT_EQ(Seat().Score(), 360);
  EXPECT_EQ(TextOf("SetBonus/TextPlayerId"), "1");
  EXPECT_EQ(TextOf("SetBonus/TextScore"), "300");
  EXPECT_EQ(Find("PrizePanel")->LocalPosition().y, 192);
  EXPECT_EQ(Count<Image>("Icon"), 0);
  Press(Key::F);
  Pass(7);
  EXPECT_EQ(Seat().Score(), 350);
  EXPECT_EQ(Setting().His_GainCurrent.Val(), 2);
  EXPECT_FALSE(Find("SetBonus") || Find("PrizePanel"));
  // 360 on 30 paid in is 33 coins to the good, past the 32 of SetGiftCoin; the catches alone made
  // 3.
  EXPECT_EQ(Setting().Dat_GainAdjustIdx.Val(), 0) << "the bonus counts in the gift";
}

TEST_F(Hunts, AKindCountsOnceAndIsKeptOverARestart) {
  Begin();
  Board().Handle({.coins = 100});
  // A kind the seat still lacks has 10 more against it, which drops once it is caught.
  EXPECT_EQ(OddsAgainst(Kind("lionfish")), Kind("lionfish").Odds + 10);
  for (const char* kind : {"lionfish", "lionfish", "squid"}) {
    Catch(kind);
    Seat().ChangeNeedScore(20);
    Pass(0.3);
  }
  EXPECT_EQ(OddsAgainst(Kind("lionfish")), Kind("lionfish").Odds);
  Begin();
  EXPECT_EQ(Count<Image>("Icon"), 2);
  Seat().ChangeNeedScore(30);
  Catch("lobster");
  const int64_t before = Seat().Score();
  Pass(4.1);
  // Ten times the shot at which each kind was first caught: 10 * (10 + 20 + 30). The second
  // lionfish, shot at 20, changes nothing.
  EXPECT_EQ(Seat().Score() - before, 600);
}

TEST_F(Hunts, ABonusThatAPowerCutHasHeldUpIsPaidAtTheNextStart) {
  Begin();
  Board().Handle({.coins = 100});
  for (const char* kind : {"lionfish", "squid", "lobster"}) {
    Catch(kind);
    // Far less than the four seconds or so that a bonus takes, so it is still owed at the restart.
    Pass(0.3);
  }
  const int64_t before = Seat().Score();
  Start("cabinet/main");
  Pass(15);
  EXPECT_FALSE(Find("SetBonus")) << "behind the screens of the start";
  Begin();
  EXPECT_EQ(Seat().Score(), before);
  Pass(4);
  EXPECT_EQ(Count<Text>("TextScore"), 2) << "for both sides of the table";
  EXPECT_EQ(Seat().Score(), before + 300);
  EXPECT_EQ(OddsAgainst(Kind("squid")), Kind("squid").Odds + 10);
  Begin();
  Pass(5);
  EXPECT_EQ(Seat().Score(), before + 300);
}

TEST_F(Hunts, TheLockGoesThroughTheKindsOnItsOwnScreen) {
  SwitchOn(GunLayoutType::S_L6S);
  auto& locker = *Seat().GetObject().Get<Player_FishLocker>();
  // On the other screen, so the lock never chooses it.
  Put("lionfish", {300, 0});
  Fish *shark = &Put("shark", {-300, 0}), *turtle = &Put("turtle", {-1300, -380});
  for (Fish* expected : {turtle, shark, turtle}) EXPECT_EQ(locker.Lock(), expected);
  First<Module_GunLocker>().LockAt(Seat(), *turtle);
  Pass(1);
  EXPECT_NEAR(SeatGun().TsGun->LocalAngles().z, 90, 0.01);  // the turtle is behind its stop
  // Past the middle, at x = 10, the turtle belongs to the other screen, and the targeter goes on
  // to the shark.
  turtle->GetObject().SetPosition({10, 0, 800});
  Pass(0.6);
  EXPECT_NEAR(Find("Player0/Targeter")->Position().x, -300, 0.01);

  Game().EvtMainProcess_PrepareChangeScene.Raise();
  EXPECT_FALSE(First<Module_GunLocker>().IsPlayerLockingFish(0));
  EXPECT_FALSE(locker.Lock());
  Game().EvtMainProcess_FinishChangeScene.Raise();
  EXPECT_EQ(locker.Lock(), shark);
}

TEST_F(Hunts, EachShotIsOneFanOrOneLockingBullet) {
  Begin();
  First<Module_Bullet>().Split = First<Module_BulletSplit>();
  Board().Handle({.coins = 10'000});
  // Without a pause between shots every frame fires once, so the list of one frame is the make-up
  // of one shot.
  SeatGun().Cooldown = 0;
  std::vector<std::string> fired;
  std::map<std::string, int> shots;
  Subscription watching = Game().EvtBulletFired.Subscribe([&](Bullet& bullet) {
    fired.push_back(fmt::format("{}1/{}", bullet.IsLockingFish ? "locking " : "", bullet.FactorSplit));
  });
  SeatGun().StartFire();
  Ref<Fish> prey;
  for (int shot = 0; shot < 1000; ++shot) {
    if (!prey) prey = Put("shark", {300, 300});
    if (RandomBool())
      Board().Handle(RandomBool() ? cabinet::Handling{.press = Key::Down}
                                  : cabinet::Handling{.release = Key::Down});
    if (shot % 7 == 0) prey->Clear();
    App().Frame();
    ++shots[fmt::format("{}", fmt::join(std::exchange(fired, {}), ", "))];
    for (Bullet* bullet : All<Bullet>()) bullet->SelfDestroy();
  }
  using testing::Pair, testing::Gt;
  // The map has just these two keys, so no shot mixed locking bullets with split ones.
  EXPECT_THAT(shots, testing::ElementsAre(Pair("1/2, 1/2", Gt(100)), Pair("locking 1/1", Gt(100))));
  EXPECT_EQ(Seat().Score(), 90'000);
}

TEST_F(Hunts, ASlayerComesAgainUntilItHasSlain) {
  Begin();
  Board().Handle({.coins = 5});
  Seat().ChangeNeedScore(50);
  EXPECT_EQ(OddsAgainst(Kind("swordfish")), 55);
  Catch("swordfish");
  EXPECT_EQ(TextOf("SlayerEarned/TextPlayerId"), "1");
  // The 30 that stood for a slayer are off the odds while the seat has one.
  EXPECT_EQ(OddsAgainst(Kind("swordfish")), 25);
  Game().EvtMainProcess_FinishPrelude.Raise();
  EXPECT_EQ(All<FishEx_DragonSlayer>().size(), 1);

  PersistentData<int64_t>("DragonSlayerScores15").SetVal(10);  // this layout has no such seat
  Start("cabinet/main");
  Game().FishGenerator->IsGenerate = false;
  Game().TimeNormalScene = 2;
  Strike({KeyCode::Space});
  ASSERT_TRUE(Comes("slayer", 0.2));
  Game().TimeNormalScene = 240;
  ASSERT_TRUE(Goes("slayer", 7));
  ASSERT_TRUE(Comes("slayer", 200));

  First<GainAdjuster>().SetGiftCoin(125, -1, -1);
  const Ref<Fish> spared = PutAhead("turtle", 150), dragon = PutAhead("dragon", 200);
  int announced = 0;
  Subscription watching = dragon->EvtFishKilled.Subscribe(
      [&](Player&, Bullet& bullet, Fish& fish) { announced = bullet.Score * fish.OddBonus; });
  ASSERT_TRUE(Goes("slayer", 5));
  EXPECT_TRUE(spared && !dragon);
  EXPECT_TRUE(Shows(Game().MoneyText(1500)));
  EXPECT_EQ(announced, 1500);
  // The catch left 50 - 50 + 50 * 25 = 1250, and the dragon adds 50 * 30.
  EXPECT_EQ(Seat().Score(), 1250 + 1500);
  EXPECT_EQ(OddsAgainst(Kind("swordfish")), 55);
  EXPECT_TRUE(Goes("DragonSlain", 2));
  EXPECT_EQ(Setting().Dat_GainAdjustIdx.Val(), 0) << "the dragon counts in the gift";
}

TEST_F(Hunts, AFreezeCountsDownOnEverySeatAndHoldsTheSceneChange) {
  Start("cabinet/main");
  Game().FishGenerator->IsGenerate = false;
  Game().TimeNormalScene = 3;
  Strike({KeyCode::Space});
  First<Module_Bullet>().Split = nullptr;
  Board().Handle({.coins = 1});
  Pass(0.1);
  Catch("snowflake");
  Pass(0.3);
  // The scene's 3 seconds run out under the freeze, so the sweep waits for its end. The 0.3
  // seconds before keep each look away from the change of a number.
  for (int left = 10; left > 0; --left, Pass(1)) {
    EXPECT_EQ(Count<Text>("FreezeCountDown"), 10);
    EXPECT_EQ(TextOf("Player9/FreezeCountDown"), std::to_string(left));
    EXPECT_EQ(Game().GetState(), GameMain::State::Normal);
  }
  EXPECT_FALSE(Find("FreezeCountDown"));
  EXPECT_EQ(Game().GetState(), GameMain::State::Sweeping);
}

TEST_F(Hunts, ABombsFactorCountsForAllThatItTakes) {
  Begin();
  Board().Handle({.coins = 1});
  Put("clown");
  Fish& king = PutAhead("clown_king");
  king.GetObject().Add<FishEx_OddsMulti>().OddsMulti = 3;
  EXPECT_EQ(OddsAgainst(king), 12);
  Force(1);
  Shoot();
  // (4 + 4) * 3 * 10. With the factor on the king alone it would be 160.
  EXPECT_EQ(Seat().Score(), 240);
}

}  // namespace
}  // namespace tidewheel::fishing
