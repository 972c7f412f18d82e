#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/draw/texture.h"

namespace tidewheel {

// A named part of a texture, and how large it is in the world.
struct Sprite {
  // How far the frame reaches into the picture, in pixels. Drawn sliced, it keeps its width.
  struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;

    friend bool operator==(const Border&, const Border&) = default;
  };

  std::string name;
  std::shared_ptr<Texture> texture;
  Rect area;                  // in pixels from the texture's upper left corner
  Vector2 pivot{0.5f, 0.5f};  // from (0, 0) in the lower left corner to (1, 1)
  float pixelsPerUnit = 100;
  Border border;

  Sprite() = default;
  // All of a texture.
  explicit Sprite(std::shared_ptr<Texture> whole)
      : texture(std::move(whole)),
        area{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())} {}

  // Where it stands around its pivot, in units.
  Rect Place() const {
    float width = area.width / pixelsPerUnit, height = area.height / pixelsPerUnit;
    return {-pivot.x * width, -pivot.y * height, width, height};
  }

  explicit operator bool() const { return texture != nullptr; }
  friend bool operator==(const Sprite&, const Sprite&) = default;
};

}  // namespace tidewheel
