#pragma once

#include "engine/json/record.h"

namespace tidewheel {

// FromJson for what somebody types: a member without a field, such as a misspelt one, throws a JsonError too.
template <class T>
T FromCommand(const Json& command) {
  const Json known = ToJson(T());
  for (auto [name, value] : command.Members()) {
    if (known[name].Kind() == JsonKind::Absent)
      throw JsonError("there is no \"" + std::string(name) + "\" in " + known.Write());
  }
  return FromJson<T>(command);
}

}  // namespace tidewheel
