/*
 * Draws a sprite in its object's box. Draw has MakeQuads fill the brush's list by the kind of
 * image, then passes the quads on in one colour, or as corners coloured by the shade.
 */
#include "engine/ui/graphics/image.h"

#include "engine/ui/graphics/brush.h"

namespace tidewheel {

Vector2 Image::WantedSize() const {
  if (!sprite) return {};
  // 200 pixels at 50 per unit want a width of 400.
  return Vector2{sprite.area.width, sprite.area.height} * (100 / sprite.pixelsPerUnit);
}

void Image::Draw(Brush& brush) {
  const std::vector<Quad>& quads = brush.Quads();
  MakeQuads(brush.Quads());
  if (!GetShade()) return brush.Draw(quads, color, sprite.texture.get());
  static std::vector<Vertex> corners;
  corners.clear();
  for (const Quad& quad : quads) {
    for (int i = 0; i < 4; ++i) {
      corners.push_back(
          {quad.corner[i], quad.uv[i], GetShade()->At(quad.corner[i].y, GetObject().LocalRect())});
    }
  }
  // The corners already carry the shade, so only the alpha of the image's colour is added.
  brush.Draw(corners, Color().WithAlpha(color.a), sprite.texture.get());
}

void Image::MakeQuads(std::vector<Quad>& quads) const {
  Rect box = GetObject().LocalRect();
  float pixel = 100 / sprite.pixelsPerUnit;
  switch (kind) {
    case ImageKind::Simple:
      SimpleShape(quads, sprite, keepAspect ? Inside(box) : box);
      break;
    case ImageKind::Sliced:
      SlicedShape(quads, sprite, box, pixel);
      break;
    case ImageKind::Tiled:
      TiledShape(quads, sprite, box, pixel);
      break;
    case ImageKind::Filled:
      FilledShape(quads, sprite, keepAspect ? Inside(box) : box, fill);
      break;
  }
}

Rect Image::Inside(Rect box) const {
  Vector2 own = WantedSize();
  // Without a sprite there is no aspect to keep, and this avoids dividing by zero.
  if (own.x <= 0 || own.y <= 0) return box;
  // A 50 by 50 sprite in a 200 by 100 box is scaled by 2; with a pivot of 0.5 it starts 50 from
  // the left.
  float scale = std::min(box.width / own.x, box.height / own.y);
  Vector2 size = own * scale, pivot = GetObject().GetBox().pivot;
  return {box.x + (box.width - size.x) * pivot.x, box.y + (box.height - size.y) * pivot.y, size.x, size.y};
}

}  // namespace tidewheel
