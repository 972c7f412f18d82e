#pragma once

#include <functional>
#include <vector>

#include "engine/controls/touch/second_tap.h"
#include "engine/lists/list_cell.h"
#include "engine/lists/recycling_list.h"
#include "engine/stream/observable_list.h"

namespace tidewheel {

// A recycling list, from the top down, that follows an observable list. Each item gets the first of the
// `cells` that shows it. New items are there from the end of the frame on, so that many cost as much as one.
//
//   class FriendRow : public ListCell<FriendInfo> { … };
//   class FriendListView : public RecyclingListView<FriendInfo> { … };
//
//   {"Image": {"color": "#00000000"}, "Mask": {}, "FriendListView": {"cells": ["@social/friend_row"]}}
template <class T>
class RecyclingListView : public RecyclingList, public IListSource, public IPointerRecords {
 public:
  // In place of what it has shown. When the list ends, its last items stay.
  void SetItems(const ObservableList<T>& items) {
    _changes = items.Changes().Subscribe(*this, [this](const ListChange<T>& change) { Apply(change); });
    Begin(items.Current());
  }

  // Items that never change.
  void SetItems(const std::vector<T>& items) {
    _changes.End();
    Begin(items);
  }

  void Clear() { SetItems(std::vector<T>()); }

  // The player has tapped an item. What that selects is for whoever listens to say.
  const Stream<T>& Tapped() const { return _tapped; }

  // Selected are the items for which this holds, whenever they come into view; none for no selection. Say it
  // again when its answers change.
  void Select(std::function<bool(const T&)> isSelected) {
    _isSelected = std::move(isSelected);
    for (int i = std::max(FirstShown(), 0); i <= LastShown(); ++i) {
      if (Object* cell = CellAt(i)) ShowSelected(*cell->Get<ListCell<T>>(), _rows[i].item);
    }
  }

 protected:
  // It has other items now.
  virtual void Begun() {}
  // An item has come behind all others.
  virtual void Appended(const T&) {}

  int ItemCount() const { return static_cast<int>(_rows.size() + _coming.size()); }

  void LateUpdate() override {
    TakeComing();
    if (TakeWidth()) Reload();
    RecyclingList::LateUpdate();
  }

 private:
  struct Row {
    T item;
    int record;         // stays with it when it moves, or is replaced by what it has become
    float height = -1;  // until it is known
  };

  void Begin(const std::vector<T>& items) {
    _coming.clear();
    _rows.clear();
    for (const T& item : items) _rows.push_back({item, ++_lastRecord});
    TakeWidth();
    SetSource(this);
    Begun();
  }

  void Apply(const ListChange<T>& change) {
    bool goesOn = change.index == _comingAt + static_cast<int>(_coming.size());
    if (change.kind != ChangeKind::Added || !goesOn) TakeComing();
    switch (change.kind) {
      case ChangeKind::Added:
        if (_coming.empty()) _comingAt = change.index;
        _coming.push_back({change.item, ++_lastRecord});
        if (change.index == ItemCount() - 1) Appended(change.item);
        return;
      case ChangeKind::Removed:
        _rows.erase(_rows.begin() + change.index);
        return Removed(change.index);
      case ChangeKind::Replaced:
        _rows[change.index] = {change.item, _rows[change.index].record};
        return Reload();
      case ChangeKind::Moved: {
        const int record = _rows[change.from].record;
        _rows.erase(_rows.begin() + change.from);
        _rows.insert(_rows.begin() + change.index, {change.item, record});
        return Reload();
      }
      case ChangeKind::Reset:
        return Begin({});
    }
  }

  void TakeComing() {
    if (_coming.empty()) return;
    std::vector<Row> coming = std::exchange(_coming, {});
    _rows.insert(_rows.begin() + _comingAt, coming.begin(), coming.end());
    bool staysAtTop = _comingAt == 0 && Position() <= 0 && !KeepsPlaceAtTop();
    Inserted(_comingAt, static_cast<int>(coming.size()));
    if (staysAtTop) SetPosition(0);
  }

  // Whether what comes before the first item stays out of view for a player who is at the top.
  virtual bool KeepsPlaceAtTop() const { return false; }

  // Whether it is another one, for which all heights are to be found anew.
  bool TakeWidth() {
    float width = GetObject().Size().x - GetPadding().left - GetPadding().right;
    if (std::exchange(_width, width) == width) return false;
    for (Row& row : _rows) row.height = -1;
    return true;
  }

  const ListCell<T>& TemplateFor(const T& item) const {
    for (const Ref<ListCell<T>>& each : cells) {
      if (each->Shows(item)) return *each;
    }
    throw std::runtime_error("none of its cells shows that item");
  }

  int RecordAt(const Object& object) const override {
    for (int i = std::max(FirstShown(), 0); i <= LastShown(); ++i) {
      const Object* cell = CellAt(i);
      if (cell && IsWithin(&object, *cell)) return _rows[i].record;
    }
    return 0;
  }

  void ShowSelected(ListCell<T>& cell, const T& item) { cell.SetSelected(_isSelected && _isSelected(item)); }

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(_rows.size()); }

  float GetCellViewSize(RecyclingList&, int index) override {
    Row& row = _rows[index];
    if (row.height < 0) row.height = TemplateFor(row.item).HeightFor(row.item, _width);
    return row.height;
  }

  Object& GetCellView(RecyclingList&, int index) override {
    T item = _rows[index].item;
    Object& object = GetCell(TemplateFor(item).GetObject());
    ListCell<T>& cell = *object.Get<ListCell<T>>();
    if (cell.button) cell._tap = cell.button->Clicked().Subscribe([this, item] { _tapped.Send(item); });
    Scope::Enter enter(cell.GetScope());
    cell.SetData(item);
    ShowSelected(cell, item);
    return object;
  }

  std::vector<Ref<ListCell<T>>> cells;  // templates, or hidden objects

  std::vector<Row> _rows;    // as the recycling list knows them
  std::vector<Row> _coming;  // neighbours that it doesn't know yet
  int _comingAt = 0;
  int _lastRecord = 0;
  float _width = 0;
  std::function<bool(const T&)> _isSelected;
  Subject<T> _tapped;
  Subscription _changes;

  BOOST_DESCRIBE_CLASS(RecyclingListView, (RecyclingList), (), (), (cells))
};

}  // namespace tidewheel
