#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/object/type_info.h"

namespace tidewheel::cabinet {

void AddCabinetTypes(Types& types);

// How the simulated boards of the scene are worked, by their names; cabinet/control/handling.h has the form.
std::map<std::string, std::function<void(const Json& to)>> BoardSettings();

}  // namespace tidewheel::cabinet
