#include "slots/legacy/adapt_legacy_slot_game.h"

#include "engine/base/log.h"

namespace tidewheel::legacy {

void AdaptLegacySlotGame::SetFastMode(slots::FastMode mode) {
  _machine->SkipIdleSpinning = mode > 0;
  _machine->AutoSnap = mode > 1;
}

void AdaptLegacySlotGame::Initialize(const slots::SpinResult& lastRunSpinResult) {
  Layout layout = lastRunSpinResult.SlotsLayoutList();
  if (layout.empty()) LogError("AdaptLegacySlotGame", "no initial_layout or spinEvent.result");
  _machine->RenderInitial(layout);
}

Task<> AdaptLegacySlotGame::StartSpinAsync() {
  if (!_machine) throw Cancelled();  // the scene is ending
  _machine->lastRounds = _game.SpinResult().ReSpinLastRounds();
  _machine->StartSpin();
  co_return;
}

}  // namespace tidewheel::legacy
