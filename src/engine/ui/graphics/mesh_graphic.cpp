/*
 * Passes its corners, triangles, colour and texture to the brush unchanged.
 */
#include "engine/ui/graphics/mesh_graphic.h"

#include "engine/ui/graphics/brush.h"

namespace tidewheel {

void MeshGraphic::Draw(Brush& brush) { brush.Draw(_corners, _triangles, color, texture.get()); }

}  // namespace tidewheel
