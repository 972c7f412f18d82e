#include "engine/base/math.h"

#include <numbers>
#include <numeric>

namespace tidewheel {
namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

// A matrix without its translation, row by row.
using Axes = std::array<float, 9>;

// The inverse times the determinant.
Axes Adjugate(const Axes& m) {
  return {m[4] * m[8] - m[5] * m[7], m[2] * m[7] - m[1] * m[8], m[1] * m[5] - m[2] * m[4],
          m[5] * m[6] - m[3] * m[8], m[0] * m[8] - m[2] * m[6], m[2] * m[3] - m[0] * m[5],
          m[3] * m[7] - m[4] * m[6], m[1] * m[6] - m[0] * m[7], m[0] * m[4] - m[1] * m[3]};
}

float Determinant(const Axes& m, const Axes& adjugate) {
  return m[0] * adjugate[0] + m[1] * adjugate[3] + m[2] * adjugate[6];
}

float Length(const Axes& m) { return std::sqrt(std::inner_product(m.begin(), m.end(), m.begin(), 0.0f)); }

// a + b * scale, b turned over where `turned`.
Axes Add(const Axes& a, const Axes& b, float scale, bool turned = false) {
  Axes out;
  for (int i = 0; i < 9; ++i) out[i] = a[i] + b[turned ? i % 3 * 3 + i / 3 : i] * scale;
  return out;
}

Axes Invert(const Axes& m) {
  constexpr float rounding = 1e-6f;
  Axes adjugate = Adjugate(m);
  float determinant = Determinant(m, adjugate), volume = 1;
  for (int i = 0; i < 3; ++i) volume *= Vector3(m[i], m[i + 3], m[i + 6]).Length();
  if (std::abs(determinant) > volume * rounding) return Add({}, adjugate, 1 / determinant);

  // Flattened to a plane: the adjugate holds the normals of that plane and of what fell into it. With them in
  // the lost direction there is an inverse, and they are taken out of it again.
  float size = Length(m), area = Length(adjugate);
  if (area > size * size * rounding) {
    Axes lost = Add({}, adjugate, 1 / area), whole = Add(m, lost, 1, true), inverse = Adjugate(whole);
    return Add(Add({}, inverse, 1 / Determinant(whole, inverse)), lost, -1);
  }
  // To a line, or to a point.
  return size > 0 ? Add({}, m, 1 / (size * size), true) : Axes{};
}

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
  float sinX = 2 * (w * x - y * z), sinY = 2 * (x * z + w * y), cosY = 1 - 2 * (x * x + y * y);
  float cosX = std::hypot(sinY, cosY);  // which those two still contain
  Vector3 angles;
  angles.x = std::atan2(sinX, cosX);
  if (cosX < 0.0003f) {
    angles.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
  } else {
    angles.y = std::atan2(sinY, cosY);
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
  Axes inverse = Invert({m[0], m[1], m[2], m[4], m[5], m[6], m[8], m[9], m[10]});
  Matrix out;
  for (int row = 0; row < 3; ++row) {
    const float* from = &inverse[row * 3];
    float* to = &out.m[row * 4];
    std::copy(from, from + 3, to);
    to[3] = -(from[0] * m[3] + from[1] * m[7] + from[2] * m[11]);
  }
  return out;
}

}  // namespace tidewheel
