#pragma once

#include "engine/animate/animator.h"
#include "slots/legacy/effects/step_effect.h"

// Looks that set other components to work: animators, sounds, whatever a scene links.
namespace tidewheel::legacy {

// The animator runs only while it plays.
class AnimatorEffect : public StepEffect {
 public:
  void RenderRestore() override { animator->SetOn(false); }

 private:
  void Created() override { RenderRestore(); }
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Ref<Animator> animator;

  BOOST_DESCRIBE_CLASS(AnimatorEffect, (StepEffect), (), (), (animator))
};

// Puts each animator at the start of a state, and leaves it switched off.
class AnimatorResetEffect : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  std::vector<Ref<Animator>> animators;
  std::vector<std::string> animatorNames;  // the state of each

  BOOST_DESCRIBE_CLASS(AnimatorResetEffect, (StepEffect), (), (), (animators, animatorNames))
};

// Plays a state: with Loop until it is completed, else it only begins that. With AutoStop, "idle" follows.
class AnimatorPlayEffectV2 : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return AutoStop ? Then::PutBack : Then::Leave; }

  Ref<Animator> _animator;
  std::string stateName;
  bool AutoStop = false;

  BOOST_DESCRIBE_CLASS(AnimatorPlayEffectV2, (StepEffect), (), (_animator, stateName, AutoStop), ())
};

// Plays "render" until it is completed, and then "idle".
class AnimationPlayEffect : public AnimatorPlayEffectV2 {
  void Created() override;

  BOOST_DESCRIBE_CLASS(AnimationPlayEffect, (AnimatorPlayEffectV2), (), (), ())
};

// Switches a component on, for good: the first of the object that is named.
class JellyEffect : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Ref<Component> Jelly;

  BOOST_DESCRIBE_CLASS(JellyEffect, (StepEffect), (), (), (Jelly))
};

// The same until it is completed.
class ShinyReflectEffec : public StepEffect {
 public:
  void RenderRestore() override { Effect->SetOn(false); }

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Ref<Component> Effect;

  BOOST_DESCRIBE_CLASS(ShinyReflectEffec, (StepEffect), (), (), (Effect))
};

// Tells when it begins, with a sound, and when it ends.
class BeginEndEffect : public StepEffect {
 public:
  SceneEvent<> OnBegin, OnEnd;

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  float _duration = 0;  // seconds
  std::string effectAudioName;

  BOOST_DESCRIBE_CLASS(BeginEndEffect, (StepEffect), (OnBegin, OnEnd), (_duration, effectAudioName), ())
};

// Meanwhile shows an animated part in the place of another one. Without a duration, for as long as the clip
// is.
class PlayAnimationEffect : public BeginEndEffect {
  void Created() override;
  void Show(bool isPlaying);

  std::shared_ptr<const Clip> _animationClip;
  Ref<Object> animatorGO, hideGO;

  BOOST_DESCRIBE_CLASS(PlayAnimationEffect, (BeginEndEffect), (), (), (_animationClip, animatorGO, hideGO))
};

// Fires an event, and plays a sound until it is completed.
class PlaySoundsEffect : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  std::string _sounds, _events;  // each may be left out

  BOOST_DESCRIBE_CLASS(PlaySoundsEffect, (StepEffect), (), (), (_sounds, _events))
};

}  // namespace tidewheel::legacy
