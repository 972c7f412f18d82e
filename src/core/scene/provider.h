#pragma once

#include <fmt/core.h>

#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

namespace tidewheel::core {

// Finds objects by name. T is a handle, such as a sprite or a reference.
template <class T>
class Provider {
 public:
  // Two objects of one name, or one without, throw std::invalid_argument.
  template <class F>
  Provider(const std::vector<T>& objects, F nameOf) {
    for (const T& object : objects) {
      std::string name = std::invoke(nameOf, object);
      if (name.empty() || !_objects.emplace(name, object).second) {
        throw std::invalid_argument(fmt::format("no name, or one that is taken: \"{}\"", name));
      }
    }
  }

  // None when there is none of that name.
  T Get(const std::string& name) const {
    auto found = _objects.find(name);
    return found == _objects.end() ? T() : found->second;
  }
  bool Contains(const std::string& name) const { return _objects.contains(name); }

 private:
  std::unordered_map<std::string, T> _objects;
};

}  // namespace tidewheel::core
