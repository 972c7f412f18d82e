#include "fishing/game/gun.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

constexpr double quickPressWithin = 0.3, fastFireDuration = 1.5;
constexpr int quickPressesForFastFire = 2;  // after the first
constexpr float recoilSeconds = 0.1f;

}  // namespace

GunLevelType Gun::GunNeedScoreToLevelType(int64_t gunScore) {
  const std::vector<int>& limits = Game().GunStylesScore;
  return static_cast<GunLevelType>(
      std::ranges::find_if(limits, [=](int limit) { return limit >= gunScore; }) - limits.begin());
}

GunType Gun::CombineGunLevelAndPower(GunLevelType level, GunPowerType power) {
  if (level > GunLevelType::Quad) return GunType::Normal;
  const GunType smallest = power == GunPowerType::Lizi ? GunType::Lizi : GunType::Normal;
  return static_cast<GunType>(static_cast<int>(smallest) + static_cast<int>(level));
}

void Gun::Created() {
  _owner = GetObject().GetInParents<Player>();
  ShowNeedScore();
}

void Gun::CopyDataTo(Gun& next) const {
  static_cast<GunWorks&>(next) = *this;
  if (IsFastFire()) next._fastFireUntil = Time::Now() + fastFireDuration;
  next.TsGun->SetLocalPosition(TsGun->LocalPosition());
  next.TsGun->SetLocalRotation(TsGun->LocalRotation());
}

int64_t Gun::NeedScore() const { return Game().BSSetting().Dat_PlayersGunScore[_owner->Idx].Val(); }

void Gun::SetNeedScore(int64_t score) {
  Game().BSSetting().Dat_PlayersGunScore[_owner->Idx].SetVal(score);
  ShowNeedScore();
  Game().SoundMgr->PlayOneShot(Game().SoundMgr->snd_exchangeGun_1);
}

void Gun::AdvanceNeedScore() {
  const BackStageSetting& setting = Game().BSSetting();
  const int64_t next = NeedScore() + setting.ScoreChangeValue.Val();
  SetNeedScore(next > setting.ScoreMax.Val() ? setting.GetScoreMin() : next);
}

void Gun::ShowNeedScore() {
  if (Text_NeedCoin) Text_NeedCoin->SetText(Game().MoneyText(NeedScore()));
}

void Gun::StartFire() {
  _isFiring = true;
  if (!FastFirable) return;
  const double now = Time::Now();
  _quickPresses = now - std::exchange(_pressedAt, now) < quickPressWithin ? _quickPresses + 1 : 0;
  if (_quickPresses >= quickPressesForFastFire) _fastFireUntil = now + fastFireDuration;
}

void Gun::StopFire() {
  _isFiring = false;
  _quickPresses = 0;
  _fastFireUntil = 0;
}

bool Gun::IsFastFire() const { return Time::Now() < _fastFireUntil; }

void Gun::RotateTo(bool left) {
  if (_rotateState == RotateState::Idle) _rotateState = left ? RotateState::Left : RotateState::Right;
}

void Gun::Update() {
  if (_rotateState != RotateState::Idle && Rotatable) Rotate();
  const bool wants = (_isFiring || IsFastFire()) && Time::Now() >= _readyAt;
  if (wants && Fireable && NumBulletInWorld <= NumBulletLimit && !Game().IsLeaving && Game().IsPlayable())
    TryShot();
}

void Gun::Rotate() {
  const float step = RotateSpeed * FrameTime() * (_rotateState == RotateState::Left ? 1 : -1);
  const float angle = std::remainder(TsGun->LocalAngles().z, 360.f) + step;
  TsGun->SetLocalRotation(
      AboutZ(RotateRange < 360 ? std::clamp(angle, -RotateRange / 2, RotateRange / 2) : angle));
}

void Gun::TryShot() {
  GameMain& game = Game();
  _readyAt = Time::Now() + Cooldown / (IsFastFire() ? FastFireSpeedUp : 1);
  game.EvtShotAttempt.Raise(*_owner);
  const int64_t cost = NeedScore();
  const bool isPaid = _owner->ChangeScore(-cost);
  game.EvtSpend.Raise(cost);
  if (!isPaid) return;
  ShowShot();
  game.EvtPlayerGunFired.Raise(*_owner, *this, cost);
}

void Gun::ShowShot() {
  if (!_recoil.IsRunning()) _recoil = RecoilAsync();
  if (Prefab_GunFire) {
    Object& flash = World::Get().Copy(*Prefab_GunFire, &_owner->GetObject());
    flash.SetPosition(local_EffectGunFire->Position());
    flash.SetRotation(local_EffectGunFire->Rotation());
    flash.SetLocalScale(local_EffectGunFire->LocalScale());
  }
  Game().SoundMgr->PlayOneShot(Snd_Fire);
}

Task<> Gun::RecoilAsync() {
  Object& barrel = AniSpr_GunPot->GetObject();
  const Vector3 rest = barrel.LocalPosition();
  co_await OverTime(recoilSeconds, [&](float part) {
    barrel.SetLocalPosition(rest + barrel.LocalRotation() * Vector3(0, Curve_GunShakeOffset.At(part)));
  });
  barrel.SetLocalPosition(rest);
}

}  // namespace tidewheel::fishing
