#pragma once

#include <cstdint>
#include <vector>

namespace tidewheel {

// A picture in memory: four bytes a pixel (red, green, blue, alpha; not premultiplied), top row first.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;
};

}  // namespace tidewheel
