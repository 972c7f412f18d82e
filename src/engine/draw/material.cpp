/*
 * Reads and writes a material's values by name: the name's index in the shader's list is also its
 * slot here. The search is linear, and an unknown name throws before anything changes.
 */
#include "engine/draw/material.h"

#include <fmt/core.h>

#include <stdexcept>

namespace tidewheel {

size_t Material::IndexOf(std::string_view name) const {
  const auto& values = _shader->Values();
  for (size_t i = 0; i < values.size(); i++) {
    if (values[i].name == name) return i;
  }
  throw std::invalid_argument(fmt::format("shader {} has no value {}", _shader->Name(), name));
}

void Material::Set(std::string_view name, float x, float y, float z, float w) {
  // Nothing checks the kind: the painter reads numbers or texture as the shader's value says.
  _values[IndexOf(name)].numbers = {x, y, z, w};
}

void Material::Set(std::string_view name, std::shared_ptr<const Texture> texture) {
  _values[IndexOf(name)].texture = std::move(texture);
}

std::array<float, 4> Material::Get(std::string_view name) const { return _values[IndexOf(name)].numbers; }

}  // namespace tidewheel
