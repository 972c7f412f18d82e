#pragma once

#include "engine/platform/folder.h"

namespace tidewheel {

// Whether the disk that this folder is on, or would be, has at least a megabyte left.
bool HasRoom(const Folder& folder);

}  // namespace tidewheel
