#pragma once

#include "engine/object/world.h"

namespace tidewheel::cabinet {

// None when no scene shows one.
template <class T>
T* FirstInScenes() {
  for (Scene* scene : World::Get().Scenes()) {
    if (T* found = scene->FindFirst<T>()) return found;
  }
  return nullptr;
}

}  // namespace tidewheel::cabinet
