/*
 * Brings the headers of the kit's components together and hands their types over in a single list,
 * with no other logic.
 */
#include "slots/kit/kit_types.h"

#include "slots/kit/coin_board.h"
#include "slots/kit/machine_variants.h"
#include "slots/kit/material_motion.h"
#include "slots/kit/message_notifier.h"
#include "slots/kit/pages.h"
#include "slots/kit/reel_layouts.h"
#include "slots/kit/reel_tools.h"
#include "slots/kit/reel_variants.h"
#include "slots/kit/scatter_slots.h"
#include "slots/kit/small_parts.h"
#include "slots/kit/win_line_ui.h"

namespace tidewheel::legacy {

// A new component needs its header above and its name in this list. CoinBoard is left out because
// it is no component, just a holder of static functions.
void AddKitTypes(Types& types) {
  types.Add<BianfuFlyer, BonusCoinFlyOut, BonusCoins, ClasicSlotsAutoScale, CoinBoardBonus, FortuneChest,
            ColossalSlotsLayout, HorizontalReel, MaterialMotion, MessageNotifierView, OneScatterReel,
            PageScrollView, PageView, PathMoverDelay, Paytable, PaytableEntrance, RectReelAreaLayout,
            RegularSlots, ScatterCountSlots, ShiftUV, SlidingReelSlots, SlotsLayout, SpriteOutliner,
            SwipeRecognizer, TestReel, TreasureSlots, TriangleSlots, UVRunner, WinLineUI>();
}

}  // namespace tidewheel::legacy
