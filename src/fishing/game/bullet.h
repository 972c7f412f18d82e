#pragma once

#include "core/scene/scene_values.h"
#include "engine/physics/trigger.h"
#include "engine/ui/graphics/text.h"
#include "fishing/base/pool.h"

namespace tidewheel::fishing {

class Fish;
class Player;

// Flies along its up axis and bounces off the edges until it has hit a fish. It comes out of a pool, and has
// a Sensor beside it.
class Bullet : public Component, public IPoolObj {
 public:
  // From where it lies. With a target it homes in on that, and passes through other fish; else it flies as it
  // is turned here.
  void Fire(Player& from, Fish* target, const Quaternion& direction);
  // Only the first call counts.
  void SelfDestroy();

  bool IsLizi() const { return FishOddsMulti == 2; }
  // The money that a catch of it brings, in short: "200K".
  std::string MoneyText(int64_t score) const;

  int64_t Score = 1;    // what the shot has cost
  int64_t Stake = 1;    // its own part of that: those of a fan share it
  int FactorSplit = 1;  // the bullets of its fan
  int64_t BetUnit = 1;  // what a point of that was worth then
  Ref<Player> Owner;
  bool IsLockingFish = false;

  float Speed = 960;
  int FishOddsMulti = 1;
  float RadiusStandardBoom = 67.2f;           // of its net
  bool IsBezierWhenLocking = true;            // it turns to its target in a curve
  Ref<Object> Prefab_GoAnisprBullet;          // its look
  Ref<core::StringSet> Prefab_SpriteNameSet;  // the clips of that, by seat; may be none

 private:
  void Created() override;
  void Update() override;
  void On_Reuse(const Object& prefab) override;
  void On_Recycle() override;
  void TakeLook();
  void Home();
  void Meet(Trigger& other);

  Ref<Text> Text_CoinNum;  // may be none
  Rect _moveArea;
  Ref<Fish> _target;
  Ref<Object> _look;
  bool _isFlying = false;

  BOOST_DESCRIBE_CLASS(Bullet, (Component),
                       (Speed, FishOddsMulti, RadiusStandardBoom, IsBezierWhenLocking, Prefab_GoAnisprBullet,
                        Prefab_SpriteNameSet),
                       (), (Text_CoinNum))
};

}  // namespace tidewheel::fishing
