#pragma once

#include "engine/object/world.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// Lets a bet be played on a machine. A title with more to it derives from this, and stands in the scene; else
// the game makes a plain one. It binds itself as the game's ISlotsGame, and as whichever of these it is too:
// ISuperWinRenderer, IWinBoostRenderer, ICommonView, ICacheModeManager, IConfirmInfoSetter.
class AdaptLegacySlotGame : public Component, public Installer, public slots::ISlotsGame {
 public:
  void Install(Container& scene) final;

  void SetFastMode(slots::FastMode mode) override;
  void Initialize(const slots::SpinResult& lastRunSpinResult) override;
  Task<> StartSpinAsync() override;
  RenderTaskRef RenderSpinAsync(const Json& spinEvent) override {
    return Machine().RenderSpinAsync(spinEvent);
  }
  Task<> LandAsync() override { return Machine().LandAsync(); }

 protected:
  // The title's own services.
  virtual void InstallBindings(Container& scene) {}
  // By the fast mode.
  virtual void SetSkipIdleSpinning(bool skips) { Machine().SkipIdleSpinning = skips; }
  virtual void SetAutoSnap(bool snaps) { Machine().AutoSnap = snaps; }
  Slots& Machine();

  Ref<Slots> _legacySlots;  // none: the first of the scene that is shown
  Injected<slots::GameDataSource> DataSource;

  BOOST_DESCRIBE_CLASS(AdaptLegacySlotGame, (Component), (), (_legacySlots, DataSource), ())
};

}  // namespace tidewheel::legacy
