#pragma once

#include <functional>
#include <map>

#include "engine/object/object.h"

namespace tidewheel::legacy {

class Reel;
class Symbol;

// Holds neighbouring reels in step, so that one symbol can cover several of them.
class ReelLocker : public Component {
 public:
  // Each reel does this for itself.
  void Join(Reel& reel);
  void Leave(Reel& reel);

  // Where all that spin have to be ready before any goes on; they then go on from left to right.
  enum class Occasion { Step, Result };
  void SyncReference(Occasion occasion, int reelIndex, std::function<void()> goOn);

  // A block of cells, as wide as the symbol's name says. Beyond the last reel nothing is free.
  bool AreaAvailable(int firstCol, int colSpan, int firstRow, int rowSpan) const;
  void OccupyArea(int firstCol, int firstRow, Symbol& symbol);

 private:
  std::map<int, Ref<Reel>> _reels;
  std::map<Occasion, std::map<int, std::function<void()>>> _waiting;

  BOOST_DESCRIBE_CLASS(ReelLocker, (Component), (), (), ())
};

}  // namespace tidewheel::legacy
