#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/stream/observable_list.h"
#include "engine/stream/same.h"

namespace tidewheel {

// An observable list that keeps its items in an order; equal ones stay as they came. An item that changes in
// itself takes its new place when the next one comes or goes.
template <class T>
class SortedList {
 public:
  using Order = std::function<bool(const T& earlier, const T& later)>;

  // Without an order, all are equal.
  explicit SortedList(Order order = [](const T&, const T&) { return false; }) : _order(std::move(order)) {}

  // For those who only read and follow it.
  operator const ObservableList<T>&() const { return _items; }
  const std::vector<T>& Current() const { return _items.Current(); }
  Stream<ListChange<T>> Values() const { return _items.Values(); }
  Stream<ListChange<T>> Changes() const { return _items.Changes(); }
  const ReadOnlyProperty<int>& Count() const { return _items.Count(); }

  void Add(T item) {
    Sort();
    Place(std::move(item));
  }

  // They are told in the list's order.
  void AddRange(std::vector<T> items) {
    Sort();
    std::ranges::stable_sort(items, _order);
    for (T& item : items) Place(std::move(item));
  }

  // Gives how many there were.
  template <class P>
  int RemoveAll(const P& condition) {
    int removed = 0;
    for (int index; (index = FindIndex(condition)) >= 0; ++removed) _items.RemoveAt(index);
    if (removed > 0) Sort();
    return removed;
  }

  void Clear() { _items.Clear(); }

  // Of the first for which the condition holds; -1 when there is none.
  template <class P>
  int FindIndex(const P& condition) const {
    auto place = std::ranges::find_if(Current(), condition);
    return place == Current().end() ? -1 : static_cast<int>(place - Current().begin());
  }

 protected:
  void Replace(int index, T item) {
    _items.Replace(index, std::move(item));
    Sort();
  }

  // Makes it these, which include all that it has: `isOne(item)` finds that item as it was. It stays, and is
  // replaced only if it differs.
  template <class P>
  void Become(std::vector<T> items, const P& isOne) {
    std::ranges::stable_sort(items, _order);
    int index = 0;
    for (T& item : items) {
      const int before = FindIndex(isOne(item));
      if (before > index) _items.Move(before, index);
      if (before < 0) {
        _items.Insert(index, std::move(item));
      } else if (!IsSame(Current()[index], item)) {
        _items.Replace(index, std::move(item));
      }
      ++index;
    }
  }

 private:
  int PlaceOf(const T& item, int end) const {
    auto begin = Current().begin();
    return static_cast<int>(std::upper_bound(begin, begin + end, item, std::cref(_order)) - begin);
  }

  void Place(T item) {
    int index = PlaceOf(item, static_cast<int>(Current().size()));
    _items.Insert(index, std::move(item));
  }

  void Sort() {
    for (int i = 1; i < static_cast<int>(Current().size()); ++i) {
      if (_order(Current()[i], Current()[i - 1])) _items.Move(i, PlaceOf(Current()[i], i));
    }
  }

  Order _order;
  ObservableList<T> _items;
};

}  // namespace tidewheel
