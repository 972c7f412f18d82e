/*
 * Registers the components of the reel set, so that scenes can name them.
 */
#include "slots/reel_set/reel_set_types.h"

#include "slots/reel_set/dropping_reel.h"
#include "slots/reel_set/render_nodes.h"
#include "slots/reel_set/round_nodes.h"
#include "slots/reel_set/single_slots_game.h"
#include "slots/reel_set/symbol_effects.h"

namespace tidewheel::slots {

void AddReelSetTypes(Types& types) {
  // A new component has to be added here before a scene can name it. Reel itself isn't listed,
  // only the two kinds that derive from it, RollingReel and DroppingReel.
  types.Add<AnimationSymbolEffect, CellEffect, DroppingReel, MaterialReplaceSymbolEffect,
            ObjectActiveSymbolEffect, ReelLocker, RollingReel, RoundIndicator, ShakePositionEffect,
            SingleSlots, SingleSlotsBeforeSpinRenderNode, SingleSlotsGame,
            SingleSlotsResetRoundIndicatorRenderNode, SingleSlotsRoundWinningRenderNode,
            SingleSlotsSetResultNode, SingleSlotsStopRenderNode, SingleSlotsWinningRenderNode, Symbol,
            SymbolPool>();
}

}  // namespace tidewheel::slots
