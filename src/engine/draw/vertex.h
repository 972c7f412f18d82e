#pragma once

#include <cstdint>

#include "engine/base/math.h"

namespace tidewheel {

// A colour of four bytes, as vertices hold it. What is beyond 0 and 1 is cut off.
struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  Color32() = default;
  Color32(Color color) : r(Byte(color.r)), g(Byte(color.g)), b(Byte(color.b)), a(Byte(color.a)) {}
  constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}

  friend bool operator==(const Color32&, const Color32&) = default;

 private:
  static uint8_t Byte(float value) {
    return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
  }
};

struct Vertex {
  Vector3 position;  // in the world
  Vector2 uv;        // in the texture, (0, 0) is its upper left corner
  Color32 color;
};

}  // namespace tidewheel
