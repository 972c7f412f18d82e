/*
 * Builds the steps of effects that drive animators, components, sounds and events. AddSteps only
 * appends callbacks, so nothing is switched on until the sequence reaches them. What happens at
 * the end is chosen by AfterSteps in the header, and RenderRestore undoes the look.
 */
#include "slots/legacy/effects/animator_effects.h"

#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void AnimatorEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { animator->SetOn(true); }});
}

void AnimatorResetEffect::AddSteps(const TweenSequence& steps) {
  auto reset = [this] {
    for (size_t i = 0; i < animators.size(); ++i) {
      // The two lists run in parallel: animatorNames needs an entry for each animator, or at()
      // throws.
      animators[i]->Play(animatorNames.at(i));
      animators[i]->Evaluate(0);
      animators[i]->SetOn(false);
    }
  };
  steps.Append({*this, reset});
}

void AnimatorPlayEffectV2::AddSteps(const TweenSequence& steps) {
  constexpr double untilItIsCompleted = 9999;  // seconds
  steps.Append({*this, [this] { _animator->Play(stateName); }});
  // The long wait keeps the sequence from completing by itself, which would otherwise happen right
  // after Play.
  if (Loop) steps.Wait(untilItIsCompleted);
}

void AnimatorPlayEffectV2::RenderRestore() {
  if (_animator) _animator->Play("idle");
}

void AnimationPlayEffect::Created() {
  stateName = "render";
  Loop = AutoStop = true;
}

void JellyEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { Jelly->SetOn(true); }});
}

void ShinyReflectEffec::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { Effect->SetOn(true); }});
}

void BeginEndEffect::AddSteps(const TweenSequence& steps) {
  auto begin = [this] {
    FireAudioEventSafely(effectAudioName);
    OnBegin.Raise();
  };
  steps.Append({*this, begin}).Wait(_duration).OnComplete({*this, [this] { OnEnd.Raise(); }});
}

void PlayAnimationEffect::Created() {
  animatorGO->SetActive(false);
  // A duration under 0.01 s counts as not set: 0 with a clip of 1.5 s becomes 1.5.
  if (std::abs(_duration) < 0.01f && _animationClip) _duration = _animationClip->length;
  // The swap hangs on the effect's own events, so the steps of BeginEndEffect drive it without an
  // AddSteps here.
  OnBegin.Subscribe([this] { Show(true); }).EndWith(*this);
  OnEnd.Subscribe([this] { Show(false); }).EndWith(*this);
}

void PlayAnimationEffect::Show(bool isPlaying) {
  SetActive(hideGO, !isPlaying);
  animatorGO->SetActive(isPlaying);
}

void PlaySoundsEffect::AddSteps(const TweenSequence& steps) {
  auto play = [this] {
    if (!_sounds.empty()) core::Utils::AudioManager().PlaySound(_sounds);
    FireAudioEventSafely(_events);
  };
  steps.Append({*this, play});
}

void PlaySoundsEffect::RenderRestore() { StopAudioEventSafely(_sounds); }

}  // namespace tidewheel::legacy
