#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/stream/collection.h"

namespace tidewheel {

template <class K, class V>
struct MapChange {
  ChangeKind kind;
  K key{};  // none for a reset: the map is empty then
  V value{};
  V before{};  // what was replaced

  static MapChange AddedAt(const std::vector<std::pair<K, V>>& items, size_t index) {
    return {ChangeKind::Added, items[index].first, items[index].second};
  }
};

// A small map that tells how it changes, and keeps the order in which its keys were added.
template <class K, class V>
class ObservableMap : public Collection<std::vector<std::pair<K, V>>, MapChange<K, V>> {
 public:
  const V* Find(const K& key) const {
    auto place = Place(this->Current(), key);
    return place == this->Current().end() ? nullptr : &place->second;
  }

  // Adds the key, or replaces its value.
  void Set(K key, V value) {
    auto& items = this->Mutable();
    if (auto place = Place(items, key); place != items.end()) {
      V before = std::exchange(place->second, value);
      this->Tell({ChangeKind::Replaced, std::move(key), std::move(value), std::move(before)});
    } else {
      items.emplace_back(key, value);
      this->Tell({ChangeKind::Added, std::move(key), std::move(value)});
    }
  }
  bool Remove(const K& key) {
    auto& items = this->Mutable();
    auto place = Place(items, key);
    if (place == items.end()) return false;
    auto [itsKey, value] = std::move(*place);
    items.erase(place);
    this->Tell({ChangeKind::Removed, std::move(itsKey), std::move(value)});
    return true;
  }
  void Clear() {
    this->Mutable().clear();
    this->Tell({ChangeKind::Reset});
  }

 private:
  template <class Items>
  static auto Place(Items& items, const K& key) {
    return std::find_if(items.begin(), items.end(), [&](auto& item) { return item.first == key; });
  }
};

}  // namespace tidewheel
