#pragma once

#include "engine/stream/combine.h"
#include "slots/room/neighbours.h"

namespace tidewheel::slots {

// Whether the player sits and no bonus runs, at each change of either. Silent until it is known whether he
// sits.
inline Stream<bool> IsAtPlay(const ISittingStatus& player, const IBonusStatus* bonus) {
  return CombineLatest(player.IsSitting(), bonus ? bonus->IsRendering().Values() : Single(false))
      .Map([](bool isSitting, bool isInBonus) { return isSitting && !isInBonus; });
}

}  // namespace tidewheel::slots
