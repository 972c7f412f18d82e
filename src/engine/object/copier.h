#pragma once

#include <utility>
#include <vector>

#include "engine/object/copy_map.h"
#include "engine/object/world.h"

namespace tidewheel {

// Makes the copy of one object tree, complete but not yet placed anywhere.
class Copier {
 public:
  explicit Copier(World& world) : _world(world) {}
  Object& Copy(const Object& original);

  // The same in two parts: first the objects with their components, then what the fields hold.
  Object& CopyTree(const Object& original) { return CopyTree(original, nullptr); }
  void CopyFields();

 private:
  Object& CopyTree(const Object& original, Object* parent);

  World& _world;
  CopyMap _map;
  std::vector<std::pair<const Component*, Component*>> _components;
};

}  // namespace tidewheel
