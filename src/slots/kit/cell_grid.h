#pragma once

#include "engine/base/math.h"

namespace tidewheel::legacy {

// In one unit of the world, at a machine's full size.
constexpr float canvasUnits = 100;

// Where the cells of a machine are.
class IPlayLayout {
 public:
  virtual ~IPlayLayout() = default;
  virtual Vector2 GetPos(int reel, int row) const = 0;  // the middle of one
  virtual Vector2 GridSize() const = 0;                 // of one
};

// Cells that begin in the lower left corner of an area about the origin, with a gap between the reels.
class CellGrid : public IPlayLayout {
 public:
  CellGrid(Vector2 area, Vector2 cell, float gap) : _area(area), _cell(cell), _gap(gap) {}
  // So many, which fill the area.
  CellGrid(int reels, int rows, Vector2 cell)
      : CellGrid(cell * Vector2{static_cast<float>(reels), static_cast<float>(rows)}, cell, 0) {}

  Vector2 GetPos(int reel, int row) const override {
    return (_cell - _area) * 0.5f +
           Vector2{(_cell.x + _gap) * static_cast<float>(reel), _cell.y * static_cast<float>(row)};
  }
  Vector2 GridSize() const override { return _cell; }

 private:
  Vector2 _area, _cell;
  float _gap;
};

}  // namespace tidewheel::legacy
