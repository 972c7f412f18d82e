#pragma once

#include "engine/animate/animator.h"
#include "engine/ui/graphics/text.h"
#include "fishing/game/fish.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

struct EffectToFishSet {
  std::vector<Ref<Fish>> Prefab_FishAffect;
  Ref<Object> TriggerEffect;  // it removes itself
};
BOOST_DESCRIBE_STRUCT(EffectToFishSet, (), (Prefab_FishAffect, TriggerEffect))

// Where a fish of certain kinds dies, an effect goes off, and the ground shakes.
class Ef_FishDieEffectAdditive : public Component {
 public:
  // What shakes is a copy, in front of the real one.
  void ShakeBG();

 private:
  void Created() override;

  Ref<Animator> Ani_SceneBGShaker;  // a template, whose clip moves its own object
  std::vector<EffectToFishSet> EffectSet;

  BOOST_DESCRIBE_CLASS(Ef_FishDieEffectAdditive, (Component), (), (), (Ani_SceneBGShaker, EffectSet))
};

// Throws a growing ring of objects outwards, and goes with them.
class Ef_DieCircleEmit : public Component {
 private:
  void Started() override { SpreadAsync().Forget(); }
  Task<> SpreadAsync();

  Ref<Object> Prefab_ToEmitObj;
  int NumGenerate = 0;
  float MoveSpeed = 384, MoveTime = 3;

  BOOST_DESCRIBE_CLASS(Ef_DieCircleEmit, (Component), (), (),
                       (Prefab_ToEmitObj, NumGenerate, MoveSpeed, MoveTime))
};

// The prize panel for big fish and bombs. While that of an area bomb is due or shown, the seat gets no
// others.
class Ef_KillBlueShark : public Component {
 private:
  void Created() override;
  Task<> ShowAsync(std::string amount, Ref<Player> killer, float delay, bool isAreaFishBomb);

  Ref<Object> GO_EfBackground;
  float Duration = 3, LocalHeight = 130;
  std::vector<Ref<Fish>> NormalFishPrefabView;
  std::string Snd_GetPrize;
  std::array<int, Defines::MaxNumPlayer> _bombPanels{};
  int _panels = 0;

  BOOST_DESCRIBE_CLASS(Ef_KillBlueShark, (Component), (), (),
                       (GO_EfBackground, Duration, LocalHeight, NormalFishPrefabView, Snd_GetPrize))
};

// An effect on the seat whose locked shot has won.
class Ef_PlayerKillLockFish : public Component {
 private:
  void Created() override;

  Ref<Object> Prefab_Effect;  // it removes itself

  BOOST_DESCRIBE_CLASS(Ef_PlayerKillLockFish, (Component), (), (), (Prefab_Effect))
};

// Beside a same-type bomb: when it is killed, lines reach from it to the fish that it takes.
class Ef_SameTypeBombDie : public Component {
 private:
  void Created() override;
  void DrawLines(const Fish& bomb) const;

  Ref<Object> Prefab_EffectLine;  // along its up axis
  float EffectWidthScale = 0.1f;
  Vector3 ScaleToUnit{1, 1, 1};    // makes the template a unit long
  Vector3 PositionOffset;          // of its origin from the bomb, in its own units
  int MaxInstanceEffectLine = 20;  // and one more

  BOOST_DESCRIBE_CLASS(Ef_SameTypeBombDie, (Component), (), (),
                       (Prefab_EffectLine, EffectWidthScale, ScaleToUnit, PositionOffset,
                        MaxInstanceEffectLine))
};

// At each seat, the seconds that are left of a freeze. The end of one takes away the numbers of a later one
// too, as it thaws the sea.
class Ef_FreezeBombCountDown : public Component {
 private:
  void Created() override;
  Task<> CountDownAsync();

  Vector3 LocalPos_CountDownNum{215.04f, 11.52f, -11.52f};
  Ref<Text> Prefab_TextCountDown;
  std::vector<Ref<Text>> _numbers;

  BOOST_DESCRIBE_CLASS(Ef_FreezeBombCountDown, (Component), (), (),
                       (LocalPos_CountDownNum, Prefab_TextCountDown))
};

}  // namespace tidewheel::fishing
