#pragma once

#include <algorithm>
#include <array>
#include <cmath>

namespace tidewheel {

struct Vector2 {
  float x = 0, y = 0;

  friend bool operator==(const Vector2&, const Vector2&) = default;
  friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
  friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  Vector3() = default;
  constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vector3(Vector2 v) : x(v.x), y(v.y) {}

  friend bool operator==(const Vector3&, const Vector3&) = default;
  friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vector3 operator*(Vector3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  friend Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  Vector2 XY() const { return {x, y}; }
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  friend bool operator==(const Color&, const Color&) = default;
  friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A rectangle by its lower left corner; y grows upwards.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  friend bool operator==(const Rect&, const Rect&) = default;
  Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
};

// A rotation. Angles are degrees about x, y and z, applied in the order z, x, y.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  friend bool operator==(const Quaternion&, const Quaternion&) = default;
  static Quaternion FromAngles(Vector3 degrees);
  static Quaternion FromAxis(Vector3 axis, float degrees);
  Vector3 Angles() const;  // each from 0 up to 360
  Quaternion Inverse() const { return {-x, -y, -z, w}; }
  friend Quaternion operator*(const Quaternion& a, const Quaternion& b);
  friend Vector3 operator*(const Quaternion& q, Vector3 v);
};

// An affine transform: three rows of rotation and scale, each with its translation last.
struct Matrix {
  std::array<float, 12> m = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

  static Matrix From(Vector3 position, const Quaternion& rotation, Vector3 scale);
  friend Matrix operator*(const Matrix& a, const Matrix& b);
  Vector3 Point(Vector3 p) const {
    return {m[0] * p.x + m[1] * p.y + m[2] * p.z + m[3], m[4] * p.x + m[5] * p.y + m[6] * p.z + m[7],
            m[8] * p.x + m[9] * p.y + m[10] * p.z + m[11]};
  }
  // Of what a scale of 0 has flattened, it brings back the directions that are left; those that vanished stay
  // 0.
  Matrix Inverse() const;
};

inline float Lerp(float from, float to, float t) { return from + (to - from) * t; }
inline Color Lerp(Color from, Color to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

}  // namespace tidewheel
