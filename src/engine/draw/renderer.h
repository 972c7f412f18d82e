#pragma once

#include <map>
#include <span>

#include "engine/draw/display.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/draw_plan.h"
#include "engine/draw/painter.h"
#include "engine/draw/shapes.h"

namespace tidewheel {

// Draws frames. Each one is submitted anew, in any order: the views that there are, and the triangles that
// they see. A submission is small work, and nothing is allocated once a frame of that size has been drawn.
class Renderer {
 public:
  explicit Renderer(const Display& display);

  // Views are drawn in the order in which they were added.
  void AddView(const CameraView& view) { _list.views.push_back(view); }

  // Room for quads, four vertices each, around the quad. The caller writes them before its next submission.
  Vertex* AddQuads(size_t count, const Paint& paint);
  // Quads of a plane that stands somewhere in the world.
  void AddQuads(std::span<const Quad> quads, const Matrix& place, Color32 color, const Paint& paint);
  // Room for the vertices of triangles, three indices each.
  Vertex* AddTriangles(size_t vertexCount, std::span<const uint32_t> indices, const Paint& paint);

  // A mask for the rest of this frame: what is painted with it shows inside the quads only, and inside the
  // masks around it. With a texture, only where that is at least half opaque. An upright box is the cheapest.
  MaskId AddMask(MaskId around, std::span<const Quad> quads, const Matrix& place,
                 const Texture* texture = nullptr);

  // Since the last frame.
  const DrawList& Submitted() const { return _list; }
  // Draws all that was submitted, and starts a new frame.
  void DrawFrame();

  // Materials by name, for all to share: "default" (the picture in the colour of its vertices), "grey" (the
  // same without its hues), "round" (its middle, cut to a circle), "solid" (the colour alone, in the
  // picture's outline), "add" and "multiply" (the default one, blended so). Throws std::out_of_range for any
  // other.
  std::shared_ptr<const Material> GetMaterial(std::string_view name) const;
  void AddMaterial(std::string name, Material material);

 private:
  Vertex* AddVertices(size_t count);

  const Display& _display;
  mutable std::map<std::string, std::shared_ptr<const Material>, std::less<>> _materials;  // made so far
  DrawList _list;
  DrawPlan _plan;
  std::optional<Painter> _painter;
};

}  // namespace tidewheel
