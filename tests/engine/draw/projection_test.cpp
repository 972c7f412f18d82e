/*
 * Sends points through an orthographic and a perspective projection, alone and behind the inverse
 * of a camera matrix, and checks that the inverse projection leads back to them.
 */
#include "engine/draw/projection.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

TEST(Projection, PutsPointsWhereTheCameraSeesThem) {
  Matrix camera = Matrix::From({10, 20, -5}, Quaternion::FromAngles({0, 90, 0}), {1, 1, 1});
  Projection flat = Projection::Orthographic(3.6f, 16 / 9.0f, 1, 11);
  // At depth 2 this sees 2 up and 4 to the side; the last case lies 2 to the right there, hence
  // 0.5.
  Projection deep = Projection::Perspective(90, 2, 1, 11);
  struct {
    Projection projection;
    Vector3 point, seen;
  } cases[] = {
      {flat, {6.4f, 3.6f, 1}, {1, 1, -1}},
      {flat, {-6.4f, 0, 11}, {-1, 0, 1}},
      {deep, {2, 1, 1}, {1, 1, -1}},
      {deep, {-11, -11, 11}, {-0.5f, -1, 1}},
      // Turned about y, the camera looks along x and has -z on its right.
      {flat * camera.Inverse(), {16, 23.6f, -11.4f}, {1, 1, 0}},
      {deep * camera.Inverse(), {12, 20, -7}, {0.5f, 0, 0.1f}},
  };
  for (auto& c : cases) {
    Vector3 seen = c.projection.Point(c.point);
    EXPECT_NEAR((seen - c.seen).Length(), 0, 1e-5f)
        << &c - cases << ": " << seen.x << ' ' << seen.y << ' ' << seen.z;
    EXPECT_NEAR((c.projection.Inverse().Point(seen) - c.point).Length(), 0, 1e-3f) << &c - cases;
  }
}

}  // namespace
}  // namespace tidewheel
