#pragma once

#include "engine/ui/graphics/graphic.h"

namespace tidewheel::fishing {

// Plays once on the graphic beside it, and leaves it faded.
class Light : public Component {
 protected:
  virtual Task<> ShineAsync() = 0;
  // From the one to the other.
  Task<> FadeAsync(float seconds, float from, float to);
  // From how it stands.
  Task<> TurnAsync(float seconds, float angle);

  float RotationZ = 0;  // to begin with

 private:
  void Started() override { ShineAsync().Forget(); }

  BOOST_DESCRIBE_CLASS(Light, (Component), (), (RotationZ), ())
};

// A burst: it grows, turns a little, and fades.
class Moudle_light : public Light {
 private:
  Task<> ShineAsync() override;

  BOOST_DESCRIBE_CLASS(Moudle_light, (Light), (), (), ())
};

// A sparkle: it fades in, turns a little, and fades out.
class little_light1 : public Light {
 private:
  Task<> ShineAsync() override;

  float delayTime = 0.6f;
  float Alpha = 0;  // to begin with

  BOOST_DESCRIBE_CLASS(little_light1, (Light), (), (), (delayTime, Alpha))
};

// A glow that turns all the while: it grows, stays, and fades.
class back_light : public Light {
 private:
  Task<> ShineAsync() override;

  float delayTime = 0.5f;
  float ScaleX = 0, ScaleY = 0;              // to begin with
  float big = 0.5f, rot = 0.5f, dis = 0.5f;  // the seconds of the three

  BOOST_DESCRIBE_CLASS(back_light, (Light), (), (), (delayTime, ScaleX, ScaleY, big, rot, dis))
};

}  // namespace tidewheel::fishing
