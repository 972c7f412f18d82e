#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/titles/marzipan_meadow/rizaza_wild_collector.h"

namespace tidewheel::marzipan_meadow {

// Its wilds fly to a collector as they land. Some spins have a shower of wilds, once the reels stand.
class RiZaZaSlots : public legacy::ScatterCountSlots {
 public:
  void RenderJackpotSymbolAnim();  // on the last reel

 protected:
  Steps CreateSpinRenderTasks() override;
  void OnReelStop(int reel) override;

 private:
  legacy::RenderTaskRef RenderWildShower();
  std::vector<RiZaZaWildCollector::Wild> ShowerWilds() const;
  Task<> ShowerAsync(std::vector<RiZaZaWildCollector::Wild> wilds);

  Ref<RiZaZaWildCollector> _wildCollector;
  Ref<Object> _dimmer, _wildShowerHint;

  BOOST_DESCRIBE_CLASS(RiZaZaSlots, (legacy::ScatterCountSlots), (), (),
                       (_wildCollector, _dimmer, _wildShowerHint))
};

}  // namespace tidewheel::marzipan_meadow
