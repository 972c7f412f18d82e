#pragma once

#include "engine/ui/layout/layout.h"

namespace tidewheel {

// The children in cells, row by row from the upper left corner.
class GridLayout : public Layout {
 public:
  // As many as fit into the width when it is 0.
  void SetColumns(int value) { columns = value; }
  // The children become this large. A side that is 0 leaves theirs, and the largest sets the cells.
  void SetCellSize(Vector2 value) { cellSize = value; }
  Vector2 GetSpacing() const { return spacing; }
  void SetSpacing(Vector2 value) { spacing = value; }

 private:
  bool Resizes(Axis axis) const override { return false; }
  float Need(Axis axis) const override;
  void Arrange(Axis axis, float room, std::vector<Place>& places) const override;
  float Cell(Axis axis) const;
  int ColumnCount() const;

  int columns = 0;
  Vector2 cellSize, spacing;

  BOOST_DESCRIBE_CLASS(GridLayout, (Layout), (SetColumns), (), (columns, cellSize, spacing))
};

}  // namespace tidewheel
