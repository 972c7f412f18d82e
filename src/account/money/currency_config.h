#pragma once

#include "net/events/event_handle_method_map.h"

namespace tidewheel::account {

// What boxes ("coffers") and chips are worth in banks and profiles. All 0 until the server has told.
class CurrencyConfig : public Scoped {
 public:
  explicit CurrencyConfig(net::EventHandleMethodMap& events);

  double CofferToChipRatio() const { return _cofferToChip; }
  double ChipToCoinRatio() const { return _chipToCoin; }
  double CofferToCoinRatio() const { return _cofferToChip * _chipToCoin; }

 private:
  double _cofferToChip = 0, _chipToCoin = 0;
};

}  // namespace tidewheel::account
