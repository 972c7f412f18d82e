/*
 * Turns what graphics draw into quads, triangles and masks for the renderer. Begin or BeginShape
 * first stores the matrix, paint, tint and view; the Draw calls then place corners and multiply
 * colours, or, while a mask's number is wanted, pass only the shape to AddShape. The matrix is
 * kept by pointer, so it must outlive the drawing.
 */
#include "engine/ui/graphics/brush.h"

#include "engine/ui/cameras/view.h"

namespace tidewheel {
namespace {

Color32 Mix(Color32 a, Color32 b) {
  // Rounds to the nearest: 128 by 128 gives 16511 / 255, so 64, and 255 leaves the other part
  // unchanged.
  auto part = [](unsigned x, unsigned y) { return static_cast<uint8_t>((x * y + 127) / 255); };
  return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

void Place(std::span<const Vertex> from, const Matrix& place, Color32 tint, Vertex* to) {
  for (const Vertex& corner : from)
    *to++ = {place.Point(corner.position), corner.uv, Mix(corner.color, tint)};
}

// How many pixels of the screen one of a texture covers, by three corners of what is drawn. Along the side
// where they are fewer: what is stretched along the other one looks the same all the way.
void TellSize(const Texture& texture, const Vertex& a, const Vertex& b, const Vertex& c, const Matrix& place,
              const View* view) {
  Vector2 size{static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
  auto along = [&](const Vertex& end) {
    float own = ((end.uv - b.uv) * size).Length();
    return own > 0 ? (place.Point(end.position) - place.Point(b.position)).XY().Length() / own : 0;
  };
  constexpr float usualPixels = 100;  // for a unit of the world
  // A view 1080 pixels high with a half height of 5.4 gives 100 pixels per unit; a side of 2 units
  // over 100 texels then covers 2 pixels per texel.
  texture.WillShow(std::min(along(a), along(c)) *
                   (view ? view->pixels.height / (view->half.y * 2) : usualPixels));
}

}  // namespace

void Brush::Begin(const Matrix& place, const Paint& paint, Color tint, const View* view) {
  _place = &place;
  _paint = paint;
  _tint = tint;
  _view = view;
  _mask = nullptr;
}

void Brush::BeginShape(const Matrix& place, MaskId around, MaskId& mask) {
  Begin(place, {.mask = around}, {}, nullptr);
  _mask = &mask;
}

void Brush::AlignToPixels() {
  auto isUpright = [](const Matrix& place) { return place.m[1] == 0 && place.m[4] == 0; };
  if (!_view || !isUpright(*_place) || !isUpright(_view->place)) return;
  // In another depth, an eye sees it elsewhere.
  if (_view->eye > 0 && (_place->m[8] != 0 || _place->m[9] != 0 || _place->m[11] != _view->place.m[11]))
    return;
  float scale = _view->pixels.height / (_view->half.y * 2);
  auto align = [&](float& at, float start, float pixels) {
    // At 100 pixels per unit, an origin 1.234 units from the view's edge is at pixel 123.4 and
    // moves back 0.004 units to 123.
    float pixel = (at - start) * scale + pixels;
    at += (std::round(pixel) - pixel) / scale;
  };
  // Kept in the brush, since _place goes on pointing to it after this returns.
  _aligned = *_place;
  align(_aligned.m[3], _view->place.m[3] - _view->half.x, _view->pixels.x);
  align(_aligned.m[7], _view->place.m[7] - _view->half.y, _view->pixels.y);
  _place = &_aligned;
}

void Brush::Draw(std::span<const Quad> quads, Color color, const Texture* texture) {
  if (texture && texture->IsScalable() && !quads.empty()) {
    auto corner = [&](int i) { return Vertex{quads[0].corner[i], quads[0].uv[i], {}}; };
    TellSize(*texture, corner(0), corner(1), corner(2), *_place, _view);
  }
  if (_mask) return AddShape(quads, texture);
  _paint.texture = texture;
  _renderer.AddQuads(quads, *_place, Tinted(color), _paint);
}

void Brush::Draw(std::span<const Vertex> corners, Color tint, const Texture* texture) {
  if (texture && texture->IsScalable() && !corners.empty())
    TellSize(*texture, corners[0], corners[1], corners[2], *_place, _view);
  // A mask takes only places and uvs, so depth and colours are dropped.
  if (_mask) {
    _quads.clear();
    for (size_t i = 0; i < corners.size(); i += 4) {
      Quad& quad = _quads.emplace_back();
      for (size_t j = 0; j < 4; ++j) {
        quad.corner[j] = corners[i + j].position.XY();
        quad.uv[j] = corners[i + j].uv;
      }
    }
    return AddShape(_quads, texture);
  }
  _paint.texture = texture;
  // Room is asked for whole quads but every corner is written, so their count must be a multiple
  // of four.
  Place(corners, *_place, Tinted(tint), _renderer.AddQuads(corners.size() / 4, _paint));
}

void Brush::Draw(std::span<const Vertex> corners, std::span<const uint32_t> triangles, Color tint,
                 const Texture* texture) {
  if (_mask) return;
  if (texture && texture->IsScalable()) texture->WillShow(1);  // any part of it may be stretched anyhow
  _paint.texture = texture;
  Place(corners, *_place, Tinted(tint), _renderer.AddTriangles(corners.size(), triangles, _paint));
}

void Brush::AddShape(std::span<const Quad> quads, const Texture* texture) {
  // Zero means not noted yet: later draws of the same shape add nothing.
  if (*_mask == 0) *_mask = _renderer.AddMask(_paint.mask, quads, *_place, texture);
}

}  // namespace tidewheel
