#pragma once

#include <vector>

#include "engine/draw/paint.h"
#include "engine/draw/vertex.h"

namespace tidewheel {

// What was submitted since the last frame.
struct DrawList {
  // A run of quads, or of triangles with indices of their own.
  struct Item {
    Paint paint;
    uint32_t firstVertex, vertexCount;
    uint32_t firstIndex = 0, indexCount = 0;  // none for quads
  };
  // Four corners each. A mask stands after the one that it lies in.
  struct MaskShape {
    MaskId parent;
    const Texture* texture;  // its transparent parts cut too
    uint32_t firstVertex, vertexCount;
    bool isBox;  // one quad without a texture
  };

  std::vector<CameraView> views;
  std::vector<Item> items;
  std::vector<MaskShape> masks;  // the first is number 1
  std::vector<Vertex> vertices;  // as many as were ever needed at once
  uint32_t vertexCount = 0;
  std::vector<uint32_t> indices;  // of the items, counted from their first vertex
};

}  // namespace tidewheel
