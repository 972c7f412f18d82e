#pragma once

#include "engine/object/type_info.h"

namespace tidewheel::table {

void AddTableTypes(Types& types);

}  // namespace tidewheel::table
