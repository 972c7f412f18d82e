/*
 * Turns the server's lines into lists of positions, then into unique positions, or into sorted
 * rows for each reel.
 */
#include "slots/reels/win_positions.h"

#include "core/data/json_fields.h"

namespace tidewheel::slots {

std::vector<Positions> LinesOf(const Json& lines) {
  std::vector<Positions> found;
  for (const Json& line : lines) found.push_back(core::ToIntVector2List(line));
  for (auto [number, line] : lines.Members()) found.push_back(core::ToIntVector2List(line));
  return found;
}

Positions GetUniquePositions(const std::vector<Positions>& lines) {
  Positions positions;
  for (const Positions& line : lines) {
    for (core::IntVector2 each : line) AddOnce(positions, each);
  }
  return positions;
}

std::vector<std::vector<int>> GetOrderedReelRowData(const Positions& positions, size_t reels) {
  std::vector<std::vector<int>> rows(reels);
  for (auto [column, row] : positions) {
    // Extra reels and columns past the last are left out without a log. For two reels, [0,2],
    // [0,1], [0,2] give rows 1 and 2, then none.
    if (column >= 0 && column < std::ssize(rows)) AddOnce(rows[column], row);
  }
  for (std::vector<int>& each : rows) std::ranges::sort(each);
  return rows;
}

}  // namespace tidewheel::slots
