#include "engine/object/scene_reader.h"

#include <cctype>

namespace tidewheel {

Object& SceneReader::Read(const Json& tree, std::string name) {
  Object& root = Make(tree, std::move(name), nullptr);
  // All objects exist: now references can be found.
  for (const Filling& filling : _fillings) Fill(filling);
  return root;
}

Object& SceneReader::Make(const Json& tree, std::string name, Object* parent) {
  World& world = World::Get();
  Object* object = nullptr;
  if (std::string key = tree["template"].Text(); !key.empty()) {
    if (Object* original = _source.FindTemplate(key))
      object = &world.CopyTemplate(*original, parent);
    else
      Fail("there is no template \"" + key + "\"");
  }
  if (!object) object = &world.MakeTemplate(std::move(name), parent);
  Build(*object, tree);
  return *object;
}

void SceneReader::Build(Object& object, const Json& tree) {
  Object* before = std::exchange(_at, &object);
  if (!tree.IsObject()) Fail("needs an object in { }");
  if (Json name = tree["name"]; name.Kind() == JsonKind::Text) object.SetName(name.Text());
  for (auto [name, value] : tree.Members()) {
    bool own =
        !name.empty() && std::islower(static_cast<unsigned char>(name[0])) && name.find('.') == name.npos;
    if (own) {
      At at(*this, name);
      ReadOwn(object, name, value);
    } else {
      AddComponent(object, name, value, false);
    }
  }
  _at = before;
}

void SceneReader::ReadOwn(Object& object, std::string_view name, const Json& value) {
  if (name == "name" || name == "template") {
    if (value.Kind() != JsonKind::Text) Fail("needs a text");
  } else if (name == "active") {
    bool active = true;
    Field<bool>::Read(active, value, *this);
    object.SetActive(active);
  } else if (name == "tags") {
    std::vector<std::string> tags;
    Field<decltype(tags)>::Read(tags, value, *this);
    for (std::string& tag : tags) object.AddTag(std::move(tag));
  } else if (name == "at") {
    Vector3 position;
    Field<Vector3>::Read(position, value, *this);
    if (object.HasBox())
      object.SetAnchoredPosition(position.XY());
    else
      object.SetLocalPosition(position);
  } else if (name == "turn") {
    Vector3 angles;
    if (value.IsArray())
      Field<Vector3>::Read(angles, value, *this);
    else
      Field<float>::Read(angles.z, value, *this);
    object.SetLocalAngles(angles);
  } else if (name == "scale") {
    Vector3 scale(1, 1, 1);
    if (value.IsArray()) {
      Field<Vector3>::Read(scale, value, *this);
    } else {
      Field<float>::Read(scale.x, value, *this);
      scale = {scale.x, scale.x, scale.x};
    }
    object.SetLocalScale(scale);
  } else if (name == "children") {
    AddChildren(object, value);
  } else if (name == "change") {
    Change(object, value);
  } else if (name == "components") {
    if (!value.IsArray()) return Fail("needs a list");
    for (size_t i = 0; i < value.Size(); ++i) {
      At at(*this, i);
      Json fields = value[i].Copy();
      std::string type = fields["type"].Text();
      if (fields.IsObject()) fields.RemoveMember("type");
      AddComponent(object, type, fields, true);
    }
  } else {
    ReadBox(object, name, value);
  }
}

void SceneReader::ReadBox(Object& object, std::string_view name, const Json& value) {
  CanvasBox box = object.GetBox();
  if (name == "size") {
    Field<Vector2>::Read(box.size, value, *this);
  } else if (name == "pivot") {
    Field<Vector2>::Read(box.pivot, value, *this);
  } else if (name == "anchors") {
    // One point, or the lower left and the upper right one.
    if (value[0].IsArray()) {
      Field<Vector2>::Read(box.anchorMin, value[0], *this);
      Field<Vector2>::Read(box.anchorMax, value[1], *this);
    } else {
      Field<Vector2>::Read(box.anchorMin, value, *this);
      box.anchorMax = box.anchorMin;
    }
  } else {
    return Fail("objects have no such member");
  }
  if (!object.HasBox()) box.position = object.LocalPosition().XY();
  object.SetBox(box);
}

void SceneReader::AddChildren(Object& object, const Json& children) {
  if (!children.IsArray()) return Fail("needs a list of objects");
  for (size_t i = 0; i < children.Size(); ++i) {
    At at(*this, i);
    Make(children[i], "Object", &object);
  }
}

void SceneReader::Change(Object& object, const Json& changes) {
  if (!changes.IsObject()) return Fail("needs child paths with their changes");
  for (auto [path, change] : changes.Members()) {
    if (Object* child = object.FindChild(path))
      Build(*child, change);
    else
      Fail("there is no child \"" + std::string(path) + "\"");
  }
}

void SceneReader::AddComponent(Object& object, std::string_view name, const Json& fields, bool another) {
  const TypeInfo* type = _types.Find(name);
  if (!type || !type->make) return Fail("there is no component type \"" + std::string(name) + "\"");
  Component* component = another ? nullptr : object.Find(name);
  if (!component) component = &object.Add(*type);
  _fillings.push_back({component, fields});
}

void SceneReader::Fill(const Filling& filling) {
  _at = &filling.component->GetObject();
  const TypeInfo& type = filling.component->Type();
  At at(*this, type.name);
  if (!filling.fields.IsObject()) return Fail("needs an object with named fields");
  for (auto [name, value] : filling.fields.Members()) {
    At at(*this, name);
    if (name == "on") {
      bool on = true;
      Field<bool>::Read(on, value, *this);
      filling.component->SetOn(on);
    } else if (const FieldInfo* field = type.Field(name)) {
      field->read(field->address(filling.component), value, *this);
    } else {
      Fail("there is no such field");
    }
  }
}

Object* SceneReader::FindObject(std::string_view name) {
  if (name.starts_with('@')) {
    if (Object* found = _source.FindTemplate(name.substr(1))) return found;
    Fail("there is no template \"" + std::string(name.substr(1)) + "\"");
    return nullptr;
  }
  if (name == ".") return _at;
  for (Object* from = _at; from; from = from->Parent()) {
    if (Object* found = from->FindChild(name)) return found;
  }
  Fail("there is no object \"" + std::string(name) + "\"");
  return nullptr;
}

bool SceneReader::ReadAsset(TypeMark type, const Json& value, void* asset) {
  std::string problem = _source.ReadAsset(type, value, asset);
  if (!problem.empty()) Fail(problem);
  return problem.empty();
}

void SceneReader::Report(const std::string& path, std::string_view problem) {
  std::string place = _at ? _at->Path() : "";
  if (!path.empty()) place += ": " + path;
  _faults.push_back({_file, place, std::string(problem)});
}

}  // namespace tidewheel
