#pragma once

#include <optional>
#include <string>

#include "engine/base/pixels.h"

namespace tidewheel::shell {

// The picture of a text, black on white, with the margin that readers need. Throws std::length_error when it
// is too long for a code.
Pixels EncodeQrCode(const std::string& text, int pixelsPerModule = 8);

// The text of a code that lies somewhere in the picture; none when there is none. For any thread.
std::optional<std::string> DecodeQrCode(const Pixels& picture);

}  // namespace tidewheel::shell
