/*
 * Adds the steps by which prairie symbols fade, come back or whirl. The wild starts from the tiny
 * scale that RenderRestore sets, grows to full size, and then turns and blinks side by side.
 */
#include "slots/titles/common/cells/prairie_effects.h"

#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {

void PrairieCollectEffect::AddSteps(const TweenSequence& steps) {
  steps.Append(TweenAlpha(symbolImage, 0.f, Part(1)).SetEase(Ease::InCubic));
}

void ResetPrairieCollectEffect::AddSteps(const TweenSequence&) {
  // The fade has to end first: still running, it would write its alpha over the colour set next.
  Tweens::KillTarget(symbolImage);
  symbolImage->SetColor({});
}

void PrairieWildEffect::AddSteps(const TweenSequence& steps) {
  auto background = [this](bool isOn) {
    return Handler<void()>(*this, [this, isOn] { backgroundImage->SetOn(isOn); });
  };
  // The flags count as 0 or 1: with only Z set this turns by (0, 0, 720).
  Tween twoTurns = TweenAngles(symbolImage, By{Vector3(X, Y, Z) * 720}, Part(1));
  steps.Append(TweenScale(symbolImage, Vector3(1, 1, 1), 0.5).SetEase(Ease::InCubic))
      .Append(MakeSequence().Append(twoTurns).Wait(Part(1)).SetLoops(untilCompleted))
      .Join(MakeSequence()
                .Append(background(true))
                .Wait(Part(0.5))
                .Append(background(false))
                .Wait(Part(0.5))
                .SetLoops(untilCompleted));
}

void PrairieWildEffect::RenderRestore() {
  symbolImage->SetLocalRotation({});
  symbolImage->SetLocalScale({0.01f, 0.01f, 0.01f});
  backgroundImage->SetOn(true);
}

}  // namespace tidewheel::legacy
