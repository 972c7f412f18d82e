/*
 * Converts points between the world, parts of a view and pixels, with or without an eye. ToScreen
 * and ToWorld add only the pixels to ToView and FromView, which undo each other because both use
 * SizeAt. GetProjection describes the same picture as a matrix, so a change to how the eye sees
 * has to be made in both places.
 */
#include "engine/ui/cameras/view.h"

#include <numbers>

namespace tidewheel {
namespace {

constexpr float depth = 10'000;   // how far cameras see, before and behind them
constexpr float nearest = 0.01f;  // what is nearer to an eye is not seen: a part of its distance

float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
Vector3 AxisOf(const Matrix& place, int column) {
  return {place.m[column], place.m[4 + column], place.m[8 + column]};
}

}  // namespace

// With an eye of 10, a depth of 10 is seen at half size and one of -5 at double. The lower bound
// stops the growth at 100 times, also for what lies behind the eye.
float View::SizeAt(float z) const { return eye > 0 ? eye / std::max(eye + z, eye * nearest) : 1; }

Vector3 View::ToView(Vector3 world) const {
  Vector3 seen = place.Inverse().Point(world);
  Vector2 at = seen.XY() * SizeAt(seen.z);
  return {(at.x / half.x + 1) / 2, (at.y / half.y + 1) / 2, seen.z};
}

Vector3 View::FromView(Vector3 part) const {
  Vector2 at = Vector2{(part.x * 2 - 1) * half.x, (part.y * 2 - 1) * half.y} * (1 / SizeAt(part.z));
  return place.Point({at.x, at.y, part.z});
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
  Vector3 x = AxisOf(plane, 0), y = AxisOf(plane, 1), normal = Cross(x, y);
  // The ray through that point of the screen, for each unit of depth.
  Vector3 start = ToWorld(screen);
  Vector3 ray = eye > 0 ? (start - place.Point({0, 0, -eye})) * (1 / eye) : AxisOf(place, 2);
  float slope = Dot(ray, normal), area = Dot(normal, normal);
  // This also catches an object scaled to nothing: both sides are then 0.
  if (slope * slope <= area * 1e-6f) return std::nullopt;
  // Where it meets the plane, from the object's middle.
  Vector3 from = start - AxisOf(plane, 3);
  float behind = -Dot(from, normal) / slope;
  // With an eye of 10, hits at a depth of -9.9 or less are too near the eye or behind it.
  if (eye > 0 && behind <= eye * (nearest - 1)) return std::nullopt;
  Vector3 hit = from + ray * behind;
  // This holds for scaled and slanted axes too. For a hit of 3x + 2y, Cross(hit, y) is 3 times the
  // normal, and dividing by area leaves 3.
  return Vector2{Dot(Cross(hit, y), normal) / area, Dot(Cross(x, hit), normal) / area};
}

Rect View::ToScreen(const Object& object) const {
  Rect box = object.LocalRect();
  float left = INFINITY, bottom = INFINITY, right = -INFINITY, top = -INFINITY;
  // When the object is turned, any corner can be the outermost.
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
  if (eye > 0) {
    // The whole angle from bottom to top: a half.y equal to eye gives 90 degrees.
    float degrees = std::atan(half.y / eye) * 360 / std::numbers::pi_v<float>;
    // The projection looks from the origin, so everything is moved away by the eye's distance.
    return Projection::Perspective(degrees, half.x / half.y, eye * nearest, depth) *
           (Matrix::From({0, 0, eye}, {}, {1, 1, 1}) * place.Inverse());
  }
  return Projection::Orthographic(half.y, half.x / half.y, -depth, depth) * place.Inverse();
}

}  // namespace tidewheel
