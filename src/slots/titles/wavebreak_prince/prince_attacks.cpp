/*
 * Builds the two strikes of a prince from one shared pulse; the one on the reels adds effect,
 * title and sound, and its restore extends that of the base.
 */
#include "slots/titles/wavebreak_prince/prince_attacks.h"

#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::wavebreak_prince {

namespace {

TweenSequence GrowAndShrink(const Ref<Object>& object, float scale) {
  return MakeSequence()
      .Append(TweenScale(object, Vector3(scale, scale, 1), 0.6))
      .Append(TweenScale(object, Vector3(1, 1, 1), 0.6));
}

}  // namespace

// Created calls this virtually, so a NazhaAttack also starts with its effect and title hidden.
void NazhaAttack2::RenderRestore() {
  animator->PutBack();
  animator->SetOn(false);
}

void NazhaAttack2::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] { animator->SetOn(true); }}).Append(GrowAndShrink(nazha, 1.5f));
}

void NazhaAttack::AddSteps(const TweenSequence& steps) {
  auto begin = [this] {
    animator->SetOn(true);
    legacy::SetActive({effect, battle_title}, true);
    core::Utils::AudioManager().PlaySound("dingdang");
  };
  // Prince and title pulse together, from 0.1 s to 1.3 s after the start.
  steps.Append({*this, begin})
      .Wait(0.1)
      .Append(GrowAndShrink(nazha, 1.5f))
      .Join(GrowAndShrink(battle_title, 2.5f));
}

void NazhaAttack::RenderRestore() {
  NazhaAttack2::RenderRestore();
  legacy::SetActive({effect, battle_title}, false);
}

}  // namespace tidewheel::wavebreak_prince
