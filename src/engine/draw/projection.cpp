/*
 * Builds the 4 × 4 matrices of cameras, moves them into the world, and takes points through them
 * and back. Matrices lie row after row and are applied to columns, so the first one applied stands
 * on the right. Point divides by the fourth row, which makes one method serve both kinds of
 * camera.
 */
#include "engine/draw/projection.h"

#include <numbers>
#include <utility>

namespace tidewheel {

Projection Projection::Orthographic(float halfHeight, float aspect, float near, float far) {
  Projection p;
  p.m[0] = 1 / (halfHeight * aspect);
  p.m[5] = 1 / halfHeight;
  p.m[10] = 2 / (far - near);
  p.m[11] = -(far + near) / (far - near);
  return p;
}

Projection Projection::Perspective(float degrees, float aspect, float near, float far) {
  // Half of the whole vertical angle, in radians: 90 degrees give the tangent of 45, a scale of 1.
  float scale = 1 / std::tan(degrees * std::numbers::pi_v<float> / 360);
  Projection p;
  p.m[0] = scale / aspect;
  p.m[5] = scale;
  p.m[10] = (far + near) / (far - near);
  p.m[11] = -2 * far * near / (far - near);
  // The divisor becomes z itself, so far things shrink. With near 1 and far 3, z = 1 gives (2 - 3)
  // / 1 = -1 and z = 3 gives (6 - 3) / 3 = 1. `near` must be above 0.
  p.m[14] = 1;
  p.m[15] = 0;
  return p;
}

Projection operator*(const Projection& camera, const Matrix& toCamera) {
  Projection result;
  for (int row = 0; row < 4; row++) {
    const float* c = &camera.m[row * 4];
    for (int column = 0; column < 4; column++) {
      const float* t = &toCamera.m[column];
      // `toCamera` has three rows; its fourth counts as 0, 0, 0, 1, which adds c[3] to the last
      // column alone.
      result.m[row * 4 + column] = c[0] * t[0] + c[1] * t[4] + c[2] * t[8] + (column == 3 ? c[3] : 0);
    }
  }
  return result;
}

Vector3 Projection::Point(Vector3 p) const {
  auto row = [&](int r) { return m[r * 4] * p.x + m[r * 4 + 1] * p.y + m[r * 4 + 2] * p.z + m[r * 4 + 3]; };
  return Vector3(row(0), row(1), row(2)) * (1 / row(3));
}

// By Gauss and Jordan, with the largest pivot of each column.
Projection Projection::Inverse() const {
  std::array<float, 16> from = m;
  Projection result;
  std::array<float, 16>& to = result.m;
  for (int column = 0; column < 4; column++) {
    int pivot = column;
    for (int row = column + 1; row < 4; row++) {
      if (std::abs(from[row * 4 + column]) > std::abs(from[pivot * 4 + column])) pivot = row;
    }
    float scale = 1 / from[pivot * 4 + column];
    for (int i = 0; i < 4; i++) {
      std::swap(from[pivot * 4 + i], from[column * 4 + i]);
      std::swap(to[pivot * 4 + i], to[column * 4 + i]);
      from[column * 4 + i] *= scale;
      to[column * 4 + i] *= scale;
    }
    for (int row = 0; row < 4; row++) {
      if (row == column) continue;
      // Copied first, since the loop turns this very cell to 0 before it is done with the row.
      float factor = from[row * 4 + column];
      for (int i = 0; i < 4; i++) {
        from[row * 4 + i] -= factor * from[column * 4 + i];
        to[row * 4 + i] -= factor * to[column * 4 + i];
      }
    }
  }
  return result;
}

}  // namespace tidewheel
