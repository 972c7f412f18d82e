/*
 * Builds the steps of looks that scale or turn a part of a symbol. StepEffect's Render calls
 * AddSteps and then decides how the sequence ends; RenderRestore sets the scale or the angles
 * outright, whatever point the tweens have reached. Times come from Part, as shares of one loop,
 * and the looks derived from RotateEffect all build on Turn.
 */
#include "slots/legacy/effects/motion_effects.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {
namespace {

constexpr Vector3 whole(1, 1, 1);

}  // namespace

void ZoomEffect::AddSteps(const TweenSequence& steps) {
  steps.Append(TweenScale(symbolImage, whole * changeScale, Part(0.5)))
      .Append(TweenScale(symbolImage, whole, Part(0.5)));
}

void ZoomEffect::RenderRestore() { symbolImage->SetLocalScale(whole); }

void ZoomTimesEffect::Created() { _originScale = symbolImage->LocalScale(); }

void ZoomTimesEffect::AddSteps(const TweenSequence& steps) {
  steps.Append(TweenScale(symbolImage, _originScale * minScaleFactor, Part(zoomUpTimeRatio)))
      .Append(TweenScale(symbolImage, _originScale * maxScaleFactor, Part(1 - zoomUpTimeRatio)));
  if (Loop) steps.SetLoops(loopTimes);
}

void ZoomTimesEffect::RenderRestore() { symbolImage->SetLocalScale(_originScale); }

// The turn is relative. With Loop its speed is even, so that one turn runs into the next without
// slowing down.
Tween RotateEffect::Turn(const Ref<Object>& object, float times) const {
  Vector3 way = Vector3(X ? 360 : 0, Y ? 360 : 0, Z ? 360 : 0) * times;
  return TweenAngles(object, By{way}, Part(1)).SetEase(Loop ? Ease::Linear : defaultEase);
}

void RotateEffect::AddSteps(const TweenSequence& steps) { steps.Append(Turn(symbolImage, 1)); }

void RotateEffect::RenderRestore() { symbolImage->SetLocalAngles({}); }

// With Loop, 1080 degrees in one loop and a rest as long, so a round takes twice
// SecondsForOneLoop.
void AdvRotateEffect::AddSteps(const TweenSequence& steps) {
  steps.Append(Turn(symbolImage, Loop ? 3 : 1).SetEase(defaultEase));
  if (Loop) steps.Wait(Part(1));
}

void RedEnvelopEffect::AddSteps(const TweenSequence& steps) {
  for (int turn = 0; turn < (Loop ? 5 : 1); ++turn) steps.Append(Turn(symbolImage, 1));
}

void CoinRotateEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { Show(true); }}).Append(Turn(RotateObj, 1));
}

void CoinRotateEffect::Show(bool isTurning) {
  RotateObj->SetActive(isTurning);
  effect->SetActive(isTurning);
  symbolImage->SetActive(!isTurning);
}

void CoinRotateEffect::RenderRestore() {
  Show(false);
  RotateEffect::RenderRestore();
}

void ShakeRotateEffect::AddSteps(const TweenSequence& steps) {
  if (!Loop) RenderRestore();
  Vector3 most(XStrength, YStrength, ZStrength);
  // On each side, a quarter of the loop to swing and a quarter to stay.
  for (Vector3 angles : {most, most * -1}) {
    steps.Append(TweenAngles(symbolImage, angles, Part(0.25))).Wait(Part(0.25));
  }
}

void ShakeRotateEffect::RenderRestore() { symbolImage->SetLocalAngles({}); }

}  // namespace tidewheel::legacy
