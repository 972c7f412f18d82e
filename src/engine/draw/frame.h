#pragma once

namespace tidewheel {

// The frame that the game is designed for, in pixels of a picture or units of a canvas: the longer side lies
// or stands, as the screen does.
constexpr int frameLong = 1280, frameShort = 720;

}  // namespace tidewheel
