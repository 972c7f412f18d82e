#include "engine/ui/graphics/line.h"

#include <array>

#include "engine/ui/graphics/brush.h"

namespace tidewheel {
namespace {

constexpr float sharpest = 0.4f;  // where a corner would reach out too far, it is cut short

Vector2 Direction(Vector3 from, Vector3 to) {
  Vector2 way = (to - from).XY();
  float length = way.Length();
  return length > 0 ? way * (1 / length) : way;
}

}  // namespace

void Line::Draw(Brush& brush) {
  if (points.size() < 2) return;
  float length = 0, done = 0;
  for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();

  _corners.clear();
  Vector2 before = Direction(points[0], points[1]);
  // Across the line: its edges, and between them what is as wide as it says.
  std::array<Vertex, 4> last, next;
  const float half = width / 2, outer = half + softness;
  for (size_t i = 0; i < points.size(); ++i) {
    Vector2 after = i + 1 < points.size() ? Direction(points[i], points[i + 1]) : before;
    // Both parts of the line meet in the middle between their directions.
    Vector2 middle = Direction({}, before + after);
    Vector3 side =
        Vector2{-middle.y, middle.x} * (1 / std::max(middle.x * after.x + middle.y * after.y, sharpest));
    if (i > 0) done += (points[i] - points[i - 1]).Length();
    float part = length > 0 ? done / length : 0;
    Color32 shade = Lerp(startColor, endColor, part), clear = shade;
    clear.a = 0;
    next = {{{points[i] + side * outer, {part, 0}, clear},
             {points[i] + side * half, {part, 0}, shade},
             {points[i] - side * half, {part, 1}, shade},
             {points[i] - side * outer, {part, 1}, clear}}};
    for (size_t edge = 0; i > 0 && edge < 3; ++edge) {
      if (edge != 1 && softness <= 0) continue;
      _corners.insert(_corners.end(), {last[edge + 1], last[edge], next[edge], next[edge + 1]});
    }
    last = next;
    before = after;
  }
  brush.Draw(_corners, color, nullptr);
}

}  // namespace tidewheel
