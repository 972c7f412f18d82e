#pragma once

#include "engine/object/world.h"

namespace tidewheel {

inline int64_t CountWithAllBelow(const Object& object) {
  int64_t count = 1;
  for (const Object* child : object.Children()) count += CountWithAllBelow(*child);
  return count;
}

// Hidden ones too, but no templates: those of a window come when luck first shows it, and stay.
inline int64_t ObjectsInScenes() {
  int64_t count = 0;
  for (const Scene* scene : World::Get().Scenes()) {
    for (const Object* root : scene->Roots()) count += CountWithAllBelow(*root);
  }
  return count;
}

}  // namespace tidewheel
