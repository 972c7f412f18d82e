#pragma once

#include <vector>

#include "engine/base/pixels.h"
#include "engine/draw/sprite.h"
#include "engine/object/field.h"

namespace tidewheel {

// One colour, or several that flow into each other.
struct Gradient {
  std::vector<Color> colors;

  // From 0, the first, to 1, the last. White when there are none.
  Color At(float part) const;
};

// What surrounds a shape, softer the farther it is: a number is its size.
struct ShapeShade {
  float size = 0;  // how far it reaches
  Color color;
  Vector2 at;  // moved away from the shape
};

// The edge of a shape: a number is its width. Without colours of its own it takes the shape's, lit from
// above.
struct ShapeRim {
  float width = 0;
  Gradient fill;
};

// One shape of a drawn picture: a box with round corners, up to a circle. Lengths are canvas units. The order
// of the members is that of painting.
struct Shape {
  Sprite::Border inset;  // from the picture's edges and the room for shades; one number is all four
  float radius = 0;      // as much as fits
  int points = 0;        // instead of a box, a star with as many points
  int rays = 0;          // or as many rays from the middle
  ShapeShade shadow{0, {0, 0, 0, 0.45f}, {0, -3}};
  ShapeShade glow{0, {1, 0.85f, 0.35f, 0.9f}, {}};
  float lip = 0;  // how high it stands out: its front side, seen below it
  ShapeRim rim;
  Gradient fill;         // from the top down
  bool outward = false;  // or from the middle to the edges
  float hollow = 0;      // how far the rim throws a shadow on it, as if it lay deeper
  float gloss = 0;       // light on its upper half, up to 1
};

// A picture that is drawn, not stored:
//
//   {"size": [160, 72], "shape": {"fill": ["#ffd94a", "#f5871f"], "radius": 24, "rim": 3, "lip": 6,
//                              "gloss": 0.5}}
//
// "shape" may be a list; each covers those before it. Sliced, its corners keep their form.
struct DrawnPicture {
  static constexpr float pixels = 2;  // for each unit, so that it is sharp on large screens too

  Vector2 size{64, 64};  // with the room for shades
  std::vector<Shape> shape;

  Pixels Paint() const;
  // In its pixels: what must not be stretched.
  Sprite::Border Border() const;

 private:
  Sprite::Border EdgesOf(const Shape& one) const;
};

template <>
struct Field<Gradient> {
  static void Read(Gradient& field, const Json& value, FieldReader& reader);
};
template <>
struct Field<ShapeShade> {
  static void Read(ShapeShade& field, const Json& value, FieldReader& reader);
};
template <>
struct Field<ShapeRim> {
  static void Read(ShapeRim& field, const Json& value, FieldReader& reader);
};
template <>
struct Field<Sprite::Border> {
  static void Read(Sprite::Border& field, const Json& value, FieldReader& reader);
};

template <>
struct Field<std::vector<Shape>> {
  static void Read(std::vector<Shape>& field, const Json& value, FieldReader& reader);
};

BOOST_DESCRIBE_STRUCT(ShapeShade, (), (size, color, at))
BOOST_DESCRIBE_STRUCT(ShapeRim, (), (width, fill))
BOOST_DESCRIBE_STRUCT(Shape, (),
                      (inset, radius, points, rays, shadow, glow, lip, rim, fill, outward, hollow, gloss))
BOOST_DESCRIBE_STRUCT(DrawnPicture, (), (size, shape))

}  // namespace tidewheel
