/*
 * Adds the component types that titles share to the registry it is given, grouped roughly by what
 * they belong to. It has no state of its own and makes no components; it only names the types as
 * template arguments, so the header of each has to be included above.
 */
#include "slots/titles/common/common_types.h"

#include "slots/titles/common/bonus/chest_game.h"
#include "slots/titles/common/bonus/zava_bonus_game.h"
#include "slots/titles/common/cells/merge_symbol_effect.h"
#include "slots/titles/common/cells/prairie_effects.h"
#include "slots/titles/common/cells/win_frames.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/motion/motion_demo.h"
#include "slots/titles/common/panels/fitted_stage.h"
#include "slots/titles/common/room/best_luck.h"
#include "slots/titles/common/room/collected_item_list.h"
#include "slots/titles/common/rounds/added_reels.h"
#include "slots/titles/common/rounds/classic_sticky_slots.h"
#include "slots/titles/common/rounds/hold_spin_game.h"
#include "slots/titles/common/wheels/wheel_bonus_controller.h"

namespace tidewheel::legacy {

void AddCommonTitleTypes(Types& types) {
  types.Add<FreeGamesBadge, FreeModeChoice, ModeView, MysteryReveal, PlayLook, WinBoostLabel>();
  // A row and its coin are types of their own, and both are added.
  types.Add<ChestGame, JackpotController, MotionDemo, RunningLight, WealthCoin, WealthCoins, ZavaBonusGame>();
  types.Add<AddReelSlots, AddReelSlotsLayout, ClassicStickyWinSlots>();
  types.Add<MegaStickySlots, MergeSymbolEffect, RiduradevEdezGame, RiduradevEdezSlots, StickyWinSlots>();
  // The base is added beside the frame derived from it, so that a scene can name either.
  types.Add<RaduZuzurWinningFrameController, ReplaceHintController, WinningFrameController>();
  types.Add<PrairieCollectEffect, PrairieReplaceEffect, PrairieWildEffect, ResetPrairieCollectEffect>();
  types.Add<WheelBonusCellView, WheelBonusController, ZandrellesAddFreeSpinEffect, ZandrellesRemainTimesPanel,
            ZandrellesSuperWin>();
  // These live in the namespace slots, not in legacy, and need its name in front.
  types.Add<slots::BestLuckView, slots::CollectedItemDragSupport, slots::CollectedItemList,
            slots::CollectedItemView, slots::FittedStage>();
}

}  // namespace tidewheel::legacy
