#pragma once

#include "engine/inject/container.h"
#include "engine/object/type_of.h"

namespace tidewheel::video {

// Filming big wins, and keeping the films on the device. Each game's scene finds a GameRecordingManager of
// its own.
void InstallRecording(Container& game);
void AddRecordingTypes(Types& types);

}  // namespace tidewheel::video
