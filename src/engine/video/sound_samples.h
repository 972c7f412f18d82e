#pragma once

#include <string>
#include <vector>

namespace tidewheel {

// What an OGG or WAV file sounds like: both channels as one, from -1 to 1, SpeakerStream::rate a second. It
// takes a while, so it isn't for the main thread. Throws a std::runtime_error when the file is damaged.
std::vector<float> DecodeSound(const std::string& file);

}  // namespace tidewheel
