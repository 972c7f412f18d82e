#pragma once

#include <vector>

#include "engine/object/object.h"

namespace tidewheel::slots {

class ReelCore;

// Ties neighbouring reels together, so that one symbol can cover several of them. Those that turn step as
// one, at the pace of the slowest, and stop with the first of them that is told to.
class ReelLocker : public Component {
 public:
  // Each reel does this for itself.
  void Join(ReelCore& reel);
  void Leave(ReelCore& reel);

  std::vector<ReelCore*> Reels() const;  // from left to right

 private:
  std::vector<Ref<ReelCore>> _reels;

  BOOST_DESCRIBE_CLASS(ReelLocker, (Component), (), (), ())
};

}  // namespace tidewheel::slots
