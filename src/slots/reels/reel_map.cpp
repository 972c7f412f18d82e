/*
 * Keeps a row of cells from _firstRow upwards, each with a symbol and which of its sections lies
 * there. Reads and writes go through Find, which gives null outside the map, so a symbol that
 * sticks out is kept just where it is inside. A tall symbol fills several cells, and Free clears
 * them by comparing the symbol.
 */
#include "slots/reels/reel_map.h"

#include "slots/reels/add_once.h"

namespace tidewheel::slots {

void ReelMap::Reset(int firstRow, int lastRow) {
  _firstRow = firstRow;
  _cells.assign(lastRow - firstRow + 1, {});
}

ReelMap::Cell* ReelMap::Find(int row) {
  // On a map from row -2, row 1 is cell 3.
  size_t index = row - _firstRow;
  return row >= _firstRow && index < _cells.size() ? &_cells[index] : nullptr;
}

SymbolCore* ReelMap::At(int row) const {
  const Cell* cell = Find(row);
  return cell ? cell->symbol.Get() : nullptr;
}

int ReelMap::SectionAt(int row) const {
  const Cell* cell = Find(row);
  return cell && cell->symbol ? cell->section : 0;
}

bool ReelMap::IsFree(int firstRow, int rowSpan) const {
  for (int row = firstRow; row < firstRow + rowSpan; ++row) {
    if (!IsFree(row)) return false;
  }
  return true;
}

void ReelMap::OccupyArea(int firstRow, SymbolCore& symbol, int rowSpan) {
  for (int section = 0; section < rowSpan; ++section) {
    if (Cell* cell = Find(firstRow + section)) *cell = {&symbol, section};
  }
}

void ReelMap::Free(const SymbolCore& symbol) {
  for (Cell& each : _cells) {
    if (each.symbol.Get() == &symbol) each = {};
  }
}

std::vector<SymbolCore*> ReelMap::Symbols(int firstRow, int lastRow) const {
  std::vector<SymbolCore*> found;
  for (int row = firstRow; row <= lastRow; ++row) {
    if (SymbolCore* symbol = At(row)) AddOnce(found, symbol);
  }
  return found;
}

}  // namespace tidewheel::slots
