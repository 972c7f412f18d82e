/*
 * Draws a sprite around its pivot and tests hits against the same rectangle, which Place mirrors
 * so that both agree.
 */
#include "engine/ui/graphics/sprite_renderer.h"

#include "engine/ui/graphics/brush.h"

namespace tidewheel {

Rect SpriteRenderer::Place() const {
  Rect place = sprite.Place();
  // Mirrors about x = 0: an edge at -10 with width 30 becomes -(-10) - 30 = -20.
  if (flipX) place.x = -place.x - place.width;
  if (flipY) place.y = -place.y - place.height;
  return place;
}

bool SpriteRenderer::Hit(Vector2 local) const { return sprite && Place().Contains(local); }

void SpriteRenderer::Draw(Brush& brush) {
  if (!sprite) return;
  std::vector<Quad>& quads = brush.Quads();
  SimpleShape(quads, sprite, Place());
  Vector2* uv = quads[0].uv;
  if (flipX) {
    std::swap(uv[0], uv[3]);
    std::swap(uv[1], uv[2]);
  }
  if (flipY) {
    std::swap(uv[0], uv[1]);
    std::swap(uv[3], uv[2]);
  }
  brush.Draw(quads, color, sprite.texture.get());
}

}  // namespace tidewheel
