#pragma once

#include "engine/json/record.h"
#include "engine/stream/property.h"

namespace tidewheel {

// Observable fields of records, in JSON like plain ones. Those who watch them are told when a reading changes
// something.
template <class T>
struct JsonValue<Property<T>> {
  static void Read(Property<T>& into, const Json& from) {
    T value = into.Current();
    ReadInto(value, from);
    into.Set(std::move(value));
  }
  static Json Write(const Property<T>& property) { return ToJson(property.Current()); }
};

}  // namespace tidewheel
