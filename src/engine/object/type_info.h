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

// How values of one type are read from scene files, and copied with the objects that hold them.
struct ValueKind {
  TypeMark type;
  void (*read)(void* value, const Json& json, FieldReader& reader);
  void (*copy)(void* to, const void* from, const CopyMap& map);
};

// One field of a component, known by name.
struct FieldInfo {
  std::string_view name;
  void* (*address)(Component& component);
  const ValueKind* kind;  // of what lies at the address
};

struct InjectedInfo {
  std::string_view name;
  bool (*fill)(Component& component, Container& container, TypeMark receiver);
};

// An operation that scenes, animation clips and native messages call by name.
struct OperationInfo {
  std::string_view name;
  void (*call)(Component& component, const void* value);
  const ValueKind* parameter = nullptr;  // none: it takes no value
  std::shared_ptr<void> (*make)() = nullptr;

  // A value for it: what a scene file says, or the copy of another one.
  std::shared_ptr<const void> Read(const Json& json, FieldReader& reader) const;
  std::shared_ptr<const void> Copy(const void* value, const CopyMap& map) const;
  // Calls it in the scope of its component. A failure is logged.
  void Run(Component& component, const void* value) const;
};

// What a component type has: read once from its description.
class TypeInfo {
 public:
  std::string name;  // as scenes write it, with the module's namespace: "Image", "legacy.Symbol"
  TypeMark mark = nullptr;
  Component* (*make)() = nullptr;
  // Those of the bases come first.
  std::vector<FieldInfo> fields;
  std::vector<InjectedInfo> injected;
  std::vector<OperationInfo> operations;
  uint16_t steps = 0;      // a bit for each that it, or a base, overrides
  bool isContext = false;  // see ContainerContext

  // For its description, which is compiled for each type.
  void TakeOver(const TypeInfo& base);
  void Add(const FieldInfo& field);
  void Add(const InjectedInfo& member);
  void Add(const OperationInfo& operation);

  const FieldInfo* Field(std::string_view name) const;
  const OperationInfo* Operation(std::string_view name) const;
  // Takes over all fields; references inside the copied tree then point into the copy.
  void Copy(Component& to, const Component& from, const CopyMap& map) const;
  bool Has(Step step) const { return steps >> static_cast<int>(step) & 1; }
};

// The component types that scenes can name. One lives on the app; each module adds its own.
class Types {
 public:
  Types();  // knows what this folder has

  template <class... Components>
  void Add();
  void Add(const TypeInfo& type);
  const TypeInfo* Find(std::string_view name) const;

 private:
  std::unordered_map<std::string, const TypeInfo*> _types;
};

}  // namespace tidewheel
