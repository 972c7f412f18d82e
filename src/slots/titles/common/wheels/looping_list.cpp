/*
 * Joins the ends of a recycling list by filling it with several copies of its cells and folding
 * the scroll position back by the length of one copy. A jump works out where the target has to
 * lie, chooses a way around the loop and lets a tween place the list along it. SetCells has to
 * come first, since positions and indexes are measured by its sizes.
 */
#include "slots/titles/common/wheels/looping_list.h"

#include "engine/tween/value.h"

namespace tidewheel::legacy {

namespace {

// Rounding down also brings negative ways into the range from 0 to length: -30 in 100 becomes 70.
double Around(double way, double length) { return way - std::floor(way / length) * length; }

}  // namespace

void LoopingList::SetCells(const std::vector<float>& sizes) {
  _jump.Kill();
  _sizes = sizes;
  _currentIndex = 0;
  scroller->SetSource(this);
}

// All cells so often that the view is full wherever in the first round it begins.
int LoopingList::GetNumberOfCells(RecyclingList& list) {
  if (_sizes.empty()) return 0;
  // With 4 cells of 100 units, no spacing and a view of 500, ceil(1.25) is 2, so the list gets 4
  // copies, 16 cells.
  return static_cast<int>(static_cast<double>(_sizes.size()) * (2 + std::ceil(list.ViewSize() / Length())));
}

double LoopingList::Length() const {
  double length = 0;
  for (float each : _sizes) length += each + scroller->GetSpacing();
  return length;
}

int LoopingList::Wrapped(int index) const {
  int count = static_cast<int>(_sizes.size());
  if (count == 0) throw std::runtime_error("the list has no cells");
  return (index % count + count) % count;
}

Tween LoopingList::JumpTo(int index, const Jump& jump) {
  constexpr double same = 0.01;  // units
  _jump.Kill();
  _currentIndex = Wrapped(index);
  _viewOffset = jump.viewOffset;
  const double length = Length(), from = scroller->Position();
  const double to = scroller->StartOf(_currentIndex) + jump.cellOffset * _sizes[_currentIndex] -
                    jump.viewOffset * scroller->ViewSize();
  if (jump.seconds <= 0) return Place(to), Tween();

  // The small shift makes a forward jump to the same place a whole lap: in 400 units,
  // Around(-0.01) + 0.01 is 400, not 0. Closest may go backward: from 0 to 350 is -50.
  const double way = jump.direction == Direction::Forward    ? Around(to - from - same, length) + same
                     : jump.direction == Direction::Backward ? -Around(from - to - same, length) - same
                                                             : std::remainder(to - from, length);
  _jump = TweenValue<double>(
      *this, {}, [this](double at) { Place(at); }, Between{from, from + way}, jump.seconds);
  return _jump.SetEase(jump.ease);
}

void LoopingList::Place(double position) {
  scroller->SetPosition(static_cast<float>(Around(position, Length())));
}

Object* LoopingList::ViewOf(int index) const {
  const float aim = scroller->Position() + _viewOffset * scroller->ViewSize();
  auto distance = [&](int cell) {
    return std::abs(scroller->StartOf(cell) + scroller->SizeOf(cell) / 2 - aim);
  };
  int nearest = Wrapped(index);
  // Copies of a cell lie _sizes.size() apart, and the view may show two of them.
  for (int cell = nearest; cell < scroller->CellCount(); cell += static_cast<int>(_sizes.size())) {
    if (distance(cell) < distance(nearest)) nearest = cell;
  }
  return scroller->CellAt(nearest);
}

}  // namespace tidewheel::legacy
