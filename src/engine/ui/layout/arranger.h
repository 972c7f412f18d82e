#pragma once

#include <span>

#include "engine/object/object.h"

namespace tidewheel {

enum class Axis { X, Y };
inline float& Along(Vector2& vector, Axis axis) { return axis == Axis::X ? vector.x : vector.y; }
inline float Along(const Vector2& vector, Axis axis) { return axis == Axis::X ? vector.x : vector.y; }

// A component that decides about places or sizes on a canvas. It is asked in each frame, after the canvases
// have taken their sizes and before anything is drawn: so nobody needs to say that something has changed.
class Arranger : public Component {
 public:
  // From the innermost out: how much room is needed. Widths are settled before heights: texts wrap.
  virtual void Measure(Axis axis) {}
  // Then from the outermost in: what lies where.
  virtual void Arrange(Axis axis) = 0;

  // Those of a tree, in its order.
  static void Run(std::span<Arranger* const> arrangers);
  // Arranges an object and all below it now, for code that can't wait until the frame is drawn.
  static void RunIn(const Object& object);

 private:
  BOOST_DESCRIBE_CLASS(Arranger, (Component), (), (), ())
};

}  // namespace tidewheel
