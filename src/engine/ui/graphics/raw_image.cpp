/*
 * Draws the chosen area of a texture over the whole box, as one quad whose uvs are replaced.
 */
#include "engine/ui/graphics/raw_image.h"

#include "engine/ui/graphics/brush.h"

namespace tidewheel {

Vector2 RawImage::WantedSize() const {
  if (!texture) return {};
  return Vector2{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())} *
         Vector2{area.width, area.height};
}

void RawImage::Draw(Brush& brush) {
  std::vector<Quad>& quads = brush.Quads();
  SimpleShape(quads, {}, GetObject().LocalRect());
  // The area counts from below but v from above: y 0 and height 0.25 give v from 0.75 to 1.
  float left = area.x, right = area.x + area.width, top = 1 - area.y - area.height, bottom = 1 - area.y;
  Vector2 uv[] = {{left, bottom}, {left, top}, {right, top}, {right, bottom}};
  std::ranges::copy(uv, quads[0].uv);
  brush.Draw(quads, color, texture.get());
}

}  // namespace tidewheel
