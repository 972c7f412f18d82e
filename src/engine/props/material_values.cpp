#include "engine/props/material_values.h"

namespace tidewheel {

// None is made constant: they are only handed out so, lest one be changed by mistake.
Material* Writable(const std::shared_ptr<const Material>& shared) {
  return const_cast<Material*>(shared.get());
}

std::shared_ptr<Material> OwnMaterial(Graphic& graphic) {
  if (!graphic.GetMaterial()) return nullptr;
  auto own = std::make_shared<Material>(*graphic.GetMaterial());
  graphic.SetMaterial(own);
  return own;
}

void SetTextureOffset(Material& material, std::string_view texture, Vector2 offset) {
  material.Set(std::string(texture) + "Offset", offset.x, offset.y);
}

void SetTextureScale(Material& material, std::string_view texture, Vector2 scale) {
  material.Set(std::string(texture) + "Scale", scale.x, scale.y);
}

}  // namespace tidewheel
