#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/effects/swap_effects.h"

// Looks of the symbols of the prairie's titles.
namespace tidewheel::legacy {

// Fades away, for good.
class PrairieCollectEffect : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Ref<Image> symbolImage;

  BOOST_DESCRIBE_CLASS(PrairieCollectEffect, (StepEffect), (), (), (symbolImage))
};

// Takes that back, also while it fades.
class ResetPrairieCollectEffect : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Ref<Image> symbolImage;

  BOOST_DESCRIBE_CLASS(ResetPrairieCollectEffect, (StepEffect), (), (), (symbolImage))
};

// Whirls for a second only, and what it has faded over to stays.
class PrairieReplaceEffect : public ReplaceEffect {
 public:
  PrairieReplaceEffect() { _rotateTime = 1; }

 private:
  Then AfterSteps() const override { return Then::Leave; }

  BOOST_DESCRIBE_CLASS(PrairieReplaceEffect, (ReplaceEffect), (), (), ())
};

// Grows out of nearly nothing; then it turns twice and rests, again and again, while its background blinks.
class PrairieWildEffect : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::PutBack; }

  Ref<Object> symbolImage;
  Ref<Image> backgroundImage;
  bool X = false, Y = false, Z = false;

  BOOST_DESCRIBE_CLASS(PrairieWildEffect, (StepEffect), (), (), (symbolImage, backgroundImage, X, Y, Z))
};

}  // namespace tidewheel::legacy
