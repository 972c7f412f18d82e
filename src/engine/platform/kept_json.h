#pragma once

#include <string_view>

#include "engine/json/json.h"
#include "engine/platform/folder.h"

namespace tidewheel {

// The object in this file, or none where there is no file. A damaged one is logged, kept aside under a name
// that ends in ".damaged", and reads as none.
Json ReadKeptJson(const Folder& folder, std::string_view name);
// Whether one lies there, from this start or an earlier one.
bool HasDamaged(const Folder& folder, std::string_view name);

}  // namespace tidewheel
