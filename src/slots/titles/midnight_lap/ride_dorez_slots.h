#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::midnight_lap {

// Its last reel has plates that pay in the middle row, or rests between two of them and pays nothing: the
// "fast_cash" and "fast_cash_offset" of a result. Its "sticky_symbols" stay until the free spins are over.
class RideDorezSlots : public legacy::Slots {
 public:
  legacy::RenderTaskRef RenderSpinAsync(const Json& spinData) override;
  void RenderInitial(const legacy::Layout& layout) override;
  // Lays copies over these cells, of this symbol or of what lies there. Those that have one keep it.
  void Hold(const Json& cells, const std::string& symbol = "");

 protected:
  Steps CreateSpinRenderTasks() override;
  void BeforeSpin() override;
  void ClearHeld() override;
  void OnReelStop(int reel) override;

 private:
  legacy::RenderTaskRef Next_RenderSticky();
  size_t CashReel() const { return reels.size() - 1; }

  Ref<Object> _effects;     // seen while a plate pays
  int _stoppedScatter = 0;  // reels with scatters, from the first
  Injected<slots::GameDataSource> DataSource;

  BOOST_DESCRIBE_CLASS(RideDorezSlots, (legacy::Slots), (), (), (_effects, DataSource))
};

}  // namespace tidewheel::midnight_lap
