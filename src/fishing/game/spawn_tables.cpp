#include "fishing/game/spawn_tables.h"

namespace tidewheel::fishing {

std::deque<Ref<Fish>> DrawUniqueFish(std::vector<FishGenerateData> table) {
  // By insertion: the library's sorts need a comparison that sticks to what it has said.
  auto goesBefore = [](const FishGenerateData& a, const FishGenerateData& b) {
    const int64_t drawn = Random::Int(0, a.Weight);
    return drawn >= Random::Int(0, b.Weight);
  };
  // They come in at random, or those at the end of the table would hardly ever get to the front.
  std::vector<FishGenerateData> order;
  while (!table.empty()) {
    order.push_back(TakeRandom(table));
    for (size_t i = order.size() - 1; i > 0 && goesBefore(order[i], order[i - 1]); --i)
      std::swap(order[i], order[i - 1]);
  }
  order.resize(std::min(order.size() * 7 / 10 + 1, order.size()));
  std::deque<Ref<Fish>> drawn;
  for (const FishGenerateData& entry : order) drawn.push_back(entry.Prefab_Fish);
  return drawn;
}

Vector2 BorderPoint(const Rect& world, Vector2 direction) {
  if (direction.x < 0) return direction * (world.x / direction.x);
  if (direction.y > 0) return direction * ((world.y + world.height) / direction.y);
  return direction.x > 0 ? direction * ((world.x + world.width) / direction.x) : Vector2();
}

}  // namespace tidewheel::fishing
