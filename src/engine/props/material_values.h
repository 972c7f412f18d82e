#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/material.h"
#include "engine/ui/graphics/graphic.h"

// For components that write the values of materials. Two of the renderer's are made for that:
//
//   "flowing"   pictureOffset and pictureScale move the picture, which repeats; tint colours it, and glow
//               makes it brighter
//   "outline"   _Color goes around the picture, which shrinks to make room: _Size is the whole against it.
//               _SpriteUVs is its part of the texture: left, top, right, bottom
namespace tidewheel {

// The material itself: what is written shows on all that share it. None of none.
Material* Writable(const std::shared_ptr<const Material>& shared);
// Gives the graphic a copy of its material, for itself alone.
std::shared_ptr<Material> OwnMaterial(Graphic& graphic);

// Of the texture of this name.
void SetTextureOffset(Material& material, std::string_view texture, Vector2 offset);
void SetTextureScale(Material& material, std::string_view texture, Vector2 scale);

}  // namespace tidewheel
