#pragma once

#include "engine/object/type_info.h"

namespace tidewheel::fishing {

// Lets scenes name the developers' panels.
void AddWorkbenchTypes(Types& types);

}  // namespace tidewheel::fishing
