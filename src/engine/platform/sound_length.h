#pragma once

#include <string_view>

namespace tidewheel {

// How many seconds a WAV or OGG file sounds, read off its headers without decoding it. 0 for a damaged one.
double SoundLength(std::string_view file);

}  // namespace tidewheel
