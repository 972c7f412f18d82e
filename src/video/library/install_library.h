#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_of.h"

namespace tidewheel::video {

// Uploading replays, the quota, and the windows and lists in which the player has them.
void InstallLibrary(Container& game);
void AddLibraryTypes(Types& types);

}  // namespace tidewheel::video
