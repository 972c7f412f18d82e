#include "fishing/game/spawn_tables.h"

namespace tidewheel::fishing {

std::deque<Ref<Fish>> DrawUniqueFish(std::vector<FishGenerateData> table) {
  // By insertion: the library's sorts need a comparison that sticks to what it has said.
  auto goesBefore = [](const FishGenerateData& a, const FishGenerateData& b) {
    const int64_t drawn = Random::Int(0, a.Weight);
    return drawn >= Random::Int(0, b.Weight);
  };
  for (size_t next = 1; next < table.size(); ++next) {
    for (size_t i = next; i > 0 && goesBefore(table[i], table[i - 1]); --i) std::swap(table[i], table[i - 1]);
  }
  table.resize(std::min(table.size() * 7 / 10 + 1, table.size()));
  std::deque<Ref<Fish>> drawn;
  for (const FishGenerateData& entry : table) drawn.push_back(entry.Prefab_Fish);
  return drawn;
}

Vector2 BorderPoint(const Rect& world, Vector2 direction) {
  if (direction.x < 0) return direction * (world.x / direction.x);
  if (direction.y > 0) return direction * ((world.y + world.height) / direction.y);
  return direction.x > 0 ? direction * ((world.x + world.width) / direction.x) : Vector2();
}

}  // namespace tidewheel::fishing
