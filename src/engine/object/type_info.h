#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/inject/container.h"
#include "engine/json/json.h"

namespace tidewheel {

class Component;
class CopyMap;
class FieldReader;
enum class Step : uint8_t;

// One field of a component, known by name.
struct FieldInfo {
  std::string name;
  void* (*address)(Component& component);
  void (*read)(void* field, const Json& value, FieldReader& reader);
  TypeMark type;  // what lies at the address
};

struct InjectedInfo {
  std::string name;
  bool (*fill)(Component& component, Container& container);
};

// An operation that scenes, animation clips and native messages call by name.
struct OperationInfo {
  std::string name;
  TypeMark parameter = nullptr;  // none: it takes no value
  void (*call)(Component& component, const void* value) = nullptr;
  // Makes the value from what a scene file says.
  std::shared_ptr<const void> (*read)(const Json& value, FieldReader& reader) = nullptr;

  // Calls it in the scope of its component. A failure is logged.
  void Run(Component& component, const void* value) const;
};

// What a component type has: read once from its description.
class TypeInfo {
 public:
  std::string name;  // as scenes write it, with the module's namespace: "Image", "legacy.Symbol"
  Component* (*make)() = nullptr;
  std::vector<FieldInfo> fields;
  std::vector<InjectedInfo> injected;
  std::vector<OperationInfo> operations;
  // Takes over all fields; references inside the copied tree then point into the copy.
  void (*copy)(Component& to, const Component& from, const CopyMap& map) = nullptr;
  uint16_t steps = 0;      // a bit for each that it, or a base, overrides
  bool isContext = false;  // see ContainerContext

  const FieldInfo* Field(std::string_view name) const;
  const OperationInfo* Operation(std::string_view name) const;
  bool Has(Step step) const { return steps >> static_cast<int>(step) & 1; }
};

// The component types that scenes can name. One lives on the app; each module adds its own.
class Types {
 public:
  Types();  // knows what this folder has

  template <class... Components>
  void Add();
  void Add(const TypeInfo& type) { _types[type.name] = &type; }
  const TypeInfo* Find(std::string_view name) const;

 private:
  std::unordered_map<std::string, const TypeInfo*> _types;
};

}  // namespace tidewheel
