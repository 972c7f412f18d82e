#pragma once

#include "engine/object/type_of.h"

namespace tidewheel::legacy {

// Lets scenes name what the titles of the older machine share.
void AddCommonTitleTypes(Types& types);

}  // namespace tidewheel::legacy
