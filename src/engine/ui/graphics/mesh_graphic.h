#pragma once

#include <cstdint>

#include "engine/draw/vertex.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

// Triangles that code makes, in the object's own coordinates. Its colour tints those of the corners.
class MeshGraphic : public Graphic {
 public:
  MeshGraphic() { takesPointer = false; }

  const std::shared_ptr<const Texture>& GetTexture() const { return texture; }
  void SetTexture(std::shared_ptr<const Texture> value) { texture = std::move(value); }
  // They may be changed at any time. Triangles name three corners each.
  std::vector<Vertex>& Corners() { return _corners; }
  std::vector<uint32_t>& Triangles() { return _triangles; }

  void Draw(Brush& brush) override;

 private:
  std::shared_ptr<const Texture> texture;
  std::vector<Vertex> _corners;
  std::vector<uint32_t> _triangles;

  BOOST_DESCRIBE_CLASS(MeshGraphic, (Graphic), (), (), (texture))
};

}  // namespace tidewheel
