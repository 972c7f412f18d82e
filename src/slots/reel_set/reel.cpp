/*
 * Feeds a reel with columns of JSON, keeps a copy of the pool's cell effect for each cell, and
 * ends the roll of a rolling reel with its sound and bounce. The cell effects are reached by row
 * through CellEffectAt, which gives null outside the list, so that callers may pass any row.
 */
#include "slots/reel_set/reel.h"

#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::slots {

void Reel::Initialize() {
  ReelCore::Initialize();
  // Copies of an earlier call go first, or they would pile up. Without a template the list stays
  // empty, and effects on any row do nothing.
  for (const Ref<Object>& each : std::exchange(_cellEffects, {})) each->Destroy();
  if (const CellEffect* original = Pool().CellEffectTemplate()) {
    _cellEffects = CopyToCells(original->GetObject(), 0);
  }
}

void Reel::RenderInitial(const Json& column) { RenderInitial(core::ToStringList(column)); }

void Reel::SetResult(const Json& column) {
  SetResult(column.IsNone() ? std::vector<std::string>() : core::ToStringList(column));
}

CellEffect* Reel::CellEffectAt(int row) const {
  return row >= 0 && row < std::ssize(_cellEffects) ? _cellEffects[row]->Get<CellEffect>() : nullptr;
}

void Reel::RenderCellEffect(int row, std::string_view name) {
  if (CellEffect* effect = CellEffectAt(row)) effect->Render(name);
}

void Reel::StopCellEffect(int row, std::string_view name) {
  if (CellEffect* effect = CellEffectAt(row)) effect->Stop(name);
}

void Reel::StopAllCellEffect() {
  for (const Ref<Object>& each : _cellEffects) each->Get<CellEffect>()->StopAll();
}

void RollingReel::RenderFinalMove() {
  core::Utils::AudioManager().FireCustomEvent(stopSound);
  // The spin is finished only after the swing back, while the sound comes as the overshoot begins.
  MakeSequence().Append(Overshoot()).Append(SwingBack()).OnComplete({*this, [this] { FinishSpin(); }});
}

}  // namespace tidewheel::slots
