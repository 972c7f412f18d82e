/*
 * Adds the touch components to the caller's registry; a new one has to be listed here too.
 */
#include "fishing/touch/touch_types.h"

#include "fishing/touch/fire_controls.h"
#include "fishing/touch/knobs.h"
#include "fishing/touch/mobile_controller.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

void AddTouchTypes(Types& types) {
  types.Add<btn_move, CanFire, DownFire, MobileController, MobileInterface, TouchKey, UI_DirectController,
            UpFire>();
}

}  // namespace tidewheel::fishing
