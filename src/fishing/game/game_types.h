#pragma once

#include "engine/object/type_info.h"

namespace tidewheel::fishing {

// Lets scenes name the components of this folder, and of fishing/base.
void AddGameTypes(Types& types);

}  // namespace tidewheel::fishing
