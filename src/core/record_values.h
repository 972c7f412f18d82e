#pragma once

#include "core/localize.h"
#include "engine/json/record.h"
#include "engine/stream/property.h"

// What records from the server can hold besides the plain types.
namespace tidewheel {

// A record with such a field can't be copied: read it as a std::shared_ptr, or with ReadInto.
template <class T>
struct JsonValue<Property<T>> {
  static void Read(Property<T>& into, const Json& from) { into.Set(FromJson<T>(from)); }
  static Json Write(const Property<T>& value) { return ToJson(value.Current()); }
};

template <>
struct JsonValue<core::LocalizeString> {
  static void Read(core::LocalizeString& into, const Json& from) {
    if (!from.IsObject()) {
      into = core::LocalizeString(FromJson<std::string>(from));
      return;
    }
    ReadInto(into.En, from["En"]);
    ReadInto(into.Sc, from["Sc"]);
    ReadInto(into.Tc, from["Tc"]);
  }
  static Json Write(const core::LocalizeString& value) {
    return Json::Object({{"En", value.En}, {"Sc", value.Sc}, {"Tc", value.Tc}});
  }
};

}  // namespace tidewheel
