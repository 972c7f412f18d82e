/*
 * Works out cell size, columns and rows from the measured children, then turns each index into a
 * column or a row.
 */
#include "engine/ui/layout/grid_layout.h"

namespace tidewheel {

float GridLayout::Cell(Axis axis) const {
  float cell = Along(cellSize, axis);
  if (cell > 0) return cell;
  for (const Child& child : Children()) cell = std::max(cell, Along(child.size, axis));
  return cell;
}

int GridLayout::ColumnCount() const {
  if (columns > 0) return columns;
  int all = std::max(1, static_cast<int>(Children().size()));
  float step = Cell(Axis::X) + spacing.x;
  // With fitWidth the width follows from the columns, so it can't limit them.
  if (fitWidth || step <= 0) return all;
  // There is one gap fewer than cells, so one is added to the room: 320 wide, cells of 100 and
  // gaps of 10 give 330 / 110 = 3.
  return std::clamp(static_cast<int>((Room(Axis::X) + spacing.x) / step + 0.001f), 1, all);
}

float GridLayout::Need(Axis axis) const {
  int count = static_cast<int>(Children().size()), perRow = ColumnCount();
  // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
  int cells = axis == Axis::X ? std::min(count, perRow) : (count + perRow - 1) / perRow;
  return cells == 0 ? 0
                    : static_cast<float>(cells) * (Cell(axis) + Along(spacing, axis)) - Along(spacing, axis);
}

void GridLayout::Arrange(Axis axis, float room, std::vector<Place>& places) const {
  float cell = Cell(axis), first = (room - Need(axis)) * Before(axis);
  int perRow = ColumnCount();
  for (int i = 0; i < static_cast<int>(places.size()); ++i) {
    int index = axis == Axis::X ? i % perRow : i / perRow;
    places[i].size = Along(cellSize, axis) > 0 ? cell : Along(Children()[i].size, axis);
    places[i].start = first + static_cast<float>(index) * (cell + Along(spacing, axis));
  }
}

}  // namespace tidewheel
