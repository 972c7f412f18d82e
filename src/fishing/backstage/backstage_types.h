#pragma once

#include "engine/object/type_info.h"

namespace tidewheel::fishing {

// Lets scenes name the components of this folder.
void AddBackstageTypes(Types& types);

}  // namespace tidewheel::fishing
