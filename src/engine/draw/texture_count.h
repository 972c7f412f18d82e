#pragma once

#include <cstddef>

namespace tidewheel {

// How many textures there are now, also those that were never drawn: to find what is left behind.
size_t CountTextures();

}  // namespace tidewheel
