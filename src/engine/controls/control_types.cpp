/*
 * Registers the concrete controls with a type registry in one call; Control itself is not in the
 * list.
 */
#include "engine/controls/control_types.h"

#include "engine/controls/button.h"
#include "engine/controls/dropdown.h"
#include "engine/controls/range_slider.h"
#include "engine/controls/slider.h"
#include "engine/controls/switch.h"
#include "engine/controls/tab_bar.h"
#include "engine/controls/touch/swipe.h"
#include "engine/controls/typing/input_field.h"
#include "engine/object/type_of.h"

namespace tidewheel {

// A new control has to be added here before scenes can name it.
void AddControlTypes(Types& types) {
  types.Add<Button, Dropdown, InputField, RangeSlider, Slider, Swipe, Switch, TabBar, Toggle, ToggleGroup>();
}

}  // namespace tidewheel
