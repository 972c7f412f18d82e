#pragma once

#include <bit>
#include <cstdint>
#include <optional>

#include "engine/draw/material.h"
#include "engine/draw/projection.h"
#include "engine/draw/render_target.h"

namespace tidewheel {

// Who is drawn over whom: higher layers over lower ones, in a layer higher orders, in an order what stands
// nearer (its z is smaller). Equal keys are drawn as they were submitted. Layers go from -128 to 127, orders
// over ±8 million.
class SortKey {
 public:
  SortKey(int layer = 0, int order = 0, float depth = 0)
      : _value(uint64_t(std::clamp(layer, -128, 127) + 128) << 56 |
               uint64_t(std::clamp(order, -(1 << 23), (1 << 23) - 1) + (1 << 23)) << 32 | FarFirst(depth)) {}

  friend auto operator<=>(const SortKey&, const SortKey&) = default;

 private:
  // Bits that grow as the number falls.
  static uint32_t FarFirst(float depth) {
    auto bits = std::bit_cast<uint32_t>(depth + 0.0f);
    return bits >> 31 ? bits : ~bits & 0x7FFFFFFF;
  }

  uint64_t _value;
};

// A shape that cuts what is drawn under it, by the number that the renderer gave it; 0 cuts nothing.
using MaskId = uint32_t;

// How something is drawn. What it points to must live until the frame is drawn.
struct Paint {
  const Texture* texture = nullptr;    // none is plain white
  const Material* material = nullptr;  // none is the default one
  SortKey key;
  uint32_t layers = 1;  // seen by the views that share one of these bits
  MaskId mask = 0;

  friend bool operator==(const Paint&, const Paint&) = default;
};

// What one camera sees, and where it shows.
struct CameraView {
  Projection projection;
  Rect part{0, 0, 1, 1};       // of the screen or target, whose upper right corner is (1, 1)
  std::optional<Color> clear;  // none leaves what was drawn there before
  uint32_t layers = ~0u;
  RenderTarget* target = nullptr;  // none is the screen
};

}  // namespace tidewheel
