/*
 * Lays out any number of cells while keeping objects for few of them. Measure asks the source for
 * the count and the lengths and turns them into the starts of lines; Moved finds the lines in view
 * among these and has Make ask the source for each cell that is missing. The source then calls
 * GetCell, which takes a used copy or makes one for the index in `_making`. Changes to the items
 * go through Change, which renumbers the cells, measures again and shifts the position.
 */
#include "engine/lists/recycling_list.h"

#include "engine/object/world.h"
#include "engine/task/guard.h"

namespace tidewheel {
namespace {

template <class Code>
void Ask(IListSource& source, const Code& code) {
  // The source has to be a Scoped as well: the cast to a reference throws if it isn't.
  Guard(dynamic_cast<const Scoped&>(source), code);
}

}  // namespace

void RecyclingList::SetSource(IListSource* value) {
  _source = value;
  ReloadAt(0);
}

void RecyclingList::Reload() {
  // They keep their indexes, so GetCell can give each item the object that showed it before.
  for (Cell& cell : _cells) cell.isDue = true;
  Change([](int index) { return index; });
}

void RecyclingList::ReloadAt(float fraction) {
  for (Cell& cell : _cells) cell.isDue = true;
  // Without this Moved would stop early when the same indexes are in view as before.
  _isChanged = true;
  Measure();
  SetPosition(std::clamp(fraction, 0.f, 1.f) * Range());
}

void RecyclingList::Inserted(int index, int count) {
  // With two more at 3, cell 2 stays and cell 3 becomes 5.
  Change([=](int before) { return before < index ? before : before + count; });
}

void RecyclingList::Removed(int index, int count) {
  // With two gone at 3, cells 3 and 4 become -1 and cell 5 becomes 3.
  Change([=](int before) { return before < index ? before : before < index + count ? -1 : before - count; });
}

// What is in view keeps its place.
template <class NewIndex>
void RecyclingList::Change(const NewIndex& newIndex) {
  int kept = -1;
  float before = 0, beyond = std::max(0.f, Position() - Range());
  // Finds the first cell in view that survives. Its old start has to be read before Measure
  // replaces `_starts`.
  for (int i = _first; i <= _last && kept < 0 && i >= 0; ++i) {
    kept = newIndex(i);
    before = StartOf(i);
  }
  for (Cell& cell : _cells) {
    if (cell.index >= 0) cell.index = newIndex(cell.index);
    cell.isDue = cell.isDue || cell.index < 0;
  }
  _isChanged = true;
  Measure();
  // Moved doesn't place the cells that it keeps, so they are put at their new starts here.
  for (const Cell& cell : _cells) {
    if (cell.index >= 0 && cell.index < _count) Put(cell);
  }
  bool isThere = kept >= 0 && kept < _count;
  // If nothing in view is left, it only goes back as far as the list has become too short: from
  // 1000 to a range of 900, by -100.
  Shift(isThere ? StartOf(kept) - before : std::min(0.f, Range() + beyond - Position()));
}

void RecyclingList::Measure() {
  columns = std::max(columns, 1);
  _count = 0;
  float at = horizontal ? padding.left : padding.top;
  _starts.assign(1, at);
  if (_source) {
    Ask(*_source, [&] {
      int count = _source->GetNumberOfCells(*this);
      for (int i = 0; i < count; ++i) {
        // A line is as long as its longest cell: in two columns, lengths of 40, 60 and 30 with a
        // spacing of 8 give starts at 0, 68 and 106.
        float end = _starts.back() + _source->GetCellViewSize(*this, i) + spacing;
        if (i % columns == 0) at = end;
        at = std::max(at, end);
        if (i % columns == columns - 1 || i == count - 1) _starts.push_back(at);
      }
      // Set last, so that a source that throws midway leaves a count of 0.
      _count = count;
    });
  }

  if (!content) content = World::Get().Make("Content", &GetObject());
  Axis across = horizontal ? Axis::Y : Axis::X;
  float before = horizontal ? padding.bottom : padding.left, after = horizontal ? padding.top : padding.right;
  CanvasBox box = content->GetBox();
  Along(box.anchorMin, across) = 0;
  Along(box.anchorMax, across) = 1;
  Along(box.size, across) = -before - after;
  Along(box.position, across) = (before - after) / 2;
  // The last start holds the padding before the cells already, and one spacing too many.
  Along(box.size, Direction()) =
      _starts.back() - (_count > 0 ? spacing : 0) + (horizontal ? padding.right : padding.bottom);
  content->SetBox(box);
}

void RecyclingList::Moved() {
  // What is hidden has no cells made: they could not be given their data.
  if (!IsRunning()) return;
  auto begin = _starts.begin(), end = _starts.end() - 1;
  int first = -1, last = -1;
  if (_count > 0) {
    auto firstLine = std::upper_bound(begin + 1, end, Position()) - 1;
    auto behind = std::lower_bound(begin + 1, end, Position() + ViewSize());
    first = static_cast<int>(firstLine - begin) * columns;
    last = std::min(static_cast<int>(behind - begin) * columns, _count) - 1;
  }
  if (first == _first && last == _last && !_isChanged) return;
  _first = first;
  _last = last;
  _isChanged = false;
  std::erase_if(_cells, [](const Cell& cell) { return !cell.object; });
  // This comes before any cell is made, so that GetCell can take those that have just gone out of
  // view.
  for (Cell& cell : _cells) cell.isDue = cell.isDue || !IsShown(cell.index);
  for (int i = std::max(_first, 0); i <= _last; ++i) {
    if (!CellAt(i)) Make(i);
  }
  // Those out of view stay there until they are needed: hiding costs more.
  for (size_t i = 0; i < _cells.size(); ++i) {
    Cell& cell = _cells[i];
    bool isOutOfView = cell.index >= 0 && cell.index < _count && !IsShown(cell.index);
    // What is hidden here has lost its item, or its item in view was not given to it again.
    if (!cell.isDue || isOutOfView) continue;
    cell.index = -1;
    if (Ref<Object> object = cell.object) object->SetActive(false);
  }
}

void RecyclingList::Make(int index) {
  if (!_source) return;
  // GetCell isn't told an index and reads it from here.
  _making = index;
  Ask(*_source, [&] { _source->GetCellView(*this, index); });
}

// The highest is taken first, and -1 never. While cell 20 of 100 is made, its own old object is
// worth 101, one from cell 5 is worth 15 and a hidden one 0.
int RecyclingList::Worth(const Cell& cell) const {
  if (!cell.isDue) return -1;
  if (cell.index < 0) return 0;
  return cell.index == _making ? _count + 1 : std::abs(cell.index - _making);
}

Object& RecyclingList::GetCell(const Object& original) {
  Cell* best = nullptr;
  for (Cell& cell : _cells) {
    if (cell.original != &original || !cell.object || Worth(cell) < 0) continue;
    if (!best || Worth(cell) > Worth(*best)) best = &cell;
  }
  if (!best) {
    Object& copy = World::Get().Copy(original, content.Get());
    // The template's box is kept because Put changes that of the copy, and starts from this one
    // each time.
    best = &_cells.emplace_back(Cell{const_cast<Object&>(original), copy, copy.GetBox()});
  }
  best->index = _making;
  best->isDue = false;
  Put(*best);
  Ref<Object> object = best->object;
  object->SetActive(true);
  return *object;
}

Object* RecyclingList::CellAt(int index) const {
  for (const Cell& cell : _cells) {
    if (cell.index == index && !cell.isDue) return cell.object.Get();
  }
  return nullptr;
}

void RecyclingList::Put(const Cell& cell) const {
  if (!cell.object) return;
  CanvasBox box = cell.box;
  float start = StartOf(cell.index), size = SizeOf(cell.index);
  // Upright, places count down from the top: a start of 100 and a size of 40 with the pivot at 0.5
  // give -120.
  Along(box.anchorMin, Direction()) = Along(box.anchorMax, Direction()) = horizontal ? 0 : 1;
  Along(box.size, Direction()) = size;
  Along(box.position, Direction()) =
      horizontal ? start + box.pivot.x * size : -start - (1 - box.pivot.y) * size;

  // What is a place in the view for the template is one in the column here.
  Axis across = horizontal ? Axis::Y : Axis::X;
  auto all = static_cast<float>(columns);
  // Y grows upwards, so a horizontal list counts its columns from the other end to have the first
  // on top.
  auto column = static_cast<float>(horizontal ? columns - 1 - cell.index % columns : cell.index % columns);
  float from = Along(cell.box.anchorMin, across), to = Along(cell.box.anchorMax, across);
  // The anchors share out the whole breadth, and this takes the gaps from it evenly: with two
  // columns and a spacing of 8, each gives up 4 at the inner edge.
  auto gapsBefore = [&](float part) { return spacing * (column - part * (all - 1)) / all; };
  Along(box.anchorMin, across) = (column + from) / all;
  Along(box.anchorMax, across) = (column + to) / all;
  Along(box.size, across) += gapsBefore(to) - gapsBefore(from);
  Along(box.position, across) += gapsBefore(Lerp(from, to, Along(box.pivot, across)));
  cell.object->SetBox(box);
}

// Where the list has to stand for that.
float RecyclingList::PlaceFor(int index, float alignment) const {
  if (_count == 0) return 0;
  index = std::clamp(index, 0, _count - 1);
  float start = StartOf(index) - (horizontal ? padding.left : padding.top);
  float end = StartOf(index) + SizeOf(index) + (horizontal ? padding.right : padding.bottom) - ViewSize();
  // Without padding, a cell of 40 at 300 in a view of 200 gives 300 for 0, 140 for 1 and 220 for
  // 0.5.
  return Lerp(start, end, alignment);
}

Tween RecyclingList::ScrollToCell(int index, float alignment, double seconds) {
  return ScrollTo(PlaceFor(index, alignment), seconds);
}

Tween RecyclingList::ScrollIntoView(int index, double seconds) {
  // One that is longer than the view shows its start.
  float place = std::min(std::max(Position(), PlaceFor(index, 1)), PlaceFor(index, 0));
  return place == Position() ? Tween() : ScrollTo(place, seconds);
}

}  // namespace tidewheel
