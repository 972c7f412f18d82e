#include <cmath>
#include <numbers>

#include "engine/content/shape.h"

namespace tidewheel {
namespace {

constexpr float scale = DrawnPicture::pixels;

// White at 1, black at -1.
Color Lit(Color color, float light) {
  float target = light > 0 ? 1 : 0;
  return Lerp(color, {target, target, target, color.a}, std::abs(light));
}

// How much of a pixel lies within an edge, from its distance to that; inside, it is below 0.
float Cover(float distance) { return std::clamp(0.5f - distance, 0.0f, 1.0f); }
// The same for an edge that is `size` wide to each side, without a visible beginning or end.
float SoftCover(float distance, float size) {
  float t = std::clamp(0.5f - distance / (2 * size), 0.0f, 1.0f);
  return t * t * t * (t * (t * 6 - 15) + 10);
}

// A colour times its alpha.
struct Tone {
  float r = 0, g = 0, b = 0, a = 0;

  Tone() = default;
  Tone(Color color, float cover)
      : r(color.r * color.a * cover),
        g(color.g * color.a * cover),
        b(color.b * color.a * cover),
        a(color.a * cover) {}

  void Add(const Tone& beside) { r += beside.r, g += beside.g, b += beside.b, a += beside.a; }
  void Cover(const Tone& above) {
    float rest = 1 - above.a;
    r = r * rest + above.r, g = g * rest + above.g, b = b * rest + above.b, a = a * rest + above.a;
  }
};

// With round corners, in pixels from the picture's upper left corner; or a star in there.
struct Box {
  Box(float left, float top, float right, float bottom, float corners, int points = 0)
      : left(left),
        top(top),
        right(right),
        bottom(bottom),
        radius(std::clamp(corners, 0.0f, std::max(0.0f, Reach()))),
        points(points) {}

  Box Within(float by) const {
    if (points == 0) return {left + by, top + by, right - by, bottom - by, radius - by};
    Box star = *this;
    star.within += by;
    return star;
  }
  Vector2 Middle() const { return {(left + right) / 2, (top + bottom) / 2}; }
  float Reach() const { return std::min(right - left, bottom - top) / 2; }
  // From 0 at the top to 1 at the bottom.
  float Down(float y) const { return std::clamp((y - top) / std::max(1.0f, bottom - top), 0.0f, 1.0f); }
  float Distance(float x, float y) const {
    if (points > 0) return StarDistance(x, y) + within;
    Vector2 middle = Middle();
    float beyondX = std::abs(x - middle.x) - (right - left) / 2 + radius;
    float beyondY = std::abs(y - middle.y) - (bottom - top) / 2 + radius;
    float beyond = beyondX > 0 && beyondY > 0 ? std::sqrt(beyondX * beyondX + beyondY * beyondY)
                                              : std::max(beyondX, beyondY);
    return beyond - radius;
  }
  float StarDistance(float x, float y) const {
    constexpr float sharpness = 0.52f;  // of the points: half the angle between their sides and their middle
    Vector2 at = Vector2{x, y} - Middle();
    // All points fold into half of one, which lies on the x axis.
    float sector = std::numbers::pi_v<float> / static_cast<float>(points);
    float turns = std::atan2(at.x, -at.y) / (2 * sector);
    float angle = std::abs(turns - std::round(turns)) * 2 * sector;
    Vector2 folded = Vector2{std::cos(angle), std::sin(angle)} * at.Length();
    // Its side goes from the tip to the middle line between two points.
    Vector2 tip{Reach() - radius / std::sin(sharpness), 0}, side{-std::cos(sharpness), std::sin(sharpness)};
    float length = tip.x * std::sin(sector) / std::sin(sector + sharpness);
    Vector2 from = folded - tip;
    float along = std::clamp(from.x * side.x + from.y * side.y, 0.0f, length);
    float distance = (from - side * along).Length();
    return (from.x * side.y - from.y * side.x > 0 ? distance : -distance) - radius;
  }

  float left, top, right, bottom, radius;
  int points;
  float within = 0;  // how far the star's edge lies further in
};

// One row of pixels of a box: what is the same for all of them, and then each.
class BoxRow {
 public:
  BoxRow(const Shape& shape, const Box& box, float y)
      : _shape(shape),
        _y(y),
        _box(box),
        _face(box.left, box.top, box.right, box.bottom - shape.lip * scale, box.radius, box.points),
        _inner(_face.Within(shape.rim.width * scale)),
        _light(_inner.left, _inner.top, _inner.right, _inner.Middle().y, _inner.radius),
        _fill(shape.fill.At(_inner.Down(y))) {
    float down = _face.Down(y);
    _rim = shape.rim.fill.colors.empty() ? Lit(shape.fill.At(down), Lerp(0.65f, -0.25f, down))
                                         : shape.rim.fill.At(down);
    _front = Lit(shape.fill.At(1), -0.45f);
    _gloss = {1, 1, 1, shape.gloss * Lerp(0.7f, 0.15f, _light.Down(y))};
  }

  Tone At(float x) const {
    Tone tone;
    for (const ShapeShade* shade : {&_shape.shadow, &_shape.glow}) {
      if (shade->size <= 0) continue;
      float distance = _box.Distance(x - shade->at.x * scale, _y + shade->at.y * scale);
      tone.Cover({shade->color, SoftCover(distance, shade->size * scale)});
    }
    if (_shape.lip > 0) tone.Cover({_front, Cover(_box.Distance(x, _y))});

    float whole = Cover(_face.Distance(x, _y));
    if (whole == 0) return tone;
    float inside = _shape.rim.width > 0 ? Cover(_inner.Distance(x, _y)) : whole;
    Color fill =
        _shape.outward ? _shape.fill.At((Vector2{x, _y} - _inner.Middle()).Length() / _inner.Reach()) : _fill;
    Tone face(_rim, whole - inside);
    face.Add({fill, inside});
    tone.Cover(face);
    if (_shape.hollow > 0) tone.Cover({{0, 0, 0, 0.6f}, inside * Shadow(x)});
    if (_shape.gloss > 0) tone.Cover({_gloss, inside * Cover(_light.Distance(x, _y))});
    return tone;
  }

 private:
  // What the rim throws on the fill: most from above.
  float Shadow(float x) const {
    float size = _shape.hollow * scale, side = size * 0.5f;
    Box from(_inner.left - side, _inner.top, _inner.right + side, _inner.bottom + side, _inner.radius + side);
    float near = std::clamp(1 + from.Distance(x, _y) / size, 0.0f, 1.0f);
    return near * near;
  }

  const Shape& _shape;
  float _y;
  Box _box, _face, _inner, _light;
  Color _fill, _rim, _front, _gloss;
};

// Lays one row of a box over what is there.
void PaintBox(const Shape& shape, const Box& box, float y, std::vector<Tone>& row) {
  BoxRow painted(shape, box, y);
  // Between the sides and all that they do, a row is the same everywhere.
  float side = box.radius + 2 +
               scale * std::max({shape.rim.width + 1.5f * shape.hollow,
                                 shape.shadow.size + std::abs(shape.shadow.at.x),
                                 shape.glow.size + std::abs(shape.glow.at.x)});
  float from = shape.outward || box.points > 0 ? box.right : box.left + side, to = box.right - side;
  Tone tone;
  for (size_t column = 0; column < row.size(); ++column) {
    float x = static_cast<float>(column) + 0.5f;
    if (x - 1 < from || x > to) tone = painted.At(x);
    row[column].Cover(tone);
  }
}

void PaintRays(const Shape& shape, const Box& box, float y, std::vector<Tone>& row) {
  float sector = 2 * std::numbers::pi_v<float> / static_cast<float>(shape.rays);
  for (size_t column = 0; column < row.size(); ++column) {
    Vector2 at = Vector2{static_cast<float>(column) + 0.5f, y} - box.Middle();
    float distance = at.Length();
    if (distance > box.Reach()) continue;
    float turns = std::atan2(at.x, -at.y) / sector;
    float fromRay = std::abs(turns - std::round(turns)) * sector;
    row[column].Cover({shape.fill.At(distance / box.Reach()), Cover((fromRay - sector / 4) * distance)});
  }
}

}  // namespace

Pixels DrawnPicture::Paint() const {
  Pixels picture{static_cast<int>(size.x * scale), static_cast<int>(size.y * scale), {}};
  std::vector<Box> boxes;
  for (const Shape& each : shape) {
    Sprite::Border edges = EdgesOf(each);
    boxes.emplace_back(edges.left * scale, edges.top * scale, (size.x - edges.right) * scale,
                       (size.y - edges.bottom) * scale, each.radius * scale, each.points);
  }
  picture.rgba.reserve(size_t{4} * picture.width * picture.height);
  std::vector<Tone> row;
  for (int line = 0; line < picture.height; ++line) {
    row.assign(picture.width, {});
    for (size_t i = 0; i < shape.size(); ++i) {
      (shape[i].rays > 0 ? PaintRays : PaintBox)(shape[i], boxes[i], static_cast<float>(line) + 0.5f, row);
    }
    for (const Tone& tone : row) {
      float bright = tone.a > 0 ? 255 / tone.a : 0;
      for (float part : {tone.r * bright, tone.g * bright, tone.b * bright, tone.a * 255})
        picture.rgba.push_back(static_cast<uint8_t>(std::min(part, 255.0f) + 0.5f));
    }
  }
  return picture;
}

}  // namespace tidewheel
