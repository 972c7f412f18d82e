#pragma once

#include "engine/base/pixels.h"
#include "engine/task/task.h"
#include "engine/ui/cameras/camera.h"

namespace tidewheel::core {

// What the player sees at the end of this frame: all of the screen, or what lies there of a part, in pixels
// from its lower left corner.
Task<Pixels> CaptureScreenAsync();
Task<Pixels> CaptureByRectAsync(Rect part);

// What a camera would show on a screen of this size, now.
Pixels CaptureCamera(Camera& camera, int width, int height);

}  // namespace tidewheel::core
