#include "engine/draw/shapes.h"

#include <numbers>

namespace tidewheel {
namespace {

// Sprites of one pixel are tiled over whole screens; then the tiles grow.
constexpr float maxTiles = 10'000;

// Corners by their place in the sprite, from (0, 0) in its lower left corner to (1, 1).
class Corners {
 public:
  explicit Corners(const Sprite& sprite) {
    if (!sprite) return;
    Vector2 pixel{1 / static_cast<float>(sprite.texture->Width()),
                  1 / static_cast<float>(sprite.texture->Height())};
    const Rect& area = sprite.area;
    _uv = Vector2{area.x, area.y + area.height} * pixel;
    _uvSize = Vector2{area.width, -area.height} * pixel;
  }

  Vector2 Uv(Vector2 at) const { return _uv + at * _uvSize; }

  Quad Box(Rect place, Vector2 from, Vector2 to) const {
    float right = place.x + place.width, top = place.y + place.height;
    return {{{place.x, place.y}, {place.x, top}, {right, top}, {right, place.y}},
            {Uv(from), Uv({from.x, to.y}), Uv(to), Uv({to.x, from.y})}};
  }

 private:
  Vector2 _uv, _uvSize;
};

Rect PartOf(Rect place, Vector2 from, Vector2 to) {
  return {place.x + from.x * place.width, place.y + from.y * place.height, (to.x - from.x) * place.width,
          (to.y - from.y) * place.height};
}

// Where one side of a sliced sprite is cut, in the drawing and in the sprite.
struct Cuts {
  float at[4], in[4];
};

Cuts CutSide(float start, float length, float first, float last, float pixels, float pixel, bool withCentre) {
  float scale = (first + last) * pixel > length ? length / (first + last) : pixel;
  // Of a centre that has to shrink, only what stands beside the edges is shown: squeezed, it would be
  // blurred.
  float half = (length / scale - first - last) / 2;
  if (withCentre && first + last > 0 && length < pixels * scale) first += half, last += half;
  return {{start, start + first * scale, start + length - last * scale, start + length},
          {0, first / pixels, 1 - last / pixels, 1}};
}

// Where a ray from `centre` leaves the sprite. Its angle is that in a square, whatever shape the sprite has.
Vector2 EdgeAt(Vector2 centre, float degrees) {
  float angle = degrees * std::numbers::pi_v<float> / 180;
  Vector2 ray{std::cos(angle), std::sin(angle)};
  ray = ray * (1 / std::max(std::abs(ray.x), std::abs(ray.y)));
  return centre + ray * Vector2{ray.x > 0 ? 1 - centre.x : centre.x, ray.y > 0 ? 1 - centre.y : centre.y};
}

void RadialShape(std::vector<Quad>& quads, const Corners& corners, Rect place, const SpriteFill& fill,
                 float amount) {
  constexpr Vector2 middle{0.5f, 0.5f};
  bool whole = fill.method == SpriteFill::Method::Radial360;
  Vector2 centre = whole ? middle : fill.from;
  Vector2 ahead = whole ? fill.from - middle : middle - fill.from;
  float span = whole ? 360.0f : fill.method == SpriteFill::Method::Radial180 ? 180.0f : 90.0f;
  float turn = fill.clockwise ? -1.0f : 1.0f;
  float start =
      std::atan2(ahead.y, ahead.x) * 180 / std::numbers::pi_v<float> - (whole ? 0 : turn * span / 2);

  // Quarter by quarter: each has one corner of the sprite in its middle.
  float end = span * amount;
  for (float quarter = 0; quarter < end; quarter += 90) {
    Vector2 points[4] = {centre, EdgeAt(centre, start + turn * quarter),
                         EdgeAt(centre, start + turn * std::min(end, quarter + 45)),
                         EdgeAt(centre, start + turn * std::min(end, quarter + 90))};
    Quad quad;
    for (int i = 0; i < 4; i++) {
      quad.corner[i] = {place.x + points[i].x * place.width, place.y + points[i].y * place.height};
      quad.uv[i] = corners.Uv(points[i]);
    }
    quads.push_back(quad);
  }
}

}  // namespace

void SimpleShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place) {
  quads.assign(1, Corners(sprite).Box(place, {0, 0}, {1, 1}));
}

void SlicedShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, float pixel, bool withCentre) {
  if (sprite.border == Sprite::Border()) return SimpleShape(quads, sprite, place);
  const Sprite::Border& border = sprite.border;
  Cuts x = CutSide(place.x, place.width, border.left, border.right, sprite.area.width, pixel, withCentre);
  Cuts y = CutSide(place.y, place.height, border.bottom, border.top, sprite.area.height, pixel, withCentre);

  float least = pixel / 100;  // rounding may leave that much between edges that meet
  Corners corners(sprite);
  quads.clear();
  for (int row = 0; row < 3; row++) {
    for (int column = 0; column < 3; column++) {
      if (row == 1 && column == 1 && !withCentre) continue;
      Rect part{x.at[column], y.at[row], x.at[column + 1] - x.at[column], y.at[row + 1] - y.at[row]};
      if (part.width < least || part.height < least) continue;
      quads.push_back(corners.Box(part, {x.in[column], y.in[row]}, {x.in[column + 1], y.in[row + 1]}));
    }
  }
}

void TiledShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, float pixel) {
  if (!sprite) return SimpleShape(quads, sprite, place);
  float columns = place.width / (sprite.area.width * pixel);
  float rows = place.height / (sprite.area.height * pixel);
  if (columns * rows > maxTiles) {
    float growth = std::sqrt(columns * rows / maxTiles);
    columns /= growth;
    rows /= growth;
  }

  Corners corners(sprite);
  quads.clear();
  // A sliver that only rounding left over is no tile.
  for (float row = 0; row < rows - 0.001f; row++) {
    for (float column = 0; column < columns - 0.001f; column++) {
      Vector2 size{std::min(1.0f, columns - column), std::min(1.0f, rows - row)};
      Rect part =
          PartOf(place, {column / columns, row / rows}, {(column + size.x) / columns, (row + size.y) / rows});
      quads.push_back(corners.Box(part, {0, 0}, size));
    }
  }
}

void FilledShape(std::vector<Quad>& quads, const Sprite& sprite, Rect place, const SpriteFill& fill) {
  float amount = std::clamp(fill.amount, 0.0f, 1.0f);
  quads.clear();
  if (amount == 0) return;

  Corners corners(sprite);
  Vector2 from{0, 0}, to{1, 1};
  if (fill.method == SpriteFill::Method::Horizontal) {
    (fill.from.x < 0.5f ? to.x : from.x) = fill.from.x < 0.5f ? amount : 1 - amount;
  } else if (fill.method == SpriteFill::Method::Vertical) {
    (fill.from.y < 0.5f ? to.y : from.y) = fill.from.y < 0.5f ? amount : 1 - amount;
  } else {
    return RadialShape(quads, corners, place, fill, amount);
  }
  quads.push_back(corners.Box(PartOf(place, from, to), from, to));
}

}  // namespace tidewheel
