#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/effects/step_effect.h"

// Looks that fade, tint and light up pictures of a symbol.
namespace tidewheel::legacy {

// Fades in, and out again where it repeats.
class FadeEffect : public StepEffect {
 public:
  void RenderRestore() override;  // fades out

 private:
  void AddSteps(const TweenSequence& steps) override;

  Ref<Image> symbolImage;

  BOOST_DESCRIBE_CLASS(FadeEffect, (StepEffect), (), (), (symbolImage))
};

// Fades all of them to an alpha, and back where it repeats.
class FadeEffectGroup : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;

  std::vector<Ref<Image>> symbolImages;
  float FadeColor = 0;

  BOOST_DESCRIBE_CLASS(FadeEffectGroup, (StepEffect), (), (symbolImages, FadeColor), ())
};

// The same of one.
class FadeEffect2 : public FadeEffectGroup {
  void Created() override { symbolImages.push_back(symbolImage); }

  Ref<Image> symbolImage;

  BOOST_DESCRIBE_CLASS(FadeEffect2, (FadeEffectGroup), (), (), (symbolImage))
};
class ChangeSortingLayerEffect : public FadeEffect2 {
  BOOST_DESCRIBE_CLASS(ChangeSortingLayerEffect, (FadeEffect2), (), (), ())
};

// Fades them in, for good.
class ShowImages : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  std::vector<Ref<Image>> symbolImages;

  BOOST_DESCRIBE_CLASS(ShowImages, (StepEffect), (), (), (symbolImages))
};

// Makes them invisible, for good.
class HideImages : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  std::vector<Ref<Graphic>> symbolImages;

  BOOST_DESCRIBE_CLASS(HideImages, (StepEffect), (), (), (symbolImages))
};

// Tints it, and takes that back.
class ColorBlinkingEffect : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;

  Ref<Image> symbolImage;
  bool BlinkRed = false, BlinkGreen = false, BlinkBlue = false, BlinkAlpha = false;  // these go to 0,
  float red = 1, green = 1, blue = 1, alpha = 1;                                     // the others to this

  BOOST_DESCRIBE_CLASS(ColorBlinkingEffect, (StepEffect), (), (),
                       (symbolImage, BlinkRed, BlinkGreen, BlinkBlue, BlinkAlpha, red, green, blue, alpha))
};

// Gives it another material for a while.
class SetMaterialEffect : public StepEffect {
 public:
  void SetEffectActive(bool active);
  void RenderRestore() override { SetEffectActive(false); }

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Ref<Image> symbolImage;
  std::shared_ptr<const Material> LightMaterial;

  BOOST_DESCRIBE_CLASS(SetMaterialEffect, (StepEffect), (SetEffectActive), (symbolImage, LightMaterial), ())
};

// And lets it pulse in that.
class LightEffect : public SetMaterialEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return StepEffect::AfterSteps(); }

  BOOST_DESCRIBE_CLASS(LightEffect, (SetMaterialEffect), (), (), ())
};

// Gives it back the usual one.
class ReSetMaterialEffect : public SetMaterialEffect {
  void AddSteps(const TweenSequence&) override {}
  Then AfterSteps() const override { return Then::PutBack; }

  BOOST_DESCRIBE_CLASS(ReSetMaterialEffect, (SetMaterialEffect), (), (), ())
};

}  // namespace tidewheel::legacy
