/*
 * Draws a picture as a stack of flat copies along its own z, so that a turned one seems thick. The
 * nearest is shaded by how squarely it faces; the others take the edge colour.
 */
#include "engine/props/solid_image.h"

#include <cmath>

#include "engine/ui/graphics/brush.h"

namespace tidewheel {

// Slice by slice, from the farthest: about one for each unit of the edge that is seen.
void SolidImage::Draw(Brush& brush) {
  const float facing = GetObject().Forward().z;
  if (oneSided && facing <= 0) return;
  MakeQuads(brush.Quads());
  // At depth 20 this gives 20 slices edge on, and none face on, where only the face itself is
  // drawn.
  const int slices = static_cast<int>(std::ceil(depth * std::sqrt(std::max(0.f, 1 - facing * facing))));
  const float nearest = facing > 0 ? -depth / 2 : depth / 2, light = 0.6f + 0.4f * std::abs(facing);

  static std::vector<Vertex> corners;
  corners.clear();
  for (int slice = slices; slice >= 0; --slice) {
    const float z = slice == 0 ? nearest : Lerp(nearest, -nearest, static_cast<float>(slice) / slices);
    const Color shade = slice == 0 ? Color{light, light, light} : edge;
    for (const Quad& quad : brush.Quads()) {
      for (int i = 0; i < 4; ++i)
        corners.push_back({{quad.corner[i].x, quad.corner[i].y, z}, quad.uv[i], shade});
    }
  }
  brush.Draw(corners, color, GetSprite().texture.get());
}

}  // namespace tidewheel
