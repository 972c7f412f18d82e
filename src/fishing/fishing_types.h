#pragma once

#include "engine/object/type_info.h"

namespace tidewheel::fishing {

// Lets scenes name the components of all the folders below this one.
void AddFishingTypes(Types& types);

}  // namespace tidewheel::fishing
