#pragma once

#include "slots/legacy/effects/step_effect.h"

// Looks that scale and turn a part of a symbol.
namespace tidewheel::legacy {

// Pulses: to a scale, and back.
class ZoomEffect : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;

  Ref<Object> symbolImage;
  float changeScale = 0.5f;

  BOOST_DESCRIBE_CLASS(ZoomEffect, (StepEffect), (), (symbolImage, changeScale), ())
};

class DestroyEffect : public ZoomEffect {
  BOOST_DESCRIBE_CLASS(DestroyEffect, (ZoomEffect), (), (), ())
};

// Without Loop, once only.
class FlashEffect : public ZoomEffect {
  Then AfterSteps() const override { return Loop ? Then::Repeat : Then::PutBack; }

  BOOST_DESCRIBE_CLASS(FlashEffect, (ZoomEffect), (), (), ())
};

// Pulses so many times, from and to the size that it was made in.
class ZoomTimesEffect : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void Created() override;
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::PutBack; }

  Ref<Object> symbolImage;
  int loopTimes = 1;
  float minScaleFactor = 0.7f, maxScaleFactor = 1;
  float zoomUpTimeRatio = 0.33f;  // the first part of a loop, on the way to the smaller size
  Vector3 _originScale;

  BOOST_DESCRIBE_CLASS(ZoomTimesEffect, (StepEffect), (), (),
                       (symbolImage, loopTimes, minScaleFactor, maxScaleFactor, zoomUpTimeRatio))
};

// Turns about the axes that are chosen, once in a loop.
class RotateEffect : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Tween Turn(const Ref<Object>& object, float times) const;

  Ref<Object> symbolImage;
  bool X = false, Y = false, Z = false;

  BOOST_DESCRIBE_CLASS(RotateEffect, (StepEffect), (), (symbolImage, X, Y, Z), ())
};

// Three quick turns, and a rest.
class AdvRotateEffect : public RotateEffect {
  void AddSteps(const TweenSequence& steps) override;

  BOOST_DESCRIBE_CLASS(AdvRotateEffect, (RotateEffect), (), (), ())
};

// Five turns without a pause, and then it ends by itself.
class RedEnvelopEffect : public RotateEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Loop ? Then::PutBack : Then::Hold; }

  BOOST_DESCRIBE_CLASS(RedEnvelopEffect, (RotateEffect), (), (), ())
};

// Another object turns in the picture's place.
class CoinRotateEffect : public RotateEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  void Show(bool isTurning);

  Ref<Object> RotateObj, effect;

  BOOST_DESCRIBE_CLASS(CoinRotateEffect, (RotateEffect), (), (), (RotateObj, effect))
};

// Swings to both sides, so many degrees about each axis.
class ShakeRotateEffect : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;

  Ref<Object> symbolImage;
  float XStrength = 0, YStrength = 0, ZStrength = 0;

  BOOST_DESCRIBE_CLASS(ShakeRotateEffect, (StepEffect), (), (),
                       (symbolImage, XStrength, YStrength, ZStrength))
};

}  // namespace tidewheel::legacy
