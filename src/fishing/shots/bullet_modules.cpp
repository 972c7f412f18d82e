/*
 * Turns gun shots into bullets and keeps count of the score they carry. EvtPlayerGunFired leads to
 * Handle_GunFire, which fires a single bullet, or leaves the shot to FireFan once a fan module has
 * put itself into Split. The fan and particle modules also hand Hits a factor for the odds. Apart
 * from that, BulletScoreRecover follows bullets by event from firing to destruction, so that after
 * a restart their Stake can go back to the seat.
 */
#include "fishing/shots/bullet_modules.h"

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "fishing/game/fish.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

namespace {

HitProcessor::OperatorOddFix Times(int factor) { return {HitProcessor::Operator::LastModule, factor}; }

}  // namespace

void Module_Bullet::Created() {
  auto fire = [this](Player& seat, Gun& gun, int64_t score) { Handle_GunFire(seat, gun, score); };
  Game().EvtPlayerGunFired.Subscribe(fire).EndWith(*this);
  auto end = [](bool isMiss, Player&, Bullet& bullet, Fish&) {
    if (!isMiss) bullet.SelfDestroy();
  };
  Game().Hits.Evt_Hit.Subscribe(end).EndWith(*this);
}

// A level past the end of the list gives null, and Handle_GunFire then makes no bullet.
const Bullet* Module_Bullet::Get_PrefabBullet_Used(const Gun& gun) const {
  const auto& prefabs = gun.GetPowerType() == GunPowerType::Lizi ? Prefab_BulletLizi : Prefab_BulletNormal;
  const auto level = static_cast<size_t>(gun.GetLevelType());
  return level < prefabs.size() ? prefabs[level].Get() : nullptr;
}

Bullet& Module_Bullet::Load(const Bullet& prefab, const Gun& gun, int64_t score) {
  Bullet& bullet = Pool_GameObj::GetObj(prefab, Game().TopLeftTs.Get());
  bullet.GetObject().SetPosition(gun.local_GunFire->Position());
  // Both start as the whole price of the shot. FireFan later lowers Stake to the bullet's part and
  // leaves Score whole.
  bullet.Score = bullet.Stake = score;
  return bullet;
}

void Module_Bullet::Handle_GunFire(Player& seat, Gun& gun, int64_t score) {
  const Bullet* prefab = Get_PrefabBullet_Used(gun);
  if (!prefab || !Fireable[seat.Idx]) return;
  if (Split) return Split->FireFan(*prefab, seat, gun, score);
  Load(*prefab, gun, score).Fire(seat, nullptr, gun.AniSpr_GunPot->GetObject().Rotation());
}

void Module_BulletSplit::Started() {
  if (!Prefab_AniBullet || !nameSetAniBulletNor || !nameSetAniBulletLizi)
    return LogError(LogName(), "there are no fans without their look and both sets of clips");
  // Set after the check, so that a fan lacking its parts leaves guns with single bullets.
  ModuleBullet->Split = this;
  Game().Hits.AddFunc_Odd(
      *this, [](Player&, Bullet& bullet, Fish&, Fish&) { return Times(bullet.FactorSplit); }, {});
}

void Module_BulletSplit::FireFan(const Bullet& prefab, Player& seat, const Gun& gun, int64_t score) const {
  const bool isLizi = gun.GetPowerType() == GunPowerType::Lizi;
  const int level = static_cast<int>(gun.GetLevelType()), count = level + 2;
  const float width = (isLizi ? WidthBulletLizi : WidthBulletNormal).at(level);
  const Quaternion aim = gun.AniSpr_GunPot->GetObject().Rotation();
  for (int i = 0; i < count; ++i) {
    Bullet& bullet = Module_Bullet::Load(prefab, gun, score);
    bullet.Prefab_GoAnisprBullet = Prefab_AniBullet;
    bullet.Prefab_SpriteNameSet = isLizi ? nameSetAniBulletLizi : nameSetAniBulletNor;
    bullet.FactorSplit = count;
    // The rounded shares add up to the price exactly, since each ends where the next begins: a
    // score of 10 over 3 bullets gives 3, 3 and 4. BulletScoreRecover counts these shares, so a
    // fan must not cost more than one shot.
    bullet.Stake = score * (i + 1) / count - score * i / count;
    const float offset = width * static_cast<float>(2 * i - count) / 2;
    bullet.GetObject().SetPosition(bullet.GetObject().Position() + aim * Vector3(offset, 0));
    bullet.Fire(seat, nullptr, aim);
  }
}

void Module_BulletLizi::Started() {
  auto doubled = [](Player&, Bullet& bullet, Fish&, Fish& causer) {
    return Times(bullet.IsLizi() && causer.IsNormal() ? 2 : 1);
  };
  Game().Hits.AddFunc_Odd(*this, doubled, doubled);
}

// In the frame of the shot or the hit: whatever is saved has a point once.
void BulletScoreRecover::Created() {
  // Firing adds the Stake and destruction takes the same field away, so Stake must not change in
  // between, or a remainder stays on the seat's count.
  auto add = [](const Bullet& bullet, int64_t score) {
    Game().BSSetting().Dat_PlayersBulletScore[bullet.Owner->Idx].Add(score);
  };
  Game().EvtBulletFired.Subscribe([=](Bullet& bullet) { add(bullet, bullet.Stake); }).EndWith(*this);
  Game().EvtBulletDestroy.Subscribe([=](Bullet& bullet) { add(bullet, -bullet.Stake); }).EndWith(*this);
  // Older versions left there what each power cut had caught in flight, and a fan's price for each bullet.
  if (PersistentData<bool> isExact("BulletScoreIsExact"); !isExact.Val()) {
    // Cleared before GiveBack runs, so that inexact amounts are not paid out. The flag keeps later
    // starts from clearing again.
    for (auto& score : Game().BSSetting().Dat_PlayersBulletScore) score.SetVal(0);
    isExact.SetVal(true);
  }
  for (int seat = 0; seat < Defines::MaxNumPlayer; ++seat) GiveBack(seat);
}

// Before anybody has seen the score.
void BulletScoreRecover::GiveBack(int seat) {
  BackStageSetting& kept = Game().BSSetting();
  const int64_t score = kept.Dat_PlayersBulletScore[seat].Val();
  if (score <= 0) return;
  // The count goes to 0 before the score rises. With a network it goes to 0 without a refund.
  kept.Dat_PlayersBulletScore[seat].SetVal(0);
  if (Game().NeedsNetwork) return;  // there the score is the player's balance
  kept.Dat_PlayersScore[seat].Add(score);
  TellAsync(seat, score).Forget();
}

Task<> BulletScoreRecover::TellAsync(int seat, int64_t score) {
  // The table may still be booting, so the news waits. The score itself has been added by then.
  co_await Until([] { return Game().GetState() != GameMain::State::Idle && !Game().IsBooting; });
  if (Game().SeatAt(seat)) Game().EvtBulletScoreStartRecover.Raise(seat, score);
}

}  // namespace tidewheel::fishing
