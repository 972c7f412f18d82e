#pragma once

#include "engine/animate/sprite_animator.h"
#include "fishing/game/swimmer.h"

namespace tidewheel::fishing {

class Bullet;
class Player;

// The group of the triggers that fish have.
inline const std::string fishTriggers = "fish";

// What can be caught. Its object has a Swimmer and a Trigger too, and faces along its right axis.
class Fish : public Component {
 public:
  // Never 0.
  uint32_t ID() const { return _id; }
  // Of a template too.
  Swimmer& swimmer() const;
  // That of its look, which is out of a pool and goes back when the fish is cleared.
  SpriteAnimator& AniSprite();
  bool IsNormal() const { return HittableTypeS == "Normal"; }

  // Shows its death, after that and the delay sends coins to the killer, and clears it. The score is the
  // HitProcessor's to pay. Nothing happens to one that isn't attackable.
  void Kill(Player& killer, Bullet& bullet, float delayVisiableAnimation);
  // Takes it out of the sea, unpaid; only the first call counts.
  void Clear();
  // From now on only others steer it.
  void ClearAI();

  Event<Player&, Bullet&, Fish&> EvtFishKilled;  // before that of the game

  int Odds = 1;       // a kill pays so many times the bullet's score
  int OddBonus = 1;   // what was really paid for it
  int TypeIndex = 0;  // its kind: its place in the generator's set
  bool Attackable = true;
  bool IsLockable = true;
  bool HitByBulletOnly = false;  // it never dies in the blast of a hit on another

  // "Normal", "AreaBomb", "SameTypeBomb", "SameTypeBombEx" or "FreezeBomb": see HitProcessor.
  std::string HittableTypeS;
  float AreaBombRadius = 614.4f;
  int AreaBombOddLimit = 300;
  std::vector<Ref<Fish>> Prefab_SameTypeBombAffect;

  Ref<Object> Prefab_GoAniSwim, Prefab_GoAniDead;  // the second may be none
  float TimeDieAnimation = 1.38f;
  std::vector<std::string> Snds_Die;  // one of them

 private:
  void Created() override;
  void Destroyed() override;
  void ShowDeath(float seconds) const;
  void SoundDeath() const;
  bool LeaveSea();

  uint32_t _id = 0;
  Ref<Object> _look;
  bool _isInSea = false;

  BOOST_DESCRIBE_CLASS(Fish, (Component),
                       (Odds, TypeIndex, IsLockable, HitByBulletOnly, HittableTypeS, AreaBombRadius,
                        AreaBombOddLimit, Prefab_SameTypeBombAffect, Prefab_GoAniSwim, Prefab_GoAniDead,
                        TimeDieAnimation, Snds_Die),
                       (), ())
};

inline bool IsAmong(const Fish& fish, const std::vector<Ref<Fish>>& kinds) {
  return std::ranges::any_of(kinds, [&](const Ref<Fish>& kind) { return kind->TypeIndex == fish.TypeIndex; });
}

}  // namespace tidewheel::fishing
