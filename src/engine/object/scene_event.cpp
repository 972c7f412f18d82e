/*
 * Turns the operation names that a scene gives for an event into links, and runs those when the
 * event is raised. Reading finds component and operation once, so that Call needs no lookup by
 * name; Copy redirects the links to the copied tree.
 */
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
  std::string call = value.IsObject() ? value["call"].Text() : value.Text();
  Json constant = value["with"];
  size_t dot = call.rfind('.');
  Object* object = reader.FindObject(dot == call.npos ? "." : call.substr(0, dot));
  if (!object) return;
  std::string name = call.substr(dot + 1);  // all of it without a dot
  for (Component* component : object->Components()) {
    const OperationInfo* operation = component->Type().Operation(name);
    if (!operation) continue;
    Link link{component, operation, nullptr};
    bool hasConstant = constant.Kind() != JsonKind::Absent;
    // An operation that takes a value needs a constant or an event of exactly its parameter type,
    // because Call passes the value as an untyped pointer. A needless constant is reported, but
    // the link is still made.
    if (!operation->parameter) {
      if (hasConstant) reader.Fail("\"" + call + "\" takes no value");
    } else if (hasConstant) {
      FieldReader::At at(reader, "with");
      link.constant = operation->Read(constant, reader);
    } else if (operation->parameter->type != parameter) {
      return reader.Fail("\"" + call + "\" takes a value of another type than the event has");
    }
    _links.push_back(std::move(link));
    return;
  }
  reader.Fail("there is no operation \"" + call + "\"");
}

void SceneLinks::Copy(const SceneLinks& from, const CopyMap& map) {
  _links = from._links;
  for (Link& link : _links) {
    // The source is a temporary copy of the reference, as the link is both source and target here.
    Field<Ref<Component>>::Copy(link.component, Ref(link.component), map);
    // It may refer to the copied tree, too.
    if (link.constant) link.constant = link.operation->Copy(link.constant.get(), map);
  }
}

void SceneLinks::Call(const void* value) const {
  for (const Link& link : _links) {
    // A link whose component is gone is skipped, and the others still run.
    if (Component* component = link.component.Get())
      link.operation->Run(*component, link.constant ? link.constant.get() : value);
  }
}

}  // namespace tidewheel
