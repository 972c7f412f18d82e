/*
 * Builds a strip of quads along the points, one for each stretch, with neighbours sharing their
 * corners so that bends have no gaps.
 */
#include "engine/ui/line.h"

#include "engine/ui/brush.h"

namespace tidewheel {
namespace {

constexpr float sharpest = 0.4f;  // where a corner would reach out too far, it is cut short

Vector2 Direction(Vector3 from, Vector3 to) {
  Vector2 way = (to - from).XY();
  float length = way.Length();
  // Two points at one place give a zero vector instead of a division by 0.
  return length > 0 ? way * (1 / length) : way;
}

}  // namespace

void Line::Draw(Brush& brush) {
  if (points.size() < 2) return;
  float length = 0, done = 0;
  for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();

  _corners.clear();
  // The first point has nothing before it, so its end is cut square.
  Vector2 before = Direction(points[0], points[1]);
  Vertex left, right;
  for (size_t i = 0; i < points.size(); ++i) {
    Vector2 after = i + 1 < points.size() ? Direction(points[i], points[i + 1]) : before;
    // Both parts of the line meet in the middle between their directions.
    Vector2 middle = Direction({}, before + after);
    // The sharper the bend, the farther out its corners lie: at 90 degrees width / 2 / 0.71, and
    // at most width / 2 / 0.4.
    float reach = width / 2 / std::max(middle.x * after.x + middle.y * after.y, sharpest);
    Vector3 side = Vector2{-middle.y, middle.x} * reach;
    if (i > 0) done += (points[i] - points[i - 1]).Length();
    float part = length > 0 ? done / length : 0;
    Color32 shade = Lerp(startColor, endColor, part);
    Vertex nextLeft{points[i] + side, {part, 0}, shade}, nextRight{points[i] - side, {part, 1}, shade};
    if (i > 0) _corners.insert(_corners.end(), {right, left, nextLeft, nextRight});
    left = nextLeft;
    right = nextRight;
    before = after;
  }
  brush.Draw(_corners, color, nullptr);
}

}  // namespace tidewheel
