#pragma once

#include <vector>

#include "slots/reels/symbol_core.h"

namespace tidewheel::slots {

// Which symbol lies on which rows of a reel. Rows beyond the map are free, and keep nothing.
class ReelMap {
 public:
  void Reset(int firstRow, int lastRow);  // empty, from here to there

  int FirstRow() const { return _firstRow; }
  int LastRow() const { return _firstRow + static_cast<int>(_cells.size()) - 1; }

  SymbolCore* At(int row) const;
  int SectionAt(int row) const;  // the cell of that symbol; its lowest is 0
  bool IsFree(int row) const { return !At(row); }
  bool IsFree(int firstRow, int rowSpan) const;

  void OccupyArea(int firstRow, SymbolCore& symbol, int rowSpan);
  void Free(const SymbolCore& symbol);  // the rows that it has
  void FreeAll() { Reset(FirstRow(), LastRow()); }

  // Each once, the lowest first.
  std::vector<SymbolCore*> Symbols(int firstRow, int lastRow) const;
  std::vector<SymbolCore*> Symbols() const { return Symbols(FirstRow(), LastRow()); }

 private:
  struct Cell {
    Ref<SymbolCore> symbol;
    int section = 0;
  };
  Cell* Find(int row);
  const Cell* Find(int row) const { return const_cast<ReelMap&>(*this).Find(row); }

  int _firstRow = 0;
  std::vector<Cell> _cells;
};

}  // namespace tidewheel::slots
