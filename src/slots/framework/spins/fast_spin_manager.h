/*
 * Passes the fast mode through to and from the shared game data, and holds for itself only the
 * step that is on show.
 */
#pragma once

#include "slots/framework/game_common_data_source.h"
#include "slots/framework/spins/spin_flow.h"

namespace tidewheel::slots {

class FastSpinManager : public IFastSpinManager, public Scoped {
 public:
  explicit FastSpinManager(GameCommonDataSource& common) : _common(common) {}

  Stream<slots::FastMode> FastModeObservable() const override { return _common.FastMode().Values(); }
  void ChangeFastMode() override { _common.ChangeFastMode(); }
  Task<> RunAsync(RenderTaskRef task) override;
  void SpeedUpCurrentStep() override;

 private:
  GameCommonDataSource& _common;
  // Shared, so that the step stays alive while it is shown; null between steps.
  RenderTaskRef _currentRenderTask;
};

}  // namespace tidewheel::slots
