#pragma once

#include <vector>

#include "engine/lists/scroll_area.h"
#include "engine/ui/layout/layout.h"

namespace tidewheel {

class RecyclingList;

// What a recycling list shows. A component or a service.
class IListSource {
 public:
  virtual ~IListSource() = default;
  virtual int GetNumberOfCells(RecyclingList& list) = 0;
  // Its length along the list.
  virtual float GetCellViewSize(RecyclingList& list, int index) = 0;
  // Takes a cell from the list (see RecyclingList::GetCell), shows its data on it and gives it back.
  virtual Object& GetCellView(RecyclingList& list, int index) = 0;
};

// A list of any length, or with several columns a grid, that has objects only for the cells in view: they are
// used again as it scrolls. What it shows keeps its place on the screen while cells before it come, go or
// change their sizes. Across, each cell lies in its column as its template would in the whole view.
//
//   {"name": "Rooms", "Image": {"color": "#00000000"}, "Mask": {}, "RecyclingList": {"spacing": 8}}
class RecyclingList : public ScrollArea {
 public:
  // Begins at the start. None empties the list.
  void SetSource(IListSource* value);
  // Asks the source for all anew, because anything may have changed.
  void Reload();
  // The same, and goes to that part of its range.
  void ReloadAt(float fraction);
  // The source has these more, or had these, at that index. Cells in view are not asked for again.
  void Inserted(int index, int count = 1);
  void Removed(int index, int count = 1);

  // For the source, while it is asked for a cell: a used copy of that template, or a new one, already in its
  // place. It has its services from its making on.
  Object& GetCell(const Object& original);

  int CellCount() const { return _count; }
  // In view, if only in part; -1 when there are none.
  int FirstShown() const { return _first; }
  int LastShown() const { return _last; }
  // None when it is out of view.
  Object* CellAt(int index) const;
  // Where it begins, and its length.
  float StartOf(int index) const { return _starts[index / columns]; }
  float SizeOf(int index) const { return _starts[index / columns + 1] - StartOf(index) - spacing; }
  float GetSpacing() const { return spacing; }
  const Padding& GetPadding() const { return padding; }

  // Brings a cell, or the nearest that there is, to the start of the view, or, with 1, to its end; at 0.5 to
  // the middle. The padding stays free. At once, or in so many seconds.
  Tween ScrollToCell(int index, float alignment = 0, double seconds = 0);
  // The same, only as far as it takes to see the whole cell.
  Tween ScrollIntoView(int index, double seconds = 0);

 protected:
  void Enabled() override { Moved(); }
  void Moved() override;

 private:
  struct Cell {
    Ref<Object> original;
    Ref<Object> object;
    CanvasBox box;       // as the template has it
    int index = -1;      // -1 while it is hidden
    bool isDue = false;  // it has to be given its data before it is in view

    BOOST_DESCRIBE_CLASS(Cell, (), (original, object, box, index, isDue), (), ())
  };
  void Measure();
  template <class NewIndex>
  void Change(const NewIndex& newIndex);
  bool IsShown(int index) const { return index >= _first && index <= _last; }
  void Make(int index);
  void Put(const Cell& cell) const;
  int Worth(const Cell& cell) const;
  float PlaceFor(int index, float alignment) const;

  float spacing = 0;
  Padding padding;
  int columns = 1;

  Ref<IListSource> _source;
  int _count = 0;
  std::vector<float> _starts{0};  // of the lines, and of one more behind the last
  std::vector<Cell> _cells;       // a field, so that a copy can use its own again
  int _first = -1, _last = -1;
  int _making = -1;
  bool _isChanged = false;

  BOOST_DESCRIBE_CLASS(RecyclingList, (ScrollArea), (Reload), (), (spacing, padding, columns, _cells))
};

}  // namespace tidewheel
