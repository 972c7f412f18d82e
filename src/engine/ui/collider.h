#pragma once

#include "engine/object/object.h"

namespace tidewheel {

// Lets an object of the world take the pointer, through the cameras that show it.
class Collider : public Component {
 public:
  enum class Shape { Box, Circle };
  BOOST_DESCRIBE_NESTED_ENUM(Shape, Box, Circle)

  // Around a point of the object's own plane; a circle is as wide as the size says.
  void Set(Shape value, Vector2 around, Vector2 whole) {
    shape = value;
    center = around;
    size = whole;
  }
  bool Hit(Vector2 local) const;

 private:
  Shape shape = Shape::Box;
  Vector2 center, size{1, 1};

  BOOST_DESCRIBE_CLASS(Collider, (Component), (), (), (shape, center, size))
};

}  // namespace tidewheel
