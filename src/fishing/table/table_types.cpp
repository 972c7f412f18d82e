/*
 * Adds the component types of the table to the registry that the caller hands in, and does nothing
 * else: no component is made here and no state is kept. A new component of this kind needs its
 * header above and its name in one of the lists, or this function leaves it out.
 */
#include "fishing/table/table_types.h"

#include "fishing/table/backstage_entry.h"
#include "fishing/table/boot_screens.h"
#include "fishing/table/cabinet_hardware.h"
#include "fishing/table/cabinet_input.h"
#include "fishing/table/config_setter.h"
#include "fishing/table/cursor_location.h"
#include "fishing/table/language_switches.h"
#include "fishing/table/seat_payout.h"
#include "fishing/table/seat_signs.h"
#include "fishing/table/version_view.h"

namespace tidewheel::fishing {

void AddTableTypes(Types& types) {
  types.Add<CursorDimLocation, GameVersionView>();
  types.Add<BackstageEntry, BoardErrorBars, CabinetDisplay, CabinetInput, CongfigSetter,
            Ef_HardwareFlashLight>();
  types.Add<CreditBoardView, EF_BulletScoreRecover, SeatPayout>();
  types.Add<GameLogo, GameStart, GameStartOneScreen>();
  types.Add<LanguageItem, CusorDimEx_LanguageAutoSelect, LocalPos_LanguageAutoSelect,
            LocalScale_LanguageAutoSelect, ObjectEx_LanguageAutoSelect, SliceSpriteDim_LanguageAutoSelect,
            SpriteID_LanguageAutoSelect, TextMeshEx_LanguageAutoSelect>();
}

}  // namespace tidewheel::fishing
