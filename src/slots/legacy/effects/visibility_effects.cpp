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
      .Append({*this, [this] { Hide(); }})
      .Wait(Part(0.5))
      .Append({*this, [this] { Show(); }})
      .Wait(Part(0.5) - moment);
}

void ObjectsBlinkingEffect::Hide() {
  for (const Ref<Object>& each : BlinkingGroups) each->SetActive(false);
}

void ObjectsBlinkingEffect::Show() {
  for (const Ref<Object>& each : BlinkingGroups) each->SetActive(true);
}

void SwitchEffect::SetActive(const Objects& objects, bool active) {
  for (const Ref<Object>& each : objects) each->SetActive(active);
}

void ShowObject::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { SetActive(symbols, true); }});
}

void ObjectsActiveEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { SetActive(sceneObjects, true); }});
}

void HideObject::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { SetActive(symbols, false); }});
}

void ShowHideObject::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] {
                  SetActive(HideSymbols, false);
                  SetActive(ShowSymbols, true);
                }});
  if (!Loop) steps.Wait(moment);
}

void ShowHideObject::RenderRestore() {
  if (!ifResetoreStatus) return;
  SetActive(HideSymbols, true);
  SetActive(ShowSymbols, false);
}

}  // namespace tidewheel::legacy
