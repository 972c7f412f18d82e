/*
 * Holds the parts of a component that need the world or its routines, which are made at the first
 * request.
 */
#include "engine/object/component.h"

#include "engine/object/world.h"
#include "engine/task/routines.h"

namespace tidewheel {

Component::Component() = default;
Component::~Component() = default;

void Component::SetOn(bool on) {
  _on = on;
  // Before creation the switch is only noted.
  if (_created) World::Get().Settle(*this);
}

Routines& Component::GetRoutines() {
  if (!_routines) _routines = std::make_unique<Routines>();
  return *_routines;
}

std::string Component::LogName() const {
  if (!_object) return Scoped::LogName();
  return _object->Path() + " " + _type->name;
}

}  // namespace tidewheel
