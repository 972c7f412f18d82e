#include "engine/base/math.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

void ExpectNear(Vector3 a, Vector3 b, float distance) {
  EXPECT_LE((a - b).Length(), distance)
      << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' ' << b.z;
}

TEST(Quaternion, AnglesComeBack) {
  for (float x : {0.f, 30.f, 89.f, 271.f, 330.f}) {
    for (float y : {0.f, 45.f, 180.f, 300.f}) {
      for (float z : {0.f, 10.f, 200.f, 359.f}) {
        ExpectNear(Quaternion::FromAngles({x, y, z}).Angles(), {x, y, z}, 0.02f);
      }
    }
  }
}

// At the poles many angles say the same, so the rotation is compared. Angles stay within a turn.
TEST(Quaternion, AnglesGiveTheSameRotation) {
  for (float x : {-90.f, -89.9f, 89.7f, 89.95f, 90.f, 91.f, 180.f, 400.f}) {
    for (float y : {0.f, 70.f, -100.f}) {
      for (float z : {0.f, 20.f, 270.f}) {
        Quaternion rotation = Quaternion::FromAngles({x, y, z});
        Vector3 angles = rotation.Angles();
        for (float angle : {angles.x, angles.y, angles.z}) EXPECT_TRUE(angle >= 0 && angle < 360) << angle;
        for (Vector3 axis : {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1)}) {
          SCOPED_TRACE(testing::Message() << x << ' ' << y << ' ' << z);
          ExpectNear(Quaternion::FromAngles(angles) * axis, rotation * axis, 0.001f);
        }
      }
    }
  }
}

TEST(Quaternion, TurnsAsItsAnglesSay) {
  struct {
    Vector3 angles, from, to;
  } cases[] = {
      {{0, 0, 90}, {1, 0, 0}, {0, 1, 0}},
      {{0, 90, 0}, {1, 0, 0}, {0, 0, -1}},
      {{90, 0, 0}, {0, 1, 0}, {0, 0, 1}},
      {{90, 0, 90}, {1, 0, 0}, {0, 0, 1}},  // about z first, then about x
      {{0, 90, 90}, {0, 1, 0}, {0, 0, 1}},  // about z first, then about y
  };
  for (auto& c : cases) {
    Quaternion rotation = Quaternion::FromAngles(c.angles);
    ExpectNear(rotation * c.from, c.to, 1e-6f);
    ExpectNear(rotation.Inverse() * c.to, c.from, 1e-6f);
  }
}

TEST(Matrix, InverseBringsPointsBack) {
  Matrix parent = Matrix::From({5, -3, 2}, Quaternion::FromAngles({20, 40, 60}), {2, 0.5, 3});
  Matrix child = parent * Matrix::From({1, 2, 3}, Quaternion::FromAngles({0, 0, 45}), {1, -1, 0.1});
  ExpectNear(child.Inverse().Point(child.Point({7, 8, 9})), {7, 8, 9}, 1e-3f);
}

// What a scale of 0 has flattened can't come back, all else does: a picture without depth still finds its
// taps.
TEST(Matrix, InverseOfAFlatOneKeepsWhatIsLeft) {
  Quaternion turned = Quaternion::FromAngles({20, 40, 60});
  struct {
    Vector3 scale, back;
  } cases[] = {
      {{2, 3, 0}, {7, 8, 0}}, {{0, 3, 2}, {0, 8, 9}}, {{0, 0, 4}, {0, 0, 9}}, {{0, 0, 0}, {0, 0, 0}}};
  for (auto& c : cases) {
    Matrix flat = Matrix::From({5, -3, 2}, turned, c.scale);
    ExpectNear(flat.Inverse().Point(flat.Point({7, 8, 9})), c.back, 1e-4f);

    // The same within a turned child, whose own axes all still have a length.
    Matrix inner = flat * Matrix::From({}, Quaternion::FromAngles({30, 50, 70}), {1, 1, 1});
    Vector3 seen = inner.Point({7, 8, 9});
    ExpectNear(inner.Point(inner.Inverse().Point(seen)), seen, 1e-4f);
  }
}

}  // namespace
}  // namespace tidewheel
