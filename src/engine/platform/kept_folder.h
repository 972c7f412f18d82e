#pragma once

#include <memory>

#include "engine/platform/folder.h"

namespace tidewheel {

// Keeps out other programs that ask for the same, until the last copy of what it gives has gone, or the
// program. None when one of them has the folder.
std::shared_ptr<void> KeepFolder(const Folder& folder);

}  // namespace tidewheel
