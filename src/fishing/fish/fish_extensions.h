#pragma once

#include "fishing/game/fish.h"

// What makes a fish special; each lies beside its Fish.
namespace tidewheel::fishing {

// Has it swim at a depth of its own.
class FishEx_DepthSet : public Component {
 private:
  void Started() override;

  float DepthGlobal = -5;

  BOOST_DESCRIBE_CLASS(FishEx_DepthSet, (Component), (), (), (DepthGlobal))
};

// Where a lock marks it, and where locked guns aim.
class FishEx_LockPos : public Component {
 public:
  Vector3 LockPos() const { return GetObject().Position() + GetObject().Rotation() * LocalOffset; }
  Vector3 LockBulletPos() const { return LockPos(); }

  Vector3 LocalOffset;

  BOOST_DESCRIBE_CLASS(FishEx_LockPos, (Component), (LocalOffset), (), ())
};

// Of a same-type bomb: what it takes counts so many times.
class FishEx_OddsMulti : public Component {
 public:
  int OddsMulti = 1;

 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(FishEx_OddsMulti, (Component), (OddsMulti), (), ())
};

// Gives its fish odds by chance, each time that one comes.
class RandomOddsNum : public Component {
 public:
  int AverageOdds() const { return (MinOdds + MaxOdds) / 2; }

 private:
  void Started() override;

  int MinOdds = 2, MaxOdds = 101;  // the second is never drawn

  BOOST_DESCRIBE_CLASS(RandomOddsNum, (Component), (), (), (MinOdds, MaxOdds))
};

// Gives it the odds and the death of one of these kinds.
class RandomFishOdds : public Component {
 private:
  void Started() override;

  std::vector<Ref<Fish>> Prefab_RandomsFish;

  BOOST_DESCRIBE_CLASS(RandomFishOdds, (Component), (), (), (Prefab_RandomsFish))
};

struct FishToAni {
  Ref<Fish> Prefab_fish;
  Ref<Object> Prefab_Ani, Prefab_AniDie;
};
BOOST_DESCRIBE_STRUCT(FishToAni, (), (Prefab_fish, Prefab_Ani, Prefab_AniDie))

// A same-type bomb that carries different kinds in its slots, drawn anew for each, at the sum of their odds.
class FishEx_RndPosSTB : public Component {
 private:
  void Created() override;
  void ShowDeath(const Fish& fish) const;

  std::vector<Ref<Object>> TsLocalPos;
  std::vector<FishToAni> FishAniConnect;
  std::vector<FishToAni> _drawn;  // by slot

  BOOST_DESCRIBE_CLASS(FishEx_RndPosSTB, (Component), (), (), (TsLocalPos, FishAniConnect))
};

}  // namespace tidewheel::fishing
