/*
 * Adds the components of the menus to the given Types in one call. OptionWindow is not among them:
 * it is only the base of Module_Recharge and shop, and can't be made by itself.
 */
#include "fishing/menus/menu_types.h"

#include "fishing/menus/coin_windows.h"
#include "fishing/menus/game_bar.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/menu_pieces.h"
#include "fishing/menus/player_records.h"
#include "fishing/menus/rank_window.h"
#include "fishing/menus/scene_select.h"
#include "fishing/menus/simple_windows.h"

namespace tidewheel::fishing {

void AddMenuTypes(Types& types) {
  types.Add<back_board, control_down, Lingqu, Moudle_scene>();
  types.Add<Module_Rank, Module_Recharge, Module_Registration, NameChange, ServerNews, shop>();
  types.Add<Module_Achievement, Module_SceneSelect, Moudle_FileRead, Moudle_Help, Moudle_main,
            Moudle_MainStart, Moudle_Setting>();
}

}  // namespace tidewheel::fishing
