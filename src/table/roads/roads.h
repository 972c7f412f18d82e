#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "engine/stream/observable_list.h"
#include "engine/ui/graphics/image.h"
#include "net/events/event_handle_method_map.h"
#include "table/base/codes.h"

namespace tidewheel::table {

// The results of the table's rounds, oldest first. Entries of the same index belong together.
class RoadData : public Scoped {
 public:
  explicit RoadData(net::EventHandleMethodMap& events);

  const ObservableList<BaccaratWinType>& WinData() const { return _wins; }
  const ObservableList<BaccaratPairType>& PairData() const { return _pairs; }
  void AddRoadData(int code);

 private:
  ObservableList<BaccaratWinType> _wins;
  ObservableList<BaccaratPairType> _pairs;
};

constexpr int roadRows = 6;

// Where a road shows a result.
struct RoadMark {
  int column = 0, row = 0;  // from the upper left
  size_t result = 0;        // its index
  bool isTied = false;      // ties have followed it
};
// Column by column, each downwards.
std::vector<RoadMark> LayOutBeads(const std::vector<BaccaratWinType>& wins);
// A run of one winner goes down a column and, where that ends or is taken, to the right.
std::vector<RoadMark> LayOutRuns(const std::vector<BaccaratWinType>& wins);

struct BaccaratWinTypeSprite {
  BaccaratWinType type{};
  Sprite sprite;
};
BOOST_DESCRIBE_STRUCT(BaccaratWinTypeSprite, (), (type, sprite))

struct BaccaratPairTypeSprite {
  BaccaratPairType type{};
  Sprite sprite;
};
BOOST_DESCRIBE_STRUCT(BaccaratPairTypeSprite, (), (type, sprite))

class RoadCell : public Component {
 public:
  // What it has no picture for is logged, and doesn't show.
  void Set(BaccaratWinType winType, BaccaratPairType pairType, bool isTied);
  void Reset();

 private:
  void Created() override { Reset(); }

  std::vector<BaccaratWinTypeSprite> winTypeSprites;
  std::vector<BaccaratPairTypeSprite> pairTypeSprites;
  Ref<Image> win, pair;
  Ref<Object> tie;

  BOOST_DESCRIBE_CLASS(RoadCell, (Component), (), (), (winTypeSprites, pairTypeSprites, win, pair, tie))
};

// Fills its box with cells, and shows the last columns of the results in them.
class Road : public Component {
 private:
  virtual std::vector<RoadMark> LayOut(const std::vector<BaccaratWinType>& wins) const { return {}; }
  void Started() override;
  void LateUpdate() override;

  int visibleColumns = 1;
  Ref<RoadCell> cell;  // the template
  Injected<RoadData> _data;
  std::vector<Ref<RoadCell>> _cells;  // column by column
  bool _hasChanged = true;

  BOOST_DESCRIBE_CLASS(Road, (Component), (), (), (visibleColumns, cell, _data))
};

class BeadRoad : public Road {
 private:
  std::vector<RoadMark> LayOut(const std::vector<BaccaratWinType>& wins) const override {
    return LayOutBeads(wins);
  }

  BOOST_DESCRIBE_CLASS(BeadRoad, (Road), (), (), ())
};

class BigRoad : public Road {
 private:
  std::vector<RoadMark> LayOut(const std::vector<BaccaratWinType>& wins) const override {
    return LayOutRuns(wins);
  }

  BOOST_DESCRIBE_CLASS(BigRoad, (Road), (), (), ())
};

}  // namespace tidewheel::table
