#include "engine/object/scene_event.h"

namespace tidewheel {

void SceneLinks::Read(const Json& value, TypeMark parameter, FieldReader& reader) {
  _links.clear();
  if (!value.IsArray()) return ReadOne(value, parameter, reader);
  for (size_t i = 0; i < value.Size(); ++i) {
    FieldReader::At at(reader, i);
    ReadOne(value[i], parameter, reader);
  }
}

void SceneLinks::ReadOne(const Json& value, TypeMark parameter, FieldReader& reader) {
  Json constant = value["with"];
  std::string call = value.IsObject() ? value["call"].Text() : value.Text();
  size_t dot = call.rfind('.');
  if (dot == call.npos || dot == 0) return reader.Fail("needs an operation: \"Object.Operation\"");
  Object* object = reader.FindObject(call.substr(0, dot));
  if (!object) return;
  std::string name = call.substr(dot + 1);
  for (Component* component : object->Components()) {
    const OperationInfo* operation = component->Type().Operation(name);
    if (!operation) continue;
    Link link{component, operation, nullptr};
    if (operation->parameter && constant.Kind() != JsonKind::Absent) {
      link.constant = operation->read(constant, reader);
    } else if (operation->parameter && operation->parameter != parameter) {
      return reader.Fail("\"" + call + "\" takes a value of another type than the event has");
    }
    _links.push_back(std::move(link));
    return;
  }
  reader.Fail("there is no operation \"" + call + "\"");
}

void SceneLinks::Copy(const SceneLinks& from, const CopyMap& map) {
  _links = from._links;
  for (Link& link : _links) Field<Ref<Component>>::Copy(link.component, Ref(link.component), map);
}

void SceneLinks::Call(const void* value) const {
  for (const Link& link : _links) {
    if (Component* component = link.component.Get())
      link.operation->Run(*component, link.constant ? link.constant.get() : value);
  }
}

}  // namespace tidewheel
