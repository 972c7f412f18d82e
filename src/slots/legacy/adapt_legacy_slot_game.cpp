/*
 * Passes the game's calls for a bet on to the scene's Slots machine. Install binds the component
 * under the contracts that it implements, then lets the title add its own bindings. The methods
 * here reach the machine through Machine(), which looks it up on first use and keeps it.
 */
#include "slots/legacy/adapt_legacy_slot_game.h"

#include "engine/base/log.h"
#include "slots/framework/wins/win_shows.h"

namespace tidewheel::legacy {
namespace {

template <class... Contracts>
void BindAsWhatItIs(Container& scene, Component& component) {
  auto bind = [&](auto* contract) {
    // The cast gives null for a contract that the component doesn't implement, and that one stays
    // unbound.
    if (contract) scene.BindInstance(*contract);
  };
  (bind(dynamic_cast<Contracts*>(&component)), ...);
}

}  // namespace

void AdaptLegacySlotGame::Install(Container& scene) {
  using namespace slots;
  BindAsWhatItIs<ISlotsGame, ISuperWinRenderer, IWinBoostRenderer, ICommonView, ICacheModeManager,
                 IConfirmInfoSetter>(scene, *this);
  InstallBindings(scene);
}

Slots& AdaptLegacySlotGame::Machine() {
  if (!_legacySlots) _legacySlots = GetObject().GetScene()->FindFirst<Slots>();
  return *_legacySlots;
}

void AdaptLegacySlotGame::SetFastMode(slots::FastMode mode) {
  // Mode 1 only skips the idle spinning; from mode 2 on the reels snap as well.
  SetSkipIdleSpinning(mode > 0);
  SetAutoSnap(mode > 1);
}

void AdaptLegacySlotGame::Initialize(const slots::SpinResult& lastRunSpinResult) {
  Layout layout = lastRunSpinResult.SlotsLayoutList();
  if (layout.empty()) return LogError("AdaptLegacySlotGame", "no initial_layout or spinEvent.result");
  Machine().RenderInitial(layout);
}

Task<> AdaptLegacySlotGame::StartSpinAsync() {
  Machine().lastRounds = DataSource->SpinResult().ReSpinLastRounds();
  Machine().StartSpin();
  co_return;
}

}  // namespace tidewheel::legacy
