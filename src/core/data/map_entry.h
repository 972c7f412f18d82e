#pragma once

#include "engine/stream/observable_map.h"

namespace tidewheel::core {

// What a map has for a key: now, if it has that, and each time that it is set. Its going is not told.
template <class K, class V>
Stream<V> ObserveEntry(const ObservableMap<K, V>& map, K key) {
  return map.Values()
      .Filter([key = std::move(key)](const MapChange<K, V>& change) {
        return (change.kind == ChangeKind::Added || change.kind == ChangeKind::Replaced) && change.key == key;
      })
      .Map([](const MapChange<K, V>& change) { return change.value; });
}

}  // namespace tidewheel::core
