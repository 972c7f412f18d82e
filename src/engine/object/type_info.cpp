/*
 * Holds what scenes can reach in component types by name: fields, operations and the types
 * themselves. Lookups by name lead to entries whose functions read, copy or call on untyped
 * values, so each value has to come from the same entry's `make` or match its parameter type.
 */
#include "engine/object/type_info.h"

#include "engine/object/context.h"
#include "engine/object/type_of.h"
#include "engine/task/guard.h"

namespace tidewheel {
namespace {

// The last one: a type's own go before those of its bases.
template <class Part>
const Part* Named(const std::vector<Part>& parts, std::string_view name) {
  for (size_t i = parts.size(); i-- > 0;) {
    if (parts[i].name == name) return &parts[i];
  }
  return nullptr;
}

}  // namespace

const FieldInfo* TypeInfo::Field(std::string_view name) const { return Named(fields, name); }
const OperationInfo* TypeInfo::Operation(std::string_view name) const { return Named(operations, name); }

void TypeInfo::Copy(Component& to, const Component& from, const CopyMap& map) const {
  for (const FieldInfo& field : fields)
    field.kind->copy(field.address(to), field.address(const_cast<Component&>(from)), map);
}

void TypeInfo::TakeOver(const TypeInfo& base) {
  // Has to run before the type's own parts are added, since Named searches from the end. If base
  // and type both have "color", at 0 and 1, the search finds 1.
  fields.insert(fields.end(), base.fields.begin(), base.fields.end());
  injected.insert(injected.end(), base.injected.begin(), base.injected.end());
  operations.insert(operations.end(), base.operations.begin(), base.operations.end());
}
void TypeInfo::Add(const FieldInfo& field) { fields.push_back(field); }
void TypeInfo::Add(const InjectedInfo& member) { injected.push_back(member); }
void TypeInfo::Add(const OperationInfo& operation) { operations.push_back(operation); }

std::shared_ptr<const void> OperationInfo::Read(const Json& json, FieldReader& reader) const {
  std::shared_ptr<void> value = make();
  parameter->read(value.get(), json, reader);
  return value;
}

std::shared_ptr<const void> OperationInfo::Copy(const void* value, const CopyMap& map) const {
  std::shared_ptr<void> copy = make();
  parameter->copy(copy.get(), value, map);
  return copy;
}

void OperationInfo::Run(Component& component, const void* value) const {
  Scope::Enter enter(component.GetScope());
  try {
    call(component, value);
  } catch (...) {
    // The failure ends here, so one failing operation does not keep SceneLinks::Call from running
    // the next.
    LogFailure(component, name);
  }
}

Types::Types() { Add<OwnServices>(); }

// Only the address is kept, so the type has to outlive this registry. A second type of the same
// name takes the place of the first.
void Types::Add(const TypeInfo& type) { _types[type.name] = &type; }

const TypeInfo* Types::Find(std::string_view name) const {
  auto found = _types.find(std::string(name));
  return found == _types.end() ? nullptr : found->second;
}

std::string SceneName(const std::type_info& type) {
  std::string name = TypeName(type);
  for (std::string_view outer : {"tidewheel::", "(anonymous namespace)::"}) {
    if (size_t at = name.find(outer); at != std::string::npos) name.erase(at, outer.size());
  }
  // Nested types get dots: "tidewheel::Door::State" has lost its namespace by now and becomes
  // "Door.State".
  for (size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  return name;
}

}  // namespace tidewheel
