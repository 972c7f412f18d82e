#pragma once

#include <string>
#include <typeinfo>

namespace tidewheel {

// As it is written in the code, with its namespaces.
std::string TypeName(const std::type_info& type);

}  // namespace tidewheel
