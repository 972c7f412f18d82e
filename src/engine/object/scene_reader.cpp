/*
 * Builds object trees from JSON in two passes: first all objects and components, then their
 * fields, which wait in `_fields` until the outermost Read works them off. By then the objects
 * that fields name exist, even in templates that refer to each other. A template met on the way
 * comes back into Read through the source and only adds to the same queue. `_place` and `_path`
 * say where reading is, and Fail builds its reports from them.
 */
#include "engine/object/scene_reader.h"

#include <algorithm>
#include <cctype>

namespace tidewheel {
namespace {

constexpr int mostObjects = 50'000;

int CountOf(const Object& object) {
  int count = 1;
  for (const Object* child : object.Children()) count += CountOf(*child);
  return count;
}

}  // namespace

// While it lives, another place is read.
class SceneReader::Inside {
 public:
  Inside(SceneReader& reader, const Place& place, std::string path)
      : _reader(reader),
        _place(std::exchange(reader._place, place)),
        _path(std::exchange(reader._path, std::move(path))) {}
  // Runs when an exception leaves the nested file, too, so that the reader goes on in the file
  // that asked for it.
  ~Inside() {
    _reader._place = _place;
    _reader._path = std::move(_path);
  }

 private:
  SceneReader& _reader;
  Place _place;
  std::string _path;
};

Object& SceneReader::Read(const std::string& file, const Json& tree, std::string name) {
  std::string way;
  for (const File& known : _files) {
    if (known.name == file && known.root) return *known.root;
    // Files without a root are still being built, in the order they were opened. From the first
    // one of the same name on, they form the circle: if a needs b and b needs a, the message ends
    // in "a > b > a".
    if (!known.root && (known.name == file || !way.empty())) way += known.name + " > ";
  }
  if (!way.empty()) throw std::runtime_error("it contains itself: " + way + file);

  bool isOutermost = !_place.file;
  // Places keep pointers to this entry while more files are added; a deque leaves references to
  // its elements valid when it grows at the end.
  File& own = _files.emplace_back(file);
  Inside inside(*this, {&own}, {});
  own.root = &Make(tree, std::move(name), nullptr);
  // The fields of a nested file stay queued, so its caller gets a tree whose objects are complete
  // but whose fields may not be.
  if (!isOutermost) return *own.root;

  // This may read more files, which add theirs at the end.
  for (; !_fields.empty(); _fields.pop_front()) {
    // `inside` is still alive here, so a template that a field asks for counts as nested and is
    // filled by this same loop. The entry is removed only after its use, and the reference to it
    // outlasts additions at the end.
    Fields& next = _fields.front();
    if (next.copied)
      next.copied->CopyFields();
    else
      Fill(next);
  }
  Object& root = *own.root;
  _files.clear();
  return root;
}

Object* SceneReader::FindTemplate(std::string_view key) {
  std::string problem;
  try {
    if (Object* found = _source.FindTemplate(key)) return found;
    problem = "there is none of that name";
  } catch (const std::exception& e) {
    problem = e.what();
  }
  Fail("template \"" + std::string(key) + "\": " + problem);
  return nullptr;
}

// Whether the file may have one more object, or a copy of this one. That it may not is said once.
bool SceneReader::HasRoomFor(const Object* original) {
  int& objects = _place.file->objects;
  // The count stays above the limit once it is passed, which silences later calls. With 49,999
  // objects, a template of 3 brings it to 50,002: one fault is reported, the copy is not made, and
  // nothing more fits into this file.
  if (objects > mostObjects) return false;
  objects += original ? CountOf(*original) : 1;
  if (objects > mostObjects) Fail("these are too many objects; the rest is left out");
  return objects <= mostObjects;
}

Object& SceneReader::Make(const Json& tree, std::string name, Object* parent) {
  Object* object = nullptr;
  if (Json key = tree["template"]; key.Kind() == JsonKind::Text) {
    At at(*this, "template");
    if (Object* original = FindTemplate(key.View()); original && HasRoomFor(original)) {
      auto copier = std::make_unique<Copier>(World::Get());
      object = &copier->CopyTree(*original);
      if (parent) object->SetParent(parent, Object::Keep::LocalPlace);
      // Has to be queued before Build adds the fields that the file gives: the queue runs front to
      // back, so the template's values come first and the changes overwrite them.
      _fields.push_back({.copied = std::move(copier)});
    }
  }
  // Also taken when the template is missing or has no room, so that the remaining members are
  // still read and their mistakes found.
  if (!object) object = &World::Get().MakeTemplate(std::move(name), parent);
  Build(*object, tree);
  return *object;
}

void SceneReader::Build(Object& object, const Json& tree) {
  Place before = std::exchange(_place, {_place.file, &object, _path.size()});
  // Comes ahead of the other members, so that faults in those are reported under the object's
  // final name wherever "name" stands.
  if (Json name = tree["name"]; name.Kind() == JsonKind::Text) object.SetName(name.Text());
  if (!tree.IsObject()) Fail("needs an object in { }");
  for (auto [name, value] : tree.Members()) {
    At at(*this, name);
    // The dot matters for types in namespaces of their own: SceneName writes them like
    // "game.Door", which is a component despite its small first letter.
    bool isOwn =
        !name.empty() && std::islower(static_cast<unsigned char>(name[0])) && name.find('.') == name.npos;
    if (isOwn)
      ReadOwn(object, name, value);
    else
      AddComponent(object, name, 0, value);
  }
  _place = before;
}

void SceneReader::ReadOwn(Object& object, std::string_view name, const Json& value) {
  if (value.IsNone()) return;
  // Build and Make have used these two already; only their kind is checked here.
  if (name == "name" || name == "template") {
    if (value.Kind() != JsonKind::Text) Fail("needs a text");
  } else if (name == "active") {
    bool active = object.IsActive();
    ReadField(active, value, *this);
    object.SetActive(active);
  } else if (name == "tags") {
    std::vector<std::string> tags;
    ReadField(tags, value, *this);
    // Tags add to those the object has from its template and replace none.
    for (std::string& tag : tags) object.AddTag(std::move(tag));
  } else if (name == "at") {
    Vector3 position = object.LocalPosition();
    ReadField(position, value, *this);
    if (object.HasBox()) {
      object.SetAnchoredPosition(position.XY());
      // With a box, "at" counts from the anchor point. For a parent 100 high with its pivot at 0.5
      // and anchors at 1, that point is at y 50, so -40 gives a local y of 10. Taking x and y back
      // from the object lets the next call change only z.
      position = {object.LocalPosition().x, object.LocalPosition().y, position.z};
    }
    object.SetLocalPosition(position);
  } else if (name == "turn") {
    Vector3 angles = object.LocalAngles();
    if (value.IsArray())
      ReadField(angles, value, *this);
    else
      ReadField(angles.z, value, *this);
    object.SetLocalAngles(angles);
  } else if (name == "scale") {
    Vector3 scale = object.LocalScale();
    if (value.IsArray()) {
      ReadField(scale, value, *this);
    } else {
      ReadField(scale.x, value, *this);
      scale = {scale.x, scale.x, scale.x};
    }
    object.SetLocalScale(scale);
  } else if (name == "children") {
    AddChildren(object, value);
  } else if (name == "change") {
    Change(object, value);
  } else if (name == "components") {
    AddComponents(object, value);
  } else {
    ReadBox(object, name, value);
  }
}

void SceneReader::ReadBox(Object& object, std::string_view name, const Json& value) {
  CanvasBox box = object.GetBox();
  if (name == "size") {
    ReadField(box.size, value, *this);
  } else if (name == "pivot") {
    ReadField(box.pivot, value, *this);
  } else if (name == "anchors") {
    // One point, or the lower left and the upper right one.
    if (value[0].IsArray()) {
      ReadField(box.anchorMin, value[0], *this);
      ReadField(box.anchorMax, value[1], *this);
    } else {
      ReadField(box.anchorMin, value, *this);
      box.anchorMax = box.anchorMin;
    }
  } else {
    return Fail("objects have no such member");
  }
  // The first box member turns the position so far into the anchored one. That way "at" means the
  // same whether it stands before or after "size".
  if (!object.HasBox()) box.position = object.LocalPosition().XY();
  object.SetBox(box);
}

void SceneReader::AddChildren(Object& object, const Json& children) {
  if (!children.IsArray()) return Fail("needs a list of objects");
  for (size_t i = 0; i < children.Size(); ++i) {
    At at(*this, i);
    if (!HasRoomFor(nullptr)) return;
    Make(children[i], "Object", &object);
  }
}

void SceneReader::Change(Object& object, const Json& changes) {
  if (!changes.IsObject()) return Fail("needs child paths with their changes");
  for (auto [path, change] : changes.Members()) {
    At at(*this, path);
    if (Object* child = object.FindChild(path))
      Build(*child, change);
    else
      Fail("there is no such child");
  }
}

void SceneReader::AddComponents(Object& object, const Json& components) {
  if (!components.IsArray()) return Fail("needs a list");
  std::vector<std::string> types;
  for (size_t i = 0; i < components.Size(); ++i) {
    At at(*this, i);
    if (components[i].Size() != 1) Fail("needs one component: {\"Type\": {…}}");
    for (auto [type, fields] : components[i].Members()) {
      At at(*this, type);
      // The index is the number of earlier entries of this type: Image, Text, Image gives 0, 0, 1.
      // On a template with one Image, the first entry changes that and the second adds another.
      AddComponent(object, type, std::ranges::count(types, type), fields);
      types.emplace_back(type);
    }
  }
}

// Takes the component with this index among those of the type, or adds one.
void SceneReader::AddComponent(Object& object, std::string_view name, size_t index, const Json& fields) {
  const TypeInfo* type = _types.Find(name);
  if (!type || !type->make) return Fail("there is no such component");
  Component* component = nullptr;
  for (Component* each : object.Components()) {
    // The index counts down only at components of the type. After the match it wraps round to a
    // huge number, so later ones don't match.
    if (&each->Type() == type && index-- == 0) component = each;
  }
  if (!component) component = &object.Add(*type);
  _fields.push_back({.component = component, .given = fields, .place = _place, .path = _path});
}

void SceneReader::Fill(const Fields& fields) {
  Inside inside(*this, fields.place, fields.path);
  Component& component = *fields.component;
  if (!fields.given.IsObject()) return Fail("needs an object with named fields");
  for (auto [name, value] : fields.given.Members()) {
    At at(*this, name);
    if (name == "on") {
      bool on = component.IsOn();
      ReadField(on, value, *this);
      component.SetOn(on);
    } else if (const FieldInfo* field = component.Type().Field(name)) {
      field->kind->read(field->address(component), value, *this);
    } else {
      Fail("there is no such field");
    }
  }
}

Object* SceneReader::FindObject(std::string_view name) {
  if (name.starts_with('@')) return FindTemplate(name.substr(1));
  if (name == ".") return _place.object;
  Object* top = _place.object;
  for (Object* from = top; from; from = from->Parent()) {
    if (Object* found = from->FindChild(name)) return found;
    // Leaves `top` at the topmost object when the loop ends. The search goes outward, so the
    // nearest match wins. FindChild looks only below an object, which is why the topmost one's own
    // name is checked separately.
    top = from;
  }
  if (name == top->Name()) return top;
  if (name.starts_with(top->Name() + '/')) {
    if (Object* found = top->FindChild(name.substr(top->Name().size() + 1))) return found;
  }
  Fail("there is no object \"" + std::string(name) + "\"");
  return nullptr;
}

bool SceneReader::ReadAsset(TypeMark type, const Json& value, void* asset) {
  std::string problem = _source.ReadAsset(type, value, asset);
  if (!problem.empty()) Fail(problem);
  return problem.empty();
}

void SceneReader::Fail(std::string_view problem) {
  std::string place = _place.object ? _place.object->Path() : "";
  // Cuts off the part of the path that led to the object, as the object's own path stands for it.
  // The fault keeps the full path as well.
  std::string_view rest = std::string_view(_path).substr(_place.start);
  if (rest.starts_with('.')) rest.remove_prefix(1);
  if (!rest.empty()) place += (place.empty() ? "" : ": ") + std::string(rest);
  _faults.push_back({_place.file->name, place, std::string(problem), _path});
}

}  // namespace tidewheel
