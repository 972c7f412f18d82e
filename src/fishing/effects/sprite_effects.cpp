/*
 * Animates the look of sprites and texts. AlphaByClock turns the game's clock into a phase and
 * leaves the shape of the fade to its subclasses, so graphics with the same loop time keep in
 * step; Ef_TransformScaler counts its own age instead.
 */
#include "fishing/effects/sprite_effects.h"

#include <numbers>

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"

namespace tidewheel::fishing {

void AlphaByClock::Created() {
  _graphic = GetObject().Get<Graphic>();
  if (!_graphic) GetObject().Remove(*this);
}

void AlphaByClock::Update() {
  if (_graphic) _graphic->SetAlpha(AlphaAt(static_cast<float>(std::fmod(Time::Now() / TimeOneLoop, 2))));
}

// Phase 0 gives 1, phase 1 gives 0 and phase 2 gives 1 again, so nothing jumps when the phase
// wraps.
float Ef_SprAlphaSin::AlphaAt(float phase) const {
  return (1 + std::cos(std::numbers::pi_v<float> * phase)) / 2;
}

void Ef_TransformScaler::Update() {
  // Part climbs from 0 to 1 and back over two TimeElapse. With the defaults, age 0.25 gives part
  // 0.25, eased 0.125 and scale 0.9625.
  const float part = 1 - std::abs(_age / TimeElapse - 1);
  const float eased = part < 0.5f ? 2 * part * part : 1 - 2 * (1 - part) * (1 - part);
  GetObject().SetLocalScale(Evenly(Lerp(ScaleStart, ScaleTarget, eased)));
  _age = std::fmod(_age + FrameTime(), 2 * TimeElapse);
}

void Ef_SprAniFramePos::Created() {
  auto move = [this](const SpriteClip::FrameEvent& event) {
    if (!FramePositions.empty())
      goToChangePos->SetLocalPosition(FramePositions[event.frame % FramePositions.size()]);
  };
  GetObject().GetNeeded<SpriteAnimator>().FrameReached.Subscribe(move).EndWith(*this);
}

void Ef_SetupWhenGenerate::Msg_FishGenerateWhenEnterWorld_Generated(Ref<Fish> fish) {
  Object& effect = World::Get().Copy(*Prefab_TsEffect, &fish->GetObject());
  effect.SetLocalPosition({});
  effect.SetLocalRotation({});
}

void Ef_TextWithShadow::SetText(const std::string& text) {
  for (const Ref<Text>& each : {TextOri, TextShadow}) each->SetText(text);
}

void Ef_TextWithShadow::SetAlpha(float alpha) {
  for (const Ref<Text>& each : {TextOri, TextShadow}) each->SetAlpha(alpha);
}

}  // namespace tidewheel::fishing
