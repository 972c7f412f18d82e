/*
 * Builds the tween steps for fading, tinting and relighting images. Steps are timed by Part(), and
 * Loop adds the way back to the fades. RenderRestore returns to a fixed look, such as white or no
 * special material, not to whatever the image had before.
 */
#include "slots/legacy/effects/colour_effects.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {
namespace {

constexpr Color white;

TweenSequence FadeAll(const std::vector<Ref<Image>>& images, float alpha, double seconds) {
  TweenSequence all = MakeSequence();
  // All fades start at 0 and run side by side, so the whole takes as long as one.
  for (const Ref<Image>& each : images) all.Insert(0, TweenAlpha(each, alpha, seconds));
  return all;
}

}  // namespace

void FadeEffect::AddSteps(const TweenSequence& steps) {
  // Each fade is followed by a hold of equal length, so a looping round lasts four times
  // Part(0.5), a single one twice.
  steps.Append(TweenAlpha(symbolImage, 1, Part(0.5))).Wait(Part(0.5));
  if (Loop) steps.Append(TweenAlpha(symbolImage, 0, Part(0.5))).Wait(Part(0.5));
}

// This starts a tween, so the image is still visible when the call returns.
void FadeEffect::RenderRestore() { TweenAlpha(symbolImage, 0, Part(0.5)); }

void FadeEffectGroup::AddSteps(const TweenSequence& steps) {
  steps.Append(FadeAll(symbolImages, FadeColor, Part(0.5)));
  if (Loop) steps.Append(FadeAll(symbolImages, 1, Part(0.5)));
}

void FadeEffectGroup::RenderRestore() {
  for (const Ref<Image>& each : symbolImages) each->SetColor(white);
}

void ShowImages::AddSteps(const TweenSequence& steps) { steps.Append(FadeAll(symbolImages, 1, Part(1))); }

void HideImages::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] {
                  for (const Ref<Graphic>& each : symbolImages) each->SetColor(white.WithAlpha(0));
                }});
}

void ColorBlinkingEffect::AddSteps(const TweenSequence& steps) {
  // BlinkRed alone, with the other values at their defaults, gives {0, 1, 1, 1}: red fades out and
  // the rest stays.
  Color tint{BlinkRed ? 0 : red, BlinkGreen ? 0 : green, BlinkBlue ? 0 : blue, BlinkAlpha ? 0 : alpha};
  steps.Append(TweenColor(symbolImage, tint, Part(0.5))).Append(TweenColor(symbolImage, white, Part(0.5)));
}

void ColorBlinkingEffect::RenderRestore() { symbolImage->SetColor(white); }

void SetMaterialEffect::SetEffectActive(bool active) {
  symbolImage->SetMaterial(active ? LightMaterial : nullptr);
}

void SetMaterialEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { SetEffectActive(true); }});
}

void LightEffect::AddSteps(const TweenSequence& steps) {
  // The material goes on first, so the pulse to half grey and back is seen in it.
  SetMaterialEffect::AddSteps(steps);
  steps.Append(TweenColor(symbolImage, Color{0.5f, 0.5f, 0.5f}, Part(0.5)))
      .Append(TweenColor(symbolImage, white, Part(0.5)));
}

}  // namespace tidewheel::legacy
