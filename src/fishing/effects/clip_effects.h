#pragma once

#include "engine/animate/sprite_animator.h"

namespace tidewheel::fishing {

// The frame events of the animator beside it set the alpha of its sprite.
class Ef_DengAnimationFlash : public Component {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(Ef_DengAnimationFlash, (Component), (), (), ())
};

// Plays a special clip once after each interval of the default one.
class SpecialClipPlayer : public Component {
 protected:
  // None: it does nothing.
  virtual SpriteAnimator* FindAnimator() = 0;

 private:
  void Enabled() override { _playing = PlayAsync(); }
  void Disabled() override;
  Task<> PlayAsync();

  float Interval = 15;
  std::string AniName;
  Ref<SpriteAnimator> _animator;
  Task<> _playing;

  BOOST_DESCRIBE_CLASS(SpecialClipPlayer, (Component), (), (), (Interval, AniName))
};

// For the animator beside it.
class Ef_SprAniSpecPlayInterval : public SpecialClipPlayer {
 private:
  SpriteAnimator* FindAnimator() override { return GetObject().Get<SpriteAnimator>(); }

  BOOST_DESCRIBE_CLASS(Ef_SprAniSpecPlayInterval, (SpecialClipPlayer), (), (), ())
};

// Beside a fish, for its look.
class Ef_FishPlaySpecAniInterval : public SpecialClipPlayer {
 private:
  SpriteAnimator* FindAnimator() override;

  BOOST_DESCRIBE_CLASS(Ef_FishPlaySpecAniInterval, (SpecialClipPlayer), (), (), ())
};

}  // namespace tidewheel::fishing
