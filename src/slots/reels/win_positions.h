#pragma once

#include <vector>

#include "core/data/int_vector2.h"
#include "engine/base/log.h"
#include "engine/base/ref.h"
#include "engine/json/json.h"
#include "slots/reels/add_once.h"

// Where the server says that something has won. A position is a pair [reel, row], row 0 the lowest that is
// seen. A negative reel is an extra one: -1 the first.
namespace tidewheel::slots {

using Positions = std::vector<core::IntVector2>;

// Lines are lists of positions, in a list or an object.
std::vector<Positions> LinesOf(const Json& lines);
// Each once, as they are met.
Positions GetUniquePositions(const std::vector<Positions>& lines);
inline Positions GetUniquePositions(const Json& lines) { return GetUniquePositions(LinesOf(lines)); }
// For each of so many reels its rows, rising.
std::vector<std::vector<int>> GetOrderedReelRowData(const Positions& positions, size_t reels);

// None where there is no such reel, which is logged.
template <class Reel>
Reel* FindReel(int column, const std::vector<Ref<Reel>>& reels,
               const std::vector<Ref<Reel>>& extraReels = {}) {
  const auto& group = column < 0 ? extraReels : reels;
  const size_t index = column < 0 ? ~column : column;
  if (index < group.size()) return group[index].Get();
  LogError("Slots", "-invalid data- there is no reel {}", column);
  return nullptr;
}

// Each once, also one that lies under several positions. Empty cells add nothing.
template <class Reel>
auto GetUniqueSymbols(const Positions& positions, const std::vector<Ref<Reel>>& reels,
                      const std::vector<Ref<Reel>>& extraReels = {}) {
  std::vector<decltype(reels[0]->GetSymbol(0))> found;
  for (auto [column, row] : positions) {
    Reel* reel = FindReel(column, reels, extraReels);
    if (auto* symbol = reel ? reel->GetSymbol(row) : nullptr) AddOnce(found, symbol);
  }
  return found;
}

}  // namespace tidewheel::slots
