#pragma once

#include "fishing/game/fish.h"
#include "fishing/shots/bullet_modules.h"

namespace tidewheel::fishing {

// While a seat holds its key Down, its gun follows the fish that its Player_FishLocker has chosen, and each
// of its shots is one bullet that homes in on that, in place of what it fires otherwise.
class Module_GunLocker : public Component {
 public:
  void LockAt(Player& seat, Fish& fish);
  void UnLock(Player& seat);
  bool IsPlayerLockingFish(int seat) const { return _targets.at(seat) && _targets[seat]->Attackable; }

 private:
  void Started() override;
  void Update() override;
  void Handle_StartGame();
  void Handle_InputKey(int seat, YorInputKey key, bool isDown);
  void Handle_GunFire(Player& seat, Gun& gun, int64_t score);
  void Aim(Object& turret, const Fish& fish) const;

  float RotateRange = 180;
  Ref<Module_Bullet> ModuleBullet;  // none: that of the scene
  std::array<Ref<Fish>, Defines::MaxNumPlayer> _targets;

  BOOST_DESCRIBE_CLASS(Module_GunLocker, (Component), (), (), (RotateRange, ModuleBullet))
};

}  // namespace tidewheel::fishing
