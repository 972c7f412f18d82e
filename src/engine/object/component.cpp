#include "engine/object/component.h"

#include "engine/object/world.h"

namespace tidewheel {

void Component::SetOn(bool on) {
  _on = on;
  if (_created) World::Get().Settle(*this);
}

std::string Component::LogName() const {
  if (!_object) return Scoped::LogName();
  return _object->Path() + " " + _type->name;
}

}  // namespace tidewheel
