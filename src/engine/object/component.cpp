#include "engine/object/component.h"

#include "engine/object/world.h"

namespace tidewheel {

bool Component::IsRunning() const { return _enabled; }

void Component::SetOn(bool on) {
  if (on == _on) return;
  _on = on;
  if (!_object || !_object->IsActiveInTree()) return;
  World::Runners self{{this, GetLife()}};
  on ? World::Get().Show(self) : World::Get().Hide(self);
}

std::string Component::LogName() const {
  if (!_object) return Scoped::LogName();
  return _object->Path() + " " + _type->name;
}

void Component::Skip(FrameStep step) const {
  _type->steps &= ~(1 << static_cast<int>(step));
  World::Get().OrderChanged();
}

}  // namespace tidewheel
