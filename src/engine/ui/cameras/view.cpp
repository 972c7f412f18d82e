#include "engine/ui/cameras/view.h"

namespace tidewheel {
namespace {

constexpr float depth = 10'000;  // how far cameras see, before and behind them

float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
Vector3 AxisOf(const Matrix& place, int column) {
  return {place.m[column], place.m[4 + column], place.m[8 + column]};
}

}  // namespace

Vector3 View::ToView(Vector3 world) const {
  Vector3 seen = place.Inverse().Point(world);
  return {(seen.x / half.x + 1) / 2, (seen.y / half.y + 1) / 2, seen.z};
}

Vector3 View::FromView(Vector3 part) const {
  return place.Point({(part.x * 2 - 1) * half.x, (part.y * 2 - 1) * half.y, part.z});
}

Vector3 View::ToScreen(Vector3 world) const {
  Vector3 part = ToView(world);
  return {pixels.x + part.x * pixels.width, pixels.y + part.y * pixels.height, part.z};
}

Vector3 View::ToWorld(Vector3 screen) const {
  return FromView({(screen.x - pixels.x) / pixels.width, (screen.y - pixels.y) / pixels.height, screen.z});
}

std::optional<Vector2> View::ToLocal(Vector2 screen, const Object& object) const {
  const Matrix& plane = object.ToWorld();
  Vector3 x = AxisOf(plane, 0), y = AxisOf(plane, 1), normal = Cross(x, y), ray = AxisOf(place, 2);
  float slope = Dot(ray, normal), area = Dot(normal, normal);
  if (slope * slope <= area * 1e-6f) return std::nullopt;
  // Where the ray through that point of the screen meets the plane, from the object's middle.
  Vector3 from = ToWorld(screen) - AxisOf(plane, 3);
  Vector3 hit = from - ray * (Dot(from, normal) / slope);
  return Vector2{Dot(Cross(hit, y), normal) / area, Dot(Cross(x, hit), normal) / area};
}

Rect View::ToScreen(const Object& object) const {
  Rect box = object.LocalRect();
  float left = INFINITY, bottom = INFINITY, right = -INFINITY, top = -INFINITY;
  for (Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 0}, Vector2{1, 1}}) {
    Vector3 at = ToScreen(object.PointToWorld({box.x + corner.x * box.width, box.y + corner.y * box.height}));
    left = std::min(left, at.x);
    right = std::max(right, at.x);
    bottom = std::min(bottom, at.y);
    top = std::max(top, at.y);
  }
  return {left, bottom, right - left, top - bottom};
}

Projection View::GetProjection() const {
  return Projection::Orthographic(half.y, half.x / half.y, -depth, depth) * place.Inverse();
}

}  // namespace tidewheel
