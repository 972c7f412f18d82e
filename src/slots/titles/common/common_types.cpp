#include "slots/titles/common/common_types.h"

#include "slots/titles/common/chest_game.h"
#include "slots/titles/common/free_mode_choice.h"
#include "slots/titles/common/hold_spin_game.h"
#include "slots/titles/common/merge_symbol_effect.h"
#include "slots/titles/common/prairie_effects.h"
#include "slots/titles/common/wheel_bonus_controller.h"
#include "slots/titles/common/win_frames.h"
#include "slots/titles/common/zava_bonus_game.h"

namespace tidewheel::legacy {

void AddCommonTitleTypes(Types& types) {
  types.Add<FreeModeChoice, JackpotController, PlayLook, WealthCoin, WealthCoins, ZavaBonusGame>();
  types.Add<MegaStickySlots, MergeSymbolEffect, RiduradevEdezGame, RiduradevEdezSlots, StickyWinSlots>();
  types.Add<RaduZuzurWinningFrameController, ReplaceHintController, WinningFrameController>();
  types.Add<PrairieCollectEffect, PrairieReplaceEffect, PrairieWildEffect, ResetPrairieCollectEffect>();
  types.Add<WheelBonusCellView, WheelBonusController, ZandrellesAddFreeSpinEffect, ZandrellesRemainTimesPanel,
            ZandrellesSuperWin>();
}

}  // namespace tidewheel::legacy
