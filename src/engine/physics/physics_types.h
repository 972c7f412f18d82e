#pragma once

#include "engine/object/type_info.h"

namespace tidewheel {

// Lets scenes name what touches: triggers, sensors and round bodies.
void AddPhysicsTypes(Types& types);

}  // namespace tidewheel
