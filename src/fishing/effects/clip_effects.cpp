/*
 * Ties effects to sprite clips: one takes alphas from frame events, the other alternates between
 * the default clip and a special one for as long as it is enabled.
 */
#include "fishing/effects/clip_effects.h"

#include "engine/task/waits.h"
#include "fishing/game/fish.h"

namespace tidewheel::fishing {

void Ef_DengAnimationFlash::Created() {
  SpriteAnimator& animator = GetObject().GetNeeded<SpriteAnimator>();
  auto flash = [&animator](const SpriteClip::FrameEvent& event) {
    animator.GetRenderer().SetAlpha(event.value);
  };
  // The handler holds a reference to the animator, so the subscription is bound to the life of
  // this component.
  animator.FrameReached.Subscribe(flash).EndWith(*this);
}

Task<> SpecialClipPlayer::PlayAsync() {
  _animator = FindAnimator();
  while (_animator) {
    co_await Seconds(Interval);
    _animator->Play(AniName);
    co_await Seconds(_animator->GetClip(AniName).Length());
    _animator->PlayDefault();
  }
}

void SpecialClipPlayer::Disabled() {
  _playing.Cancel();
  // The cancel may come in the middle of the special clip, which would otherwise stay on.
  if (_animator) _animator->PlayDefault();
}

SpriteAnimator* Ef_FishPlaySpecAniInterval::FindAnimator() {
  return &GetObject().GetNeeded<Fish>().AniSprite();
}

}  // namespace tidewheel::fishing
