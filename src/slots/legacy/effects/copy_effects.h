#pragma once

#include "slots/legacy/machine/symbol.h"
#include "slots/legacy/scenery/showing.h"

// Looks that make objects of their own, for as long as they play.
namespace tidewheel::legacy {

// Lays a copy of a template over the symbol's picture. Played again, it has a new copy in place of that one.
class CopyEffect : public SymbolEffect {
 public:
  TweenSequence Render(const Json& data = {}) final;
  void RenderRestore() override;
  void SetCollectEffectActive(bool active) { SetActive(*_copy, active); }

 protected:
  // That of one play: none before it has begun, and once another one has.
  using OwnCopy = std::shared_ptr<Ref<Object>>;
  virtual const Object& Original() const = 0;
  // What follows when the copy is there.
  virtual void AddSteps(const TweenSequence& steps, OwnCopy copy) = 0;

  Ref<Object> symbolImage;

 private:
  void Spawn(OwnCopy copy);
  void RemoveCopy();

  OwnCopy _copy = std::make_shared<Ref<Object>>();  // the latest

  BOOST_DESCRIBE_CLASS(CopyEffect, (SymbolEffect), (SetCollectEffectActive), (symbolImage), ())
};

// In the picture's place: with Loop until it is completed, else for one loop.
class AnimationEffect : public CopyEffect {
 public:
  void RenderRestore() override;

 private:
  const Object& Original() const override { return *AnimationPrefab; }
  void AddSteps(const TweenSequence& steps, OwnCopy copy) override;

  Ref<Object> AnimationPrefab;

  BOOST_DESCRIBE_CLASS(AnimationEffect, (CopyEffect), (), (), (AnimationPrefab))
};

// Wider than it is, until it is completed; with Loop, it blinks.
class ShinningEffect : public CopyEffect {
  const Object& Original() const override { return *EffectPrefab; }
  void AddSteps(const TweenSequence& steps, OwnCopy copy) override;

  Ref<Object> EffectPrefab;

  BOOST_DESCRIBE_CLASS(ShinningEffect, (CopyEffect), (), (), (EffectPrefab))
};

// The coins fly away, one after the other, and stay away. While they fly, it isn't played again.
class CoinCollectEffect : public SymbolEffect {
 public:
  TweenSequence Render(const Json& data = {}) override;
  void RenderRestore() override;

  Vector3 TargetPosition;  // in the world

 private:
  Object& MakeClones(const Object& coin);

  Objects Coins;
  Objects _clones;

  BOOST_DESCRIBE_CLASS(CoinCollectEffect, (SymbolEffect), (TargetPosition), (), (Coins))
};

// Brings them back, at once.
class ResetCoinEffect : public SymbolEffect {
 public:
  TweenSequence Render(const Json& data = {}) override;

 private:
  Objects Coins;

  BOOST_DESCRIBE_CLASS(ResetCoinEffect, (SymbolEffect), (), (), (Coins))
};

}  // namespace tidewheel::legacy
