#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "fishing/game/game_events.h"

namespace tidewheel::fishing {

// Decides what dies when a bullet has touched a fish, and pays for it. By the fish's hit type:
//
//   "Normal"          itself, and perhaps normal fish under the same net
//   "AreaBomb"        the normal fish around it, up to a limit
//   "SameTypeBomb"    all normal fish of its kinds
//   "SameTypeBombEx"  all same-type bombs, and what they take
//   "FreezeBomb"      itself; then the sea freezes
//
// A bomb takes all of its group or nothing, at the odds of all together.
class HitProcessor {
 public:
  // Factors count after all that is added.
  enum class Operator { LastModule, Add };
  struct OperatorOddFix {
    Operator Op = Operator::Add;
    int Val = 0;
  };
  // Changes the odds of a fish in one hit, of which `causer` was the fish that set it off.
  using Func_GetOdd =
      std::function<std::optional<OperatorOddFix>(Player& killer, Bullet& bullet, Fish& fish, Fish& causer)>;

  void ProcessHit(Bullet& bullet, Fish& fish);

  // For the odds against a kill, and for those that it pays; either may be none. They count as long as their
  // owner is there.
  void AddFunc_Odd(Scoped& owner, Func_GetOdd dieRatio, Func_GetOdd bonus);
  int GetFishOddForDieRatio(Bullet& bullet, Fish& fish, Fish& causer) const;
  int GetFishOddBonus(Bullet& bullet, Fish& fish, Fish& causer) const;

  // Each hit, and whether it was a miss: one at odds of 0, which the bullet flies through.
  Event<bool, Player&, Bullet&, Fish&> Evt_Hit;
  // After each hit on a normal fish and each bomb that went off: whether the fish that was hit is dead.
  Event<bool, Player&, Bullet&, Fish&> Evt_HitResult;
  // A hit type that is none of the above.
  Event<Bullet&, Fish&> Evt_HitExtension;

 private:
  struct Modifier {
    Ref<Scoped> owner;
    Func_GetOdd getFix;
  };
  // What a bomb takes with it.
  struct Group {
    std::vector<Fish*> fish;
    int dieOdds = 0, bonus = 0;
  };

  static int Modified(const std::vector<Modifier>& modifiers, Bullet& bullet, Fish& fish, Fish& causer);
  void Process_NormalFish(Bullet& bullet, Fish& first);
  void Process_AreaBomb(Bullet& bullet, Fish& bomb);
  void Process_FishTypeBomb2(Bullet& bullet, Fish& bomb);
  void Process_FishTypeBombEx(Bullet& bullet, Fish& bomb);
  void Process_FreezeBomb(Bullet& bullet, Fish& bomb);
  void Join(Group& group, Bullet& bullet, Fish& fish, Fish& causer) const;
  void JoinKind(Group& group, Bullet& bullet, int typeIndex, Fish& causer) const;
  void Explode(const Group& group, Bullet& bullet, Fish& bomb,
               const std::function<void(int64_t win)>& announce);
  static void Pay(int64_t win, Bullet& bullet, Fish& first);

  std::vector<Modifier> _dieRatioModifiers, _bonusModifiers;
};

}  // namespace tidewheel::fishing
