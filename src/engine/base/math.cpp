#include "engine/base/math.h"

#include <numbers>

namespace tidewheel {
namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

}  // namespace

Quaternion Quaternion::FromAxis(Vector3 axis, float degrees) {
  float length = axis.Length();
  if (length == 0) return {};
  float half = degrees * toRadians / 2, s = std::sin(half) / length;
  return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees) {
  return FromAxis({0, 1, 0}, degrees.y) * FromAxis({1, 0, 0}, degrees.x) * FromAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const {
  // The matrix of y * x * z, read back; at the poles, where y and z turn the same way, z is 0.
  float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
  Vector3 angles;
  angles.x = std::asin(sinX);
  if (std::abs(sinX) > 0.99999f) {
    angles.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
  } else {
    angles.y = std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y));
    angles.z = std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z));
  }
  auto positive = [](float radians) {
    float degrees = std::fmod(radians / toRadians + 360, 360.0f);
    return degrees >= 359.9999f ? 0 : degrees;
  };
  return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

Quaternion operator*(const Quaternion& a, const Quaternion& b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(const Quaternion& q, Vector3 v) { return Matrix::From({}, q, {1, 1, 1}).Point(v); }

Matrix Matrix::From(Vector3 p, const Quaternion& q, Vector3 s) {
  float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
  float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
  return {{(1 - 2 * (yy + zz)) * s.x, 2 * (xy - wz) * s.y, 2 * (xz + wy) * s.z, p.x,  //
           2 * (xy + wz) * s.x, (1 - 2 * (xx + zz)) * s.y, 2 * (yz - wx) * s.z, p.y,  //
           2 * (xz - wy) * s.x, 2 * (yz + wx) * s.y, (1 - 2 * (xx + yy)) * s.z, p.z}};
}

Matrix operator*(const Matrix& a, const Matrix& b) {
  Matrix out;
  for (int row = 0; row < 12; row += 4) {
    for (int column = 0; column < 4; ++column) {
      out.m[row + column] = a.m[row] * b.m[column] + a.m[row + 1] * b.m[4 + column] +
                            a.m[row + 2] * b.m[8 + column] + (column == 3 ? a.m[row + 3] : 0);
    }
  }
  return out;
}

Matrix Matrix::Inverse() const {
  float c0 = m[5] * m[10] - m[6] * m[9], c1 = m[6] * m[8] - m[4] * m[10], c2 = m[4] * m[9] - m[5] * m[8];
  float determinant = m[0] * c0 + m[1] * c1 + m[2] * c2;
  float f = determinant == 0 ? 0 : 1 / determinant;
  Matrix out;
  out.m = {c0 * f, (m[2] * m[9] - m[1] * m[10]) * f, (m[1] * m[6] - m[2] * m[5]) * f, 0,  //
           c1 * f, (m[0] * m[10] - m[2] * m[8]) * f, (m[2] * m[4] - m[0] * m[6]) * f, 0,  //
           c2 * f, (m[1] * m[8] - m[0] * m[9]) * f,  (m[0] * m[5] - m[1] * m[4]) * f, 0};
  for (int row = 0; row < 12; row += 4) {
    out.m[row + 3] = -(out.m[row] * m[3] + out.m[row + 1] * m[7] + out.m[row + 2] * m[11]);
  }
  return out;
}

}  // namespace tidewheel
