#pragma once

#include "core/text/localize.h"
#include "engine/object/property_value.h"

// What records from the server can hold besides the plain types.
namespace tidewheel {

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
