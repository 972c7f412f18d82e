#pragma once

#include <vector>

#include "engine/draw/sprite.h"

namespace tidewheel {

// Four corners in a plane: lower left, upper left, upper right, lower right. Texture coordinates go from
// (0, 0) in the upper left corner of the texture to (1, 1).
struct Quad {
  Vector2 corner[4], uv[4];
};

// A part of a flat fill: all of it at 1, nothing at 0.
struct SpriteFill {
  enum class Method { Horizontal, Vertical, Radial90, Radial180, Radial360 };

  Method method = Method::Horizontal;
  // Where it starts, from (0, 0) in the lower left corner to (1, 1): the middle of an edge, or the corner
  // that a quarter turns around. A half turns around its edge; a whole turn starts at its edge.
  Vector2 from{0, 0.5f};
  bool clockwise = true;
  float amount = 1;
};

// The shapes below put a sprite into `place`; they replace what `quads` held. Without a texture, the sprite
// is plain.
void SimpleShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place);

// Corners keep their size, edges stretch along one side, the centre along both. `pixel` is the size of one of
// the sprite's pixels; where the frame does not fit, it shrinks.
void SlicedShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, float pixel,
                 bool withCentre = true);

// Repeats the sprite from the lower left corner on, cut at the right and upper edges.
void TiledShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, float pixel);

void FilledShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, const SpriteFill& fill);

}  // namespace tidewheel
