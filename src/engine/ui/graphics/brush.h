#pragma once

#include <span>

#include "engine/draw/renderer.h"

namespace tidewheel {

struct View;

// What a graphic draws itself with, in the coordinates of its object. All that its object and those above do
// to it is done here: they place, fade, cut and order it.
class Brush {
 public:
  explicit Brush(Renderer& renderer) : _renderer(renderer) {}

  // All in one colour. Without a texture they are plain.
  void Draw(std::span<const Quad> quads, Color color, const Texture* texture);
  // With colours of their own: quads by four corners each, or triangles by three indices each.
  void Draw(std::span<const Vertex> corners, Color tint, const Texture* texture);
  void Draw(std::span<const Vertex> corners, std::span<const uint32_t> triangles, Color tint,
            const Texture* texture);

  // A list to build quads in: so that no frame takes new memory.
  std::vector<Quad>& Quads() { return _quads; }

  // Moves the object's origin to the nearest whole pixel: for what is sharp only there, as texts are. Only
  // what stands still should do so.
  void AlignToPixels();

  // For the stage, before a graphic draws itself: where it stands, what is done to it, and the view that
  // shows it largest; none while it is zoomed or blurred.
  void Begin(const Matrix& place, const Paint& paint, Color tint, const View* view);
  // The same before it draws the shape of a mask, whose number is then noted.
  void BeginShape(const Matrix& place, MaskId around, MaskId& mask);

 private:
  Color32 Tinted(Color color) const { return color * _tint; }
  void AddShape(std::span<const Quad> quads, const Texture* texture);

  Renderer& _renderer;
  std::vector<Quad> _quads;

  const Matrix* _place = nullptr;
  Paint _paint;
  Color _tint;
  const View* _view = nullptr;
  Matrix _aligned;
  MaskId* _mask = nullptr;  // where to note the mask; none when the graphic itself is drawn
};

}  // namespace tidewheel
