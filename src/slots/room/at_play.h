#pragma once

#include "engine/stream/combine.h"
#include "slots/room/current_player_controller.h"
#include "slots/room/neighbours.h"

namespace tidewheel::slots {

// Whether the player sits and no bonus runs, at each change of either. Silent until he has an avatar.
inline Stream<bool> IsAtPlay(const CurrentPlayerController& player, const IBonusStatus* bonus) {
  return CombineLatest(player.IsSitting(), bonus ? bonus->IsRendering().Values() : Single(false))
      .Map([](bool isSitting, bool isInBonus) { return isSitting && !isInBonus; });
}

}  // namespace tidewheel::slots
