#pragma once

#include <utility>
#include <vector>

#include "engine/object/world.h"

namespace tidewheel {

// Makes the copy of one object tree, complete but not yet placed anywhere.
class Copier {
 public:
  explicit Copier(World& world) : _world(world) {}
  Object& Copy(const Object& original);

 private:
  Object& CopyTree(const Object& original, Object* parent);

  World& _world;
  CopyMap _map;
  std::vector<std::pair<const Component*, Component*>> _components;
};

}  // namespace tidewheel
