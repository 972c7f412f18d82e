#pragma once

#include "slots/framework/spin_flow.h"
#include "slots/legacy/slots.h"

namespace tidewheel::legacy {

// Lets a bet be played on a machine. Titles with more to them derive from it, and bind theirs before
// AdaptLegacyGameInstaller does.
class AdaptLegacySlotGame : public slots::ISlotsGame, public Scoped {
 public:
  AdaptLegacySlotGame(Slots& machine, slots::GameDataSource& game) : _machine(machine), _game(game) {}

  void SetFastMode(slots::FastMode mode) override;
  Stream<bool> CanSpinObservable() const override { return Single(true); }
  void Initialize(const slots::SpinResult& lastRunSpinResult) override;
  Task<> StartSpinAsync() override;
  RenderTaskRef RenderSpinAsync(const Json& spinEvent) override {
    return _machine->RenderSpinAsync(spinEvent);
  }

 private:
  Ref<Slots> _machine;
  slots::GameDataSource& _game;
};

}  // namespace tidewheel::legacy
