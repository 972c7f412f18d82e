#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_of.h"

namespace tidewheel::video {

// Watching films: the panel, its window, sharing, and the rankings' data.
void InstallVideo(Container& game);
void AddWatchingTypes(Types& types);

}  // namespace tidewheel::video
