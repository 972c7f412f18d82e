#pragma once

#include "slots/reels/reel_core.h"

namespace tidewheel::slots {

// On the window that shows the reels of a machine: puts them side by side into its middle. What is larger
// than the window is shown smaller, so that it fits.
class Board : public Component {
 public:
  void LayOut();  // before its reels are created

 private:
  void Created() override { LayOut(); }
  std::vector<ReelCore*> FindReels() const;

  int reels = 5, rows = 3;        // missing reels are copies of the last one that is there
  float cellWidth = 160;          // a cell is as high as the reels' pool says
  std::vector<Ref<Object>> over;  // what covers the board, and is to be as large

  BOOST_DESCRIBE_CLASS(Board, (Component), (), (), (reels, rows, cellWidth, over))
};

// All that a machine has, from left to right, those that its boards have yet to make included.
template <class Reel>
std::vector<Ref<Reel>> ReelsOf(const Object& machine) {
  for (Board* each : machine.GetAllInChildren<Board>()) each->LayOut();
  std::vector<Ref<Reel>> reels;
  for (Reel* each : machine.GetAllInChildren<Reel>()) reels.emplace_back(each);
  return reels;
}

}  // namespace tidewheel::slots
