#include "fishing/menus/menu_types.h"

#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/menus/scene_select.h"
#include "fishing/menus/simple_windows.h"

namespace tidewheel::fishing {

void AddMenuTypes(Types& types) {
  types.Add<Module_Achievement, Module_SceneSelect, Moudle_FileRead, Moudle_Help, Moudle_main,
            Moudle_MainStart, Moudle_Setting>();
}

}  // namespace tidewheel::fishing
