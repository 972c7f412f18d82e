/*
 * Changes an object's place in the tree and its components, and leaves the consequences to the
 * World. A move is first completed in the object's own data; then Moved notes the new order, and
 * Refresh runs the steps of components that are shown or hidden by it. Calls by name go through
 * the components' described operations, with the value passed as it is or converted by a reader
 * that knows no scene. Destroying is only asked for here: the World ends the tree and frees it
 * later.
 */
#include "engine/object/object.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/world.h"

namespace tidewheel {
namespace {

// Reads the value of a call by name, which knows neither paths nor keys.
class ValueReader : public FieldReader {
 public:
  // Only the last problem is kept; Call takes an empty text for success.
  void Fail(std::string_view text) override { problem = text; }
  Object* FindObject(std::string_view) override {
    Fail("it takes an object, not its name");
    return nullptr;
  }
  bool ReadAsset(TypeMark, const Json&, void*) override {
    Fail("it takes more than a number or text");
    return false;
  }
  std::string problem;
};

}  // namespace

Object::~Object() {
  // The last added goes first. Children aren't touched: the World deletes them as objects of their
  // own.
  for (size_t i = _components.size(); i-- > 0;) delete _components[i];
}

void Object::SetName(std::string name) { _name = std::move(name); }

bool Object::HasTag(std::string_view tag) const { return std::ranges::find(_tags, tag) != _tags.end(); }

void Object::AddTag(std::string tag) {
  if (!HasTag(tag)) _tags.push_back(std::move(tag));
}

std::string Object::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

std::vector<Object*>* Object::Siblings() const {
  return _parent ? &_parent->_children : _scene ? &_scene->_roots : nullptr;
}

size_t Object::Index() const {
  const auto* siblings = Siblings();
  return siblings ? std::ranges::find(*siblings, this) - siblings->begin() : 0;
}

void Object::SetIndex(size_t index) {
  auto* siblings = Siblings();
  if (!siblings || _ended) return;
  // The index counts without the object itself: in A, B, C, D, moving A to 2 gives B, C, A, D. One
  // that is too large means the end.
  siblings->erase(std::ranges::find(*siblings, this));
  siblings->insert(siblings->begin() + std::min(index, siblings->size()), this);
  World::Get().Moved(*this);
}

void Object::SetParent(Object* parent, Keep keep) {
  if (parent != _parent) Move(parent, parent ? parent->_scene : _scene, keep);
}

void Object::SetScene(Scene& scene) {
  if (_parent || _scene != &scene) Move(nullptr, &scene, Keep::WorldPlace);
}

void Object::Move(Object* parent, Scene* scene, Keep keep) {
  // The checks come before the first change, so a throw from them leaves the tree as it was.
  if (_ended || (parent ? parent->_ended : scene && scene->_ending)) throw GoneError();
  if (!scene != !_scene) throw std::logic_error(Path() + ": templates are copied into a scene, not moved");
  for (Object* above = parent; above; above = above->_parent) {
    if (above == this) throw std::logic_error(Path() + " can't be moved below itself");
  }
  Vector3 position = Position(), scale = WorldScale();
  Quaternion rotation = Rotation();

  // Siblings() goes by _parent and _scene, so the object leaves its old list before they change
  // and joins the new one after.
  if (auto* siblings = Siblings()) std::erase(*siblings, this);
  _parent = parent;
  World& world = World::Get();
  world.Enter(*this, scene);
  if (auto* siblings = Siblings()) siblings->push_back(this);
  PlaceChanged();

  if (keep == Keep::WorldPlace) {
    Vector3 outer = parent ? parent->WorldScale() : Vector3(1, 1, 1);
    // What a scale of 0 hides, before or after, keeps its own.
    auto part = [](float whole, float outer, float own) {
      // A world scale of 6 below a parent of 2 becomes 3.
      return whole == 0 || outer == 0 ? own : whole / outer;
    };
    SetLocalScale({part(scale.x, outer.x, _scale.x), part(scale.y, outer.y, _scale.y),
                   part(scale.z, outer.z, _scale.z)});
    SetRotation(rotation);
    SetPosition(position);
  }
  world.Moved(*this);
  // Last, since the steps it runs may change the tree again.
  world.Refresh({this});
}

Object* Object::FindChild(std::string_view path) const {
  for (Object* child : _children) {
    // Names may contain "/" themselves.
    if (!path.starts_with(child->_name)) continue;
    // With children "a" and "a/b", the path "a/b/c" looks for "b/c" in the first, then for "c" in
    // the second.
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
  World& world = World::Get();
  world.CheckParent(this);
  Component& component = Attach(type);
  if (IsTemplate()) return component;
  world.Begin(component);
  return component;
}

Component& Object::Attach(const TypeInfo& type) {
  if (!type.make) throw std::logic_error(type.name + " is abstract: no object can have it");
  Component* component;
  {
    Scope::Enter enter(Scope::Root());  // what a constructor begins is nobody else's work
    component = type.make();
  }
  // Set only after the constructor has run, which therefore can't use them yet; if it throws, the
  // object is unchanged.
  component->_object = this;
  component->_type = &type;
  _components.push_back(component);
  Count(type);
  return *component;
}

void Object::Remove(Component& component) { World::Get().Remove(component); }

bool Object::Call(std::string_view operation) { return Call(operation, nullptr, nullptr, {}); }

bool Object::Call(std::string_view operation, TypeMark type, const void* value, const Json& plain) {
  bool found = false;
  // Over a copy, since an operation may add or remove components. Removed ones are still in
  // memory, marked _ending, and are passed over.
  for (Component* component : std::vector(_components)) {
    const OperationInfo* info = component->Type().Operation(operation);
    if (!info || component->_ending) continue;
    found = true;
    if (!info->parameter || info->parameter->type == type) {
      info->Run(*component, value);
      continue;
    }
    ValueReader reader;
    auto read = info->Read(plain, reader);
    if (reader.problem.empty())
      info->Run(*component, read.get());
    else
      LogError(component->LogName(), "{} can't be called: {}", operation, reader.problem);
  }
  return found;
}

// An object noted twice ends once: World::End passes over what has ended.
void Object::Destroy() { World::Get()._toDestroy.push_back(this); }

void Object::DestroyNow() { World::Get().End({this}); }

Task<> Object::WhenDestroyed() {
  if (!_destroyed) _destroyed = std::make_unique<Completion<>>();
  // World::End has already been past such an object, so the wait must be ended here.
  if (GetLife().IsOver()) _destroyed->Set();
  return _destroyed->GetTask();
}

}  // namespace tidewheel
