/*
 * Demangles a type's name into a string; where demangling fails, the mangled name is given
 * instead.
 */
#include "engine/base/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace tidewheel {

std::string TypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> text(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
  return text ? text.get() : type.name();
}

}  // namespace tidewheel
