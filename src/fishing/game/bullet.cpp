/*
 * Carries one shot from the gun to a hit. Fire readies a pooled bullet, counts it on its owner's
 * gun and sets it flying; Update turns it towards its target, then moves it or lets it bounce;
 * Meet hands a touched fish to the game's hit processing; SelfDestroy takes the count back and
 * returns the object to the pool. _isFlying gates these steps: Update, Meet and SelfDestroy do
 * nothing while it is false.
 */
#include "fishing/game/bullet.h"

#include "engine/base/log.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/fish.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

namespace {

constexpr float homingPerUnit = 0.00651f;  // the part of the angle to its target that a bullet turns

}  // namespace

void Bullet::Created() {
  if (auto* sensor = GetObject().Get<Sensor>())
    sensor->Entered.Subscribe([this](Trigger& other) { Meet(other); }).EndWith(*this);
}

void Bullet::Fire(Player& from, Fish* target, const Quaternion& direction) {
  GameMain& game = Game();
  Object& object = GetObject();
  Owner = from;
  // Kept from the moment of firing, so that MoneyText still reckons with it after the game's bet
  // unit has changed.
  BetUnit = game.BetUnit;
  _target = target;
  IsLockingFish = target;
  _moveArea = from.BulletArea();

  // One that set off outside would never get in, and the change of scene would wait for it for ever.
  const Vector3 at = object.Position();
  object.SetPosition({std::clamp(at.x, _moveArea.x, _moveArea.x + _moveArea.width),
                      std::clamp(at.y, _moveArea.y, _moveArea.y + _moveArea.height), at.z});
  if (object.Parent() != game.TopLeftTs.Get()) object.SetParent(game.TopLeftTs.Get());
  if (target) {
    const Vector2 toTarget = Normalized((target->GetObject().Position() - at).XY());
    // The gun's direction is mixed with the way to the target, turned by up to 90° to either side.
    // So locked shots spread out at first, and Home brings them in.
    object.SetRotation(UpToRotation(Turned(toTarget, RandomWithin(90)) + from.GetObject().Up().XY()));
  } else {
    object.SetRotation(direction);
  }

  if (Text_CoinNum) Text_CoinNum->SetText(std::to_string(Score));
  TakeLook();
  _isFlying = true;
  ++from.GunInst->NumBulletInWorld;
  game.EvtBulletFired.Raise(*this);
}

std::string Bullet::MoneyText(int64_t score) const { return GameMain::MoneyText(score, BetUnit); }

void Bullet::TakeLook() {
  _look = Pool_GameObj::GetObj(*Prefab_GoAnisprBullet, &GetObject());
  auto* animator = _look->Get<SpriteAnimator>();
  if (!animator || !Prefab_SpriteNameSet || Prefab_SpriteNameSet->Texts.empty()) return;
  const std::vector<std::string>& clips = Prefab_SpriteNameSet->Texts;
  animator->Play(clips[Owner->Idx % clips.size()]);
}

void Bullet::Update() {
  if (!_isFlying) return;
  if (IsLockingFish && _target) Home();
  Object& object = GetObject();
  Vector2 heading = object.Up().XY();
  const Vector3 next = object.Position() + heading * (Speed * FrameTime());
  const bool bouncesX = next.x < _moveArea.x || next.x > _moveArea.x + _moveArea.width;
  const bool bouncesY = next.y < _moveArea.y || next.y > _moveArea.y + _moveArea.height;
  // A step over the edge isn't taken: the bullet stays inside _moveArea for this frame and its
  // heading is mirrored. Up and right against the right edge becomes up and left.
  if (!bouncesX && !bouncesY) return object.SetPosition(next);

  object.SetRotation(UpToRotation(heading * Vector2{bouncesX ? -1.f : 1.f, bouncesY ? -1.f : 1.f}));
  _look->SetLocalAngles({0, 180, 0});
  IsLockingFish = false;
}

void Bullet::Home() {
  const Vector2 toTarget = (_target->GetObject().Position() - GetObject().Position()).XY();
  const float distance = toTarget.Length(), heading = AngleOf(GetObject().Up().XY());
  if (distance == 0) return;
  // At a speed of 960 and 1/60 s this is 16 * 0.00651, about 0.1 of the remaining angle in a
  // frame. It grows when the target is nearer than 1 unit; the cap at 1 below keeps the curve from
  // turning too far.
  const float part = std::max(1.f, 1 / (distance * distance)) * FrameTime() * Speed * homingPerUnit;
  // The short way round: from 170° to -170° is 20°, not -340°.
  const float turn = std::remainder(AngleOf(toTarget) - heading, 360.f);
  GetObject().SetRotation(AboutZ(heading - 90 + turn * (IsBezierWhenLocking ? std::min(part, 1.f) : 1)));
}

void Bullet::Meet(Trigger& other) {
  if (!_isFlying || Game().IsLeaving) return;
  Fish* fish = other.GetObject().Get<Fish>();
  if (!fish) return LogError("Bullet", "Fish在这里不可能是null!");
  if (IsLockingFish && _target && _target != fish) return;
  Game().Hits.ProcessHit(*this, *fish);
}

void Bullet::SelfDestroy() {
  if (!std::exchange(_isFlying, false)) return;
  // Listeners get the bullet before it is counted off and recycled.
  Game().EvtBulletDestroy.Raise(*this);
  if (int left = --Owner->GunInst->NumBulletInWorld; left < 0)
    LogError("Bullet", "在场子弹数不能为负{}", left);
  Pool_GameObj::RecycleGO(GetObject());
}

void Bullet::On_Recycle() {
  if (_look) Pool_GameObj::RecycleGO(*std::exchange(_look, nullptr));
}

// Nothing stays of its last flight, least of all the lowered chance of a fan.
void Bullet::On_Reuse(const Object& prefab) {
  const Bullet& original = prefab.GetNeeded<Bullet>();
  FactorSplit = 1;
  Speed = original.Speed;
  FishOddsMulti = original.FishOddsMulti;
  RadiusStandardBoom = original.RadiusStandardBoom;
  Prefab_GoAnisprBullet = original.Prefab_GoAnisprBullet;
  Prefab_SpriteNameSet = original.Prefab_SpriteNameSet;
}

}  // namespace tidewheel::fishing
