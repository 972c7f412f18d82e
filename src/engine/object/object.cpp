#include "engine/object/object.h"

#include <algorithm>

#include "engine/object/world.h"

namespace tidewheel {

Object::~Object() {
  for (Component* component : _components) delete component;
}

void Object::SetName(std::string name) { _name = std::move(name); }

bool Object::HasTag(std::string_view tag) const { return std::ranges::find(_tags, tag) != _tags.end(); }

void Object::AddTag(std::string tag) {
  if (!HasTag(tag)) _tags.push_back(std::move(tag));
}

std::string Object::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

std::vector<Object*>& Object::Siblings() const {
  static std::vector<Object*> none;
  return _parent ? _parent->_children : _scene ? _scene->_roots : none;
}

size_t Object::Index() const {
  const auto& siblings = Siblings();
  return std::ranges::find(siblings, this) - siblings.begin();
}

void Object::SetIndex(size_t index) {
  auto& siblings = Siblings();
  if (siblings.empty()) return;
  siblings.erase(std::ranges::find(siblings, this));
  siblings.insert(siblings.begin() + std::min(index, siblings.size()), this);
  World::Get().OrderChanged();
}

void Object::SetParent(Object* parent, Keep keep) {
  if (parent == _parent) return;
  for (Object* above = parent; above; above = above->_parent) {
    if (above == this) throw std::logic_error(Path() + " can't be moved below itself");
  }
  Vector3 position = Position(), scale = WorldScale();
  Quaternion rotation = Rotation();

  auto& before = Siblings();
  if (auto own = std::ranges::find(before, this); own != before.end()) before.erase(own);
  _parent = parent;
  World::Get().Enter(*this, parent ? parent->_scene : _scene);
  Siblings().push_back(this);
  PlaceChanged();

  if (keep == Keep::WorldPlace) {
    Vector3 outer = parent ? parent->WorldScale() : Vector3(1, 1, 1);
    auto part = [](float whole, float outer, float own) { return outer == 0 ? own : whole / outer; };
    SetLocalScale({part(scale.x, outer.x, _scale.x), part(scale.y, outer.y, _scale.y),
                   part(scale.z, outer.z, _scale.z)});
    SetRotation(rotation);
    SetPosition(position);
  }
  World::Get().Refresh({this});
}

Object* Object::FindChild(std::string_view path) const {
  for (Object* child : _children) {
    // Names may contain "/" themselves.
    if (!path.starts_with(child->_name)) continue;
    std::string_view rest = path.substr(child->_name.size());
    if (rest.empty()) return child;
    if (rest[0] != '/') continue;
    if (Object* found = child->FindChild(rest.substr(1))) return found;
  }
  return nullptr;
}

Component* Object::Find(std::string_view type) const {
  for (Component* component : _components) {
    if (component->Type().name == type) return component;
  }
  return nullptr;
}

void Object::SetActive(bool active) {
  if (active == _active) return;
  _active = active;
  World::Get().Refresh({this});
}

Component& Object::Add(const TypeInfo& type) {
  Component& component = Attach(type);
  if (_template) return component;
  World& world = World::Get();
  world.OrderChanged();
  world.Inject(component, world.ContainerOf(*this));
  if (_activeInTree) world.Show({{&component, component.GetLife()}});
  return component;
}

Component& Object::Attach(const TypeInfo& type) {
  if (!type.make) throw std::logic_error(type.name + " is abstract: no object can have it");
  Component* component = type.make();
  component->_object = this;
  component->_type = &type;
  _components.push_back(component);
  return *component;
}

void Object::Remove(Component& component) {
  World::Get().End({{&component, component.GetLife()}});
  World::Get().OrderChanged();
  std::erase(_components, &component);
  delete &component;
}

void Object::Destroy() { World::Get()._dying.push_back(this); }

void Object::DestroyNow() { World::Get().End(*this); }

Task<> Object::WhenDestroyed() {
  if (!_destroyed) _destroyed = std::make_unique<Completion<>>();
  return _destroyed->GetTask();
}

}  // namespace tidewheel
