#pragma once

#include <array>

#include "engine/base/math.h"

namespace tidewheel {

// What a camera does to points: x and y go from -1 to 1, left to right and bottom to top of its view, z from
// -1 (near) to 1 (far). A camera looks along its own z axis.
struct Projection {
  std::array<float, 16> m = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};  // row after row

  // `aspect` is the view's width divided by its height.
  static Projection Orthographic(float halfHeight, float aspect, float near, float far);
  static Projection Perspective(float degrees, float aspect, float near, float far);

  // The same camera somewhere in the world: `toCamera` is the inverse of its own placement.
  friend Projection operator*(const Projection& camera, const Matrix& toCamera);

  Vector3 Point(Vector3 p) const;
  // Takes points of the view back to where they were.
  Projection Inverse() const;
};

}  // namespace tidewheel
