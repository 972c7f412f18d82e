/*
 * Tests the pointer against the alpha of the picture. Hit finds the quad under the point and turns
 * the point into texture coordinates; IsOpaque looks these up in a mask with one entry for each
 * pixel.
 */
#include "widgets/looks/enhanced_image.h"

namespace tidewheel::widgets {
namespace {

constexpr uint8_t visible = 26;  // a tenth

}  // namespace

bool EnhancedImage::Hit(Vector2 local) const {
  // Without a sprite there are no pixels to ask.
  if (!GetSprite()) return Image::Hit(local);
  static std::vector<Quad> quads;
  MakeQuads(quads);
  for (const Quad& quad : quads) {
    Vector2 from = quad.corner[0], size = quad.corner[2] - from;
    if (!Rect{from.x, from.y, size.x, size.y}.Contains(local)) continue;
    Vector2 part{(local.x - from.x) / size.x, (local.y - from.y) / size.y};
    return IsOpaque(quad.uv[0] + part * (quad.uv[2] - quad.uv[0]));
  }
  return false;
}

bool EnhancedImage::IsOpaque(Vector2 uv) const {
  const Texture& texture = *GetSprite().texture;
  // The mask is built again only when the sprite has another texture.
  if (_read.lock() != GetSprite().texture) {
    Pixels picture = texture.Read();
    _opaque.resize(picture.rgba.size() / 4);
    for (size_t i = 0; i < _opaque.size(); ++i) _opaque[i] = picture.rgba[i * 4 + 3] >= visible;
    _read = GetSprite().texture;
  }
  // A part of 1 would fall just outside: with a width of 64 it gives 64, clamped to 63.
  auto place = [](float part, int size) { return std::clamp(static_cast<int>(part * size), 0, size - 1); };
  return _opaque[place(uv.y, texture.Height()) * texture.Width() + place(uv.x, texture.Width())];
}

}  // namespace tidewheel::widgets
