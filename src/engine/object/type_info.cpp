#include "engine/object/type_info.h"

#include "engine/base/log.h"
#include "engine/object/context.h"
#include "engine/object/type_of.h"

namespace tidewheel {
namespace {

template <class Part>
const Part* Named(const std::vector<Part>& parts, std::string_view name) {
  for (const Part& part : parts) {
    if (part.name == name) return &part;
  }
  return nullptr;
}

}  // namespace

const FieldInfo* TypeInfo::Field(std::string_view name) const { return Named(fields, name); }
const OperationInfo* TypeInfo::Operation(std::string_view name) const { return Named(operations, name); }

void OperationInfo::Run(Component& component, const void* value) const {
  Scope::Enter enter(component.GetScope());
  try {
    call(component, value);
  } catch (const Cancelled&) {
  } catch (...) {
    LogError(component.LogName(), "{} failed: {}", name, Describe(std::current_exception()));
  }
}

Types::Types() { Add<OwnServices>(); }

const TypeInfo* Types::Find(std::string_view name) const {
  auto found = _types.find(std::string(name));
  return found == _types.end() ? nullptr : found->second;
}

std::string SceneName(const std::type_info& type) {
  std::string name = TypeName(type);
  for (std::string_view outer : {"tidewheel::", "(anonymous namespace)::"}) {
    if (size_t at = name.find(outer); at != std::string::npos) name.erase(at, outer.size());
  }
  for (size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  return name;
}

}  // namespace tidewheel
