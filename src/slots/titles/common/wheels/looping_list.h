#pragma once

#include "engine/lists/recycling_list.h"
#include "engine/tween/ease.h"

namespace tidewheel::legacy {

// Cells in a recycling list whose end is joined to its start. Only jumps move it: the list has nothing that
// takes a finger.
class LoopingList : public Component, public IListSource {
 public:
  enum class Direction { Closest, Forward, Backward };
  struct Jump {
    float viewOffset = 0.5f,
          cellOffset = 0.5f;  // this part of the view, and of the cell, come to lie together
    Ease ease = Ease::Linear;
    double seconds = 0;
    Direction direction = Direction::Closest;  // with another one, it goes once around to where it is
  };

  // Indexes go on around the loop, in both directions. At once without seconds, else from where it is now; a
  // jump that is under way ends. It has to have cells.
  Tween JumpTo(int index, const Jump& jump);
  int Wrapped(int index) const;
  // The one that was jumped to last.
  int CurrentIndex() const { return _currentIndex; }
  // None when it is out of view. Of two, the one that is nearer to where the last jump has aimed.
  Object* ViewOf(int index) const;

 protected:
  // The lengths of the cells, in place of what it had.
  void SetCells(const std::vector<float>& sizes);
  // Takes a cell from the list, and shows on it what stands at that index.
  virtual Object& MakeCell(RecyclingList& list, int index) = 0;

  Ref<RecyclingList> scroller;

 private:
  int GetNumberOfCells(RecyclingList& list) override;
  float GetCellViewSize(RecyclingList&, int index) override { return _sizes[Wrapped(index)]; }
  Object& GetCellView(RecyclingList& list, int index) override { return MakeCell(list, Wrapped(index)); }
  double Length() const;
  void Place(double position);

  std::vector<float> _sizes;
  int _currentIndex = 0;
  float _viewOffset = 0;
  Tween _jump;

  BOOST_DESCRIBE_CLASS(LoopingList, (Component), (), (scroller), ())
};

}  // namespace tidewheel::legacy
