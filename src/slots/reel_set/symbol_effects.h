#pragma once

#include "engine/animate/animator.h"
#include "engine/ui/graphics/graphic.h"
#include "slots/reel_set/symbol.h"

// The looks that a symbol can be given in a scene.
namespace tidewheel::slots {

class MaterialReplaceSymbolEffect : public SymbolEffect {
 public:
  void Render() override { target->SetMaterial(renderEffect); }
  void Stop() override { target->SetMaterial(stopEffect); }

 private:
  std::shared_ptr<const Material> renderEffect, stopEffect;
  Ref<Graphic> target;

  BOOST_DESCRIBE_CLASS(MaterialReplaceSymbolEffect, (SymbolEffect), (), (),
                       (renderEffect, stopEffect, target))
};

// Shows objects that are hidden otherwise.
class ObjectActiveSymbolEffect : public SymbolEffect {
 public:
  void Render() override { Show(true); }
  void Stop() override { Show(false); }

 private:
  void Created() override { Stop(); }
  void Show(bool isShown);

  std::vector<Ref<Object>> effects;

  BOOST_DESCRIBE_CLASS(ObjectActiveSymbolEffect, (SymbolEffect), (), (), (effects))
};

// The animator has the states "idle" and "render".
class AnimationSymbolEffect : public SymbolEffect {
 public:
  void Render() override { animation->Play("render"); }
  void Stop() override { animation->Play("idle"); }

 private:
  Ref<Animator> animation;

  BOOST_DESCRIBE_CLASS(AnimationSymbolEffect, (SymbolEffect), (), (), (animation))
};

// Shakes the symbol, less and less. However it ends, the symbol is back on its cell.
class ShakePositionEffect : public SymbolEffect {
 public:
  float Duration() const { return _duration; }
  void Render() override;
  void Stop() override { _shake.Complete(); }

 private:
  float _duration = 1, _strength = 10;
  int _vibrato = 10;
  float _randomness = 90;

  Tween _shake;

  BOOST_DESCRIBE_CLASS(ShakePositionEffect, (SymbolEffect), (), (),
                       (_duration, _strength, _vibrato, _randomness))
};

}  // namespace tidewheel::slots
