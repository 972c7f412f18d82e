#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_of.h"

namespace tidewheel::video {

// The big wins of others, which the server pushes as short videos.
void InstallShorts(Container& game);
void AddShortsTypes(Types& types);

}  // namespace tidewheel::video
