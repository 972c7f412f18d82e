#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/stream/collection.h"

namespace tidewheel {

template <class T>
struct ListChange {
  ChangeKind kind;
  int index = 0;  // of the item now; for a removed one, where it was
  T item{};       // none for a reset: the list is empty then
  T before{};     // what was replaced
  int from = 0;   // where a moved one was

  static ListChange AddedAt(const std::vector<T>& items, size_t index) {
    return {ChangeKind::Added, static_cast<int>(index), items[index]};
  }
};

// A list that tells how it changes. An index that it doesn't have throws std::out_of_range.
template <class T>
class ObservableList : public Collection<std::vector<T>, ListChange<T>> {
 public:
  void Add(T item) { Insert(static_cast<int>(this->Mutable().size()), std::move(item)); }
  void Insert(int index, T item) {
    this->Mutable().insert(Place(index, this->Mutable().size() + 1), item);
    this->Tell({ChangeKind::Added, index, std::move(item)});
  }
  void Replace(int index, T item) {
    T before = std::exchange(*Place(index), item);
    this->Tell({ChangeKind::Replaced, index, std::move(item), std::move(before)});
  }
  void Move(int from, int to) {
    auto begin = Place(from), end = Place(to);
    T item = *begin;
    if (from < to) {
      std::rotate(begin, begin + 1, end + 1);
    } else {
      std::rotate(end, begin, begin + 1);
    }
    this->Tell({ChangeKind::Moved, to, std::move(item), {}, from});
  }
  void RemoveAt(int index) {
    auto place = Place(index);
    T item = std::move(*place);
    this->Mutable().erase(place);
    this->Tell({ChangeKind::Removed, index, std::move(item)});
  }
  // The first that is equal, if there is one.
  bool Remove(const T& item) {
    auto& items = this->Mutable();
    auto place = std::find(items.begin(), items.end(), item);
    if (place == items.end()) return false;
    RemoveAt(static_cast<int>(place - items.begin()));
    return true;
  }
  void Clear() {
    this->Mutable().clear();
    this->Tell({ChangeKind::Reset});
  }

 private:
  auto Place(int index) { return Place(index, this->Mutable().size()); }
  auto Place(int index, size_t end) {
    if (static_cast<size_t>(index) >= end) throw std::out_of_range("no such index in a list");
    return this->Mutable().begin() + index;
  }
};

}  // namespace tidewheel
