/*
 * Copies a tree in two passes. CopyTree makes the objects with their components and notes where
 * each has gone; CopyFields then fills the components with the help of that map. Filling them in
 * the first pass would miss references to objects further on in the tree, which have no copy yet.
 */
#include "engine/object/copier.h"

namespace tidewheel {

void CopyMap::Add(const void* original, void* copy) { _copies.emplace(original, copy); }

// What isn't in the map comes back as it is, null included if it wasn't added.
void* CopyMap::Find(void* original) const {
  auto found = _copies.find(original);
  return found == _copies.end() ? original : found->second;
}

Object& Copier::Copy(const Object& original) {
  Object& copy = CopyTree(original, nullptr);
  CopyFields();
  return copy;
}

Object& Copier::CopyTree(const Object& original, Object* parent) {
  Object& copy = _world.New(original._name);
  _map.Add(&original, &copy);
  copy._tags = original._tags;
  copy._origin = original._origin;
  copy._active = original._active;
  copy._position = original._position;
  copy._rotation = original._rotation;
  copy._scale = original._scale;
  copy._box = original._box;
  copy._hasBox = original._hasBox;
  copy._parent = parent;
  if (parent) parent->_children.push_back(&copy);

  copy._components.reserve(original._components.size());
  for (const Component* component : original._components) {
    Component& own = copy.Attach(component->Type());
    _map.Add(component, &own);
    _components.emplace_back(component, &own);
  }
  copy._children.reserve(original._children.size());
  // Each call adds its copy to the parent's list itself, so the order of the children is kept.
  for (const Object* child : original._children) CopyTree(*child, &copy);
  return copy;
}

void Copier::CopyFields() {
  for (auto [from, to] : _components) {
    to->_on = from->_on;
    to->Type().Copy(*to, *from, _map);
  }
}

}  // namespace tidewheel
