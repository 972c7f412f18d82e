#pragma once

#include <array>

#include "fishing/base/defines.h"
#include "fishing/game/bullet.h"
#include "fishing/game/gun.h"

// What comes out of a gun is up to the modules of the scene.
namespace tidewheel::fishing {

class Module_BulletSplit;

// Makes a bullet of each shot, or has a fan made where the scene has fans, and ends bullets that have hit.
class Module_Bullet : public Component {
 public:
  // None when it has none for that gun.
  const Bullet* Get_PrefabBullet_Used(const Gun& gun) const;
  // At the gun's muzzle, ready to be fired.
  static Bullet& Load(const Bullet& prefab, const Gun& gun, int64_t score);

  // By seat. Who makes a seat's bullets himself switches that off: then it gets neither bullet nor fan from
  // here.
  std::vector<bool> Fireable = std::vector<bool>(Defines::MaxNumPlayer, true);
  Ref<Module_BulletSplit> Split;

 private:
  void Created() override;
  void Handle_GunFire(Player& seat, Gun& gun, int64_t score);

  std::vector<Ref<Bullet>> Prefab_BulletNormal, Prefab_BulletLizi;  // by GunLevelType

  BOOST_DESCRIBE_CLASS(Module_Bullet, (Component), (), (), (Prefab_BulletNormal, Prefab_BulletLizi))
};

// A fan of 2, 3 or 4 bullets in place of each single one, by the gun's level. They share the chance of one.
class Module_BulletSplit : public Component {
 public:
  void FireFan(const Bullet& prefab, Player& seat, const Gun& gun, int64_t score) const;

 private:
  void Started() override;

  Ref<Module_Bullet> ModuleBullet;
  std::vector<float> WidthBulletNormal, WidthBulletLizi;  // between two bullets, by GunLevelType
  Ref<Object> Prefab_AniBullet;
  Ref<core::StringSet> nameSetAniBulletNor, nameSetAniBulletLizi;

  BOOST_DESCRIBE_CLASS(Module_BulletSplit, (Component), (), (),
                       (ModuleBullet, WidthBulletNormal, WidthBulletLizi, Prefab_AniBullet,
                        nameSetAniBulletNor, nameSetAniBulletLizi))
};

// Particle bullets kill normal fish half as often, and pay double.
class Module_BulletLizi : public Component {
 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(Module_BulletLizi, (Component), (), (), ())
};

// Keeps Dat_PlayersBulletScore, the score that each seat has in flight. What was so when the machine lost its
// power, the seat has back at the next start.
class BulletScoreRecover : public Component {
 private:
  void Created() override;
  void GiveBack(int seat);
  Task<> TellAsync(int seat, int64_t score);

  BOOST_DESCRIBE_CLASS(BulletScoreRecover, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
