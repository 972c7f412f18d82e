/*
 * Swaps a symbol's pictures and parts, at once or by fading, and swaps them back. AddSteps
 * describes the change, and RenderRestore sets a fixed state that doesn't depend on how far the
 * steps came. The resetting looks reuse this: ResetReplaceEffect3 adds no steps and leaves all the
 * work to ReplaceEffect2's RenderRestore.
 */
#include "slots/legacy/effects/swap_effects.h"

#include <algorithm>

#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

// Change is virtual, so ChangeRotateImageEffect sets the size along with the sprite. False picks
// sprite 0 and true sprite 1; at() throws if the list is shorter.
void ChangeImageEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { Change(true); }});
}

void ChangeRotateImageEffect::Change(bool isChanged) {
  imgage->GetObject().SetSize(isChanged ? wildSize : defaultSize);
  ChangeImageEffect::Change(isChanged);
}

// The picture is chosen before StepEffect::Render, since AddSteps builds its fade on
// transformImage. A name that isn't in the table plays with the transformImage already set, if
// there is one.
TweenSequence TransformEffect::Render(const Json& data) {
  if (data["name"].IsNone()) return {};
  auto found = std::ranges::find(transformTable, data["name"].Text(), &TransformTable::Name);
  if (found != transformTable.end()) {
    transformImage = found->SymbolImage;
    // Transparent before it is switched on, so that it doesn't show ahead of its fade.
    transformImage->SetColor(Color().WithAlpha(0));
    transformImage->SetOn(true);
  }
  return transformImage ? StepEffect::Render() : TweenSequence();
}

void TransformEffect::AddSteps(const TweenSequence& steps) {
  steps.Append(TweenAlpha(symbolImage, 0, Part(0.5)))
      .Append(TweenAlpha(transformImage, 1, Part(0.5)))
      .Wait(Part(0.5))
      .Append(Showing(Ref<Object>(GetObject())))
      .Wait(Part(0.5));
}

// Sets the changed state, not the first one: completed early, the look still ends on the new
// picture.
void TransformEffect::RenderRestore() {
  symbolImage->SetColor(Color().WithAlpha(0));
  transformImage->SetColor({});
}

void AddFreeGameEffect::AddSteps(const TweenSequence& steps) {
  auto show = [this] {
    // The last play's fade left it transparent.
    AddImage->SetColor({});
    AddImage->GetObject().SetActive(true);
    core::Utils::AudioManager().PlaySound("qiaoluo");
  };
  steps.Append({*this, show})
      .Wait(Part(2.0 / 3))
      .Append(TweenAlpha(AddImage, 0, Part(1.0 / 3)))
      .Wait(Part(1.0 / 3));
}

// The turn and both fades start together, but the turn has its own time: by default 5 rounds, 1800
// degrees, in 2 seconds.
void ReplaceEffect::AddSteps(const TweenSequence& steps) {
  Vector3 turns(0, 360 * static_cast<float>(_rotateRound), 0);
  steps.Append(TweenAngles(&GetObject(), By{turns}, _rotateTime))
      .Join(TweenAlpha(imgOrigin, 0, Part(1)))
      .Join(TweenAlpha(imgReplace, 1, Part(1)));
}

void ReplaceEffect::RenderRestore() {
  GetObject().SetLocalRotation({});
  imgOrigin->SetColor({});
  imgReplace->SetColor(Color().WithAlpha(0));
}

void ReplaceEffect2::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, Hiding(originObjects)}).Append({*this, Showing(newObjects)});
}

void ReplaceEffect2::RenderRestore() {
  SetActive(originObjects, true);
  SetActive(newObjects, false);
}

void ResetShowHideObject::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, Hiding(HideSymbols)}).Append({*this, Showing(ShowSymbols)});
}

void ResetFreeModeEffect::AddSteps(const TweenSequence& steps) {
  // The mode is read when the step runs, not when it is built. It must be an index into
  // wildSymbols, or at() throws.
  steps.Append(
      {*this, [this] { symbolImage->SetSprite(wildSymbols.at(_session->GetInteger("free_mode"))); }});
}

}  // namespace tidewheel::legacy
