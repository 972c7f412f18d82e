#pragma once

#include "engine/object/object.h"
#include "engine/task/guard.h"

namespace tidewheel {

// The running components of an object that offer an interface, in their order.
template <class Interface>
std::vector<Ref<Interface>> Reacting(const Object& object) {
  std::vector<Ref<Interface>> found;
  for (Component* component : object.Components()) {
    if (!component->IsRunning()) continue;
    if (auto* reacts = dynamic_cast<Interface*>(component)) found.push_back(reacts);
  }
  return found;
}

// Calls those that are still there when their turn comes.
template <class Interface, class Call>
void Tell(std::vector<Ref<Interface>> components, const Call& call) {
  for (const Ref<Interface>& each : components) {
    if (Interface* reacts = each.Get()) Guard(dynamic_cast<const Scoped&>(*reacts), [&] { call(*reacts); });
  }
}

// The first object that has any of these, from this one up.
template <class... Interfaces>
Object* FindReacting(Object* object) {
  while (object && (Reacting<Interfaces>(*object).empty() && ...)) object = object->Parent();
  return object;
}

}  // namespace tidewheel
