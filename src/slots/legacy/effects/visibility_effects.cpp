/*
 * Shows and hides objects in timed steps, for looks that blink or swap parts.
 */
#include "slots/legacy/effects/visibility_effects.h"

namespace tidewheel::legacy {
namespace {

constexpr double moment = 0.1;  // seconds

}  // namespace

void BlinkingEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { GetObject().SetActive(false); }})
      .Wait(Part(0.5))
      .Append({*this, [this] { GetObject().SetActive(true); }})
      .Wait(Part(0.5));
}

void ObjectsBlinkingEffect::AddSteps(const TweenSequence& steps) {
  steps.Wait(moment)
      .Append({*this, Hiding(BlinkingGroups)})
      .Wait(Part(0.5))
      .Append({*this, Showing(BlinkingGroups)})
      .Wait(Part(0.5) - moment);
}

void ShowHideObject::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, Hiding(HideSymbols)}).Append({*this, Showing(ShowSymbols)});
  // Without Loop the sequence ends by itself, and this wait keeps the swap in view before
  // RenderRestore.
  if (!Loop) steps.Wait(moment);
}

void ShowHideObject::RenderRestore() {
  if (!ifResetoreStatus) return;
  SetActive(HideSymbols, true);
  SetActive(ShowSymbols, false);
}

}  // namespace tidewheel::legacy
