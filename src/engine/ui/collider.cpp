/*
 * Tests a point against a circle or box by doubled distances, so edges count as hits.
 */
#include "engine/ui/collider.h"

namespace tidewheel {

bool Collider::Hit(Vector2 local) const {
  Vector2 from = local - center;
  if (shape == Shape::Circle) return from.Length() * 2 <= size.x;
  return std::abs(from.x) * 2 <= size.x && std::abs(from.y) * 2 <= size.y;
}

}  // namespace tidewheel
