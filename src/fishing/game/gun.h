#pragma once

#include "engine/animate/sprite_animator.h"
#include "engine/object/curve.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::fishing {

class Player;

enum class GunLevelType { Dbl, Tri, Quad };  // follows the gun score
enum class GunPowerType { Normal, Lizi };    // the second shoots particles, which pay double
enum class GunType { Normal, NormalTri, NormalQuad, Lizi, LiziTri, LiziQuad };

// What a seat's gun hands on to its next: so the tuning of the first stays in force.
struct GunWorks {
  enum class RotateState { Idle, Left, Right };

  float RotateSpeed = 100, RotateRange = 180;
  float Cooldown = 0.5f;
  int NumBulletLimit = 15;   // it still fires while so many fly
  bool FastFirable = false;  // by three quick presses
  float FastFireSpeedUp = 1.5f;

  int NumBulletInWorld = 0;
  bool Fireable = true, Rotatable = true;

 protected:
  RotateState _rotateState = RotateState::Idle;
  bool _isFiring = false;
  double _readyAt = 0, _pressedAt = -1, _fastFireUntil = 0;  // game times
  int _quickPresses = 0;

  BOOST_DESCRIBE_CLASS(GunWorks, (),
                       (RotateSpeed, RotateRange, Cooldown, NumBulletLimit, FastFirable, FastFireSpeedUp), (),
                       ())
};

// Turns, and fires while it is held, paying each shot out of its seat's score. It only announces a shot: the
// bullets are the work of those who listen to EvtPlayerGunFired.
class Gun : public Component, public GunWorks {
 public:
  static GunLevelType GunNeedScoreToLevelType(int64_t gunScore);
  static GunType CombineGunLevelAndPower(GunLevelType level, GunPowerType power);

  void StartFire();
  void StopNormalFire() { _isFiring = false; }  // fast fire runs to its end
  void StopFire();

  // Up to its stop on that side; a second call doesn't count before StopRotate.
  void RotateTo(bool left);
  void StopRotate() { _rotateState = RotateState::Idle; }

  // The gun score, which a shot costs. The seat sees to it that the gun is of its level.
  int64_t NeedScore() const;
  void SetNeedScore(int64_t score);
  void AdvanceNeedScore();  // after the highest comes the lowest
  // In money.
  void ShowNeedScore();

  GunPowerType GetPowerType() const {
    return GunType_ >= GunType::Lizi ? GunPowerType::Lizi : GunPowerType::Normal;
  }
  GunLevelType GetLevelType() const { return GunNeedScoreToLevelType(NeedScore()); }

  // Its works and its aim.
  void CopyDataTo(Gun& next) const;

  GunType GunType_ = GunType::Normal;
  Ref<Object> TsGun;                  // the turret; it aims along its up axis
  Ref<SpriteAnimator> AniSpr_GunPot;  // the barrel, below that
  Ref<Object> local_GunFire;          // where bullets set off
  std::string Snd_Equip;

 private:
  void Created() override;
  void Update() override;
  void Rotate();
  bool IsFastFire() const;
  void TryShot();
  void ShowShot();
  Task<> RecoilAsync();

  Ref<Text> Text_NeedCoin;
  Ref<Object> Prefab_GunFire, local_EffectGunFire;  // the flash, which removes itself, and its place
  Curve Curve_GunShakeOffset;
  std::string Snd_Fire;
  Ref<Player> _owner;
  Task<> _recoil;

  BOOST_DESCRIBE_CLASS(Gun, (Component, GunWorks), (TsGun, AniSpr_GunPot, local_GunFire, Snd_Equip), (),
                       (Text_NeedCoin, Prefab_GunFire, local_EffectGunFire, Curve_GunShakeOffset, Snd_Fire))
};

}  // namespace tidewheel::fishing
