#pragma once

#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/object/component.h"
#include "engine/object/type_of.h"
#include "engine/task/task.h"

namespace tidewheel {

class Scene;

// How an object lies on its canvas: its edges follow the anchors, which are parts of the parent's rectangle.
// With both anchors in one point, `size` is the size; else it is what is added to the part between them.
struct CanvasBox {
  Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vector2 position;  // of the pivot, from the anchors
  Vector2 size;

  friend bool operator==(const CanvasBox&, const CanvasBox&) = default;
};
BOOST_DESCRIBE_STRUCT(CanvasBox, (), (anchorMin, anchorMax, pivot, position, size))

// A named thing in the tree of a scene, with a place, children and components. Among flat pictures, later
// children are drawn over earlier ones. Made and destroyed by the world only; kept elsewhere as Ref<Object>.
class Object final : public Tracked {
 public:
  int Id() const { return _id; }
  const std::string& Name() const { return _name; }
  void SetName(std::string name);
  bool HasTag(std::string_view tag) const;
  void AddTag(std::string tag);
  const std::vector<std::string>& Tags() const { return _tags; }
  // Names from the root to this, with "/" between.
  std::string Path() const;
  // A template is never run: copies of it are. Its fields can be read and set.
  bool IsTemplate() const { return !_scene; }
  // None for templates.
  Scene* GetScene() const { return _scene; }
  // A number by which the content catalog knows what it was made from. Copies take it over.
  int Origin() const { return _origin; }
  void SetOrigin(int origin) { _origin = origin; }

  // Own flag; hidden parents hide it too. Showing and hiding run the components' steps at once.
  bool IsActive() const { return _active; }
  bool IsActiveInTree() const { return _activeInTree; }
  void SetActive(bool active);

  Object* Parent() const { return _parent; }
  // Changes with the tree: whoever moves children in a loop over them takes a copy. Destroy is no such thing.
  std::span<Object* const> Children() const { return _children; }
  size_t Index() const;  // among its siblings
  void SetIndex(size_t index);
  // Without a parent it becomes a root of its scene. What is being destroyed can't be moved any more.
  enum class Keep { WorldPlace, LocalPlace };
  void SetParent(Object* parent, Keep keep = Keep::WorldPlace);
  // Makes it a root of this scene; in World::Lasting() it survives scene changes.
  void SetScene(Scene& scene);
  // By names with "/" between, hidden ones too.
  Object* FindChild(std::string_view path) const;

  // A component, or an interface that one offers: the first of the object, of it and all below, of it and all
  // above.
  template <class T>
  T* Get() const;
  template <class T>
  T* GetInChildren(bool hiddenToo = false) const;
  template <class T>
  T* GetInParents() const;
  template <class T>
  std::vector<T*> GetAll() const;
  template <class T>
  std::vector<T*> GetAllInChildren(bool hiddenToo = false) const;
  // For those who can't do without it: throws when the object has none.
  template <class T>
  T& GetNeeded() const;
  const std::vector<Component*>& Components() const { return _components; }
  Component* Find(std::string_view type) const;

  template <class T>
  T& Add() {
    return static_cast<T&>(Add(TypeOf<T>()));
  }
  Component& Add(const TypeInfo& type);
  template <class T>
  T& GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
  }
  void Remove(Component& component);

  // Runs an operation by its name on each component here that describes one, and says whether any did. It
  // gets the value as it is, if it takes one of that type, else converted as from a scene file.
  bool Call(std::string_view operation);
  template <class T>
  bool Call(std::string_view operation, const T& value);

  // Ends it with all below it, after this frame's updates. Until then it is there as before.
  void Destroy();
  // The same inside this call. References to it read as none after that.
  void DestroyNow();
  // Ends when the object is gone.
  Task<> WhenDestroyed();

  // The place in the parent, and in the world. Angles are degrees about x, y and z.
  Vector3 LocalPosition() const;
  void SetLocalPosition(Vector3 position);
  Vector3 Position() const { return ToWorld().Point({}); }
  void SetPosition(Vector3 position);
  const Quaternion& LocalRotation() const { return _rotation; }
  void SetLocalRotation(const Quaternion& rotation);
  Quaternion Rotation() const;
  void SetRotation(const Quaternion& rotation);
  Vector3 LocalAngles() const { return _rotation.Angles(); }
  void SetLocalAngles(Vector3 degrees) { SetLocalRotation(Quaternion::FromAngles(degrees)); }
  Vector3 Angles() const { return Rotation().Angles(); }
  void SetAngles(Vector3 degrees) { SetRotation(Quaternion::FromAngles(degrees)); }
  // Where its own x, y and z point in the world. Setting one turns it there the shortest way from no
  // rotation.
  Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
  void SetRight(Vector3 direction);
  Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
  void SetUp(Vector3 direction);
  Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
  void SetForward(Vector3 direction);
  Vector3 LocalScale() const { return _scale; }
  void SetLocalScale(Vector3 scale);
  Vector3 WorldScale() const;
  const Matrix& ToWorld() const;
  Vector3 PointToWorld(Vector3 local) const { return ToWorld().Point(local); }
  Vector3 PointToLocal(Vector3 world) const { return ToWorld().Inverse().Point(world); }

  // On a canvas: how it lies there, and its rectangle about its pivot.
  bool HasBox() const { return _hasBox; }
  const CanvasBox& GetBox() const { return _box; }
  void SetBox(const CanvasBox& box);
  Vector2 AnchoredPosition() const { return _box.position; }
  void SetAnchoredPosition(Vector2 position);
  // The size as it is, wherever its edges are anchored.
  Vector2 Size() const;
  void SetSize(Vector2 size);
  Rect LocalRect() const;
  // Changes whenever the place or size of this object does, by itself or with its parents.
  uint32_t PlaceVersion() const;

 private:
  friend class World;
  friend class Scene;
  friend class Copier;
  friend class Component;
  Object(int id, std::string name) : _id(id), _name(std::move(name)) {}
  ~Object() override;

  std::vector<Object*>* Siblings() const;  // none for a template's root
  void Move(Object* parent, Scene* scene, Keep keep);
  Component& Attach(const TypeInfo& type);
  void Count(const TypeInfo& type) {
    _steps |= type.steps;
    _isContext |= type.isContext;
  }
  bool Call(std::string_view operation, TypeMark type, const void* value, const Json& plain);
  Vector2 AnchorPoint() const;
  void PlaceChanged() const;
  void RefreshPlace() const;

  // First what a walk through the tree reads.
  int _id;
  bool _active = true, _activeInTree = false;
  bool _ending = false, _ended = false;  // destruction has begun; it and all below it are as good as gone
  uint16_t _steps = 0;                   // those that its components have
  bool _isContext = false, _hasBox = false;
  mutable bool _placeKnown = false;
  int _origin = 0;
  Object* _parent = nullptr;
  std::vector<Object*> _children;
  std::vector<Component*> _components;
  Scene* _scene = nullptr;

  Vector3 _position;  // with a box, only z
  Quaternion _rotation;
  Vector3 _scale{1, 1, 1};
  CanvasBox _box;
  mutable Matrix _toWorld;
  mutable Vector2 _wholeSize;
  mutable uint32_t _placeVersion = 0;

  std::string _name;
  std::vector<std::string> _tags;
  std::unique_ptr<Completion<>> _destroyed;
};

template <class T>
T* Object::Get() const {
  for (Component* component : _components) {
    if (T* found = dynamic_cast<T*>(component)) return found;
  }
  return nullptr;
}

template <class T>
T& Object::GetNeeded() const {
  if (T* found = Get<T>()) return *found;
  throw std::runtime_error(Path() + " has no " + SceneName(typeid(T)));
}

template <class T>
T* Object::GetInChildren(bool hiddenToo) const {
  if (T* found = Get<T>()) return found;
  for (Object* child : _children) {
    if (!hiddenToo && !child->_active) continue;
    if (T* found = child->GetInChildren<T>(hiddenToo)) return found;
  }
  return nullptr;
}

template <class T>
T* Object::GetInParents() const {
  for (const Object* object = this; object; object = object->_parent) {
    if (T* found = object->Get<T>()) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> Object::GetAll() const {
  std::vector<T*> all;
  for (Component* component : _components) {
    if (T* found = dynamic_cast<T*>(component)) all.push_back(found);
  }
  return all;
}

template <class T>
std::vector<T*> Object::GetAllInChildren(bool hiddenToo) const {
  std::vector<T*> all = GetAll<T>();
  for (Object* child : _children) {
    if (!hiddenToo && !child->_active) continue;
    for (T* found : child->GetAllInChildren<T>(hiddenToo)) all.push_back(found);
  }
  return all;
}

template <class T>
bool Object::Call(std::string_view operation, const T& value) {
  Json plain;
  if constexpr (std::convertible_to<T, Json>) plain = value;
  return Call(operation, &typeMark<T>, &value, plain);
}

// A reference names its object, and means the first component there that is a T.
template <class T>
void Field<Ref<T>>::Read(Ref<T>& field, const Json& value, FieldReader& reader) {
  static_assert(
      requires { sizeof(T); }, "include the header of what this reference names");
  if (value.Kind() != JsonKind::Text) return reader.Fail("needs the path of an object");
  field = nullptr;
  if (value.View().empty()) return;
  Object* object = reader.FindObject(value.Text());
  if (!object) return;
  if constexpr (std::same_as<T, Object>) {
    field = object;
  } else {
    field = object->template Get<T>();
    if (!field) reader.Fail("\"" + value.Text() + "\" has no " + SceneName(typeid(T)));
  }
}

}  // namespace tidewheel
