#pragma once

#include <string>

namespace tidewheel {

// Replaces each byte that belongs to no valid character.
void MendUtf8(std::string& text);

}  // namespace tidewheel
