#pragma once

#include <cstdint>
#include <functional>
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

// One field of a component or record, known by name.
struct FieldInfo {
  std::string name;
  void* (*address)(void* owner);
  void (*read)(void* field, const Json& value, FieldReader& reader);
  // Takes over the value; references inside the copied tree then point into the copy. None: runtime state.
  void (*copy)(void* to, const void* from, const CopyMap& map);
};

struct InjectedInfo {
  void* (*address)(void* owner);
  bool (*fill)(void* member, Container& container);
  std::string service;
};

// An operation that scenes, animation clips and native messages call by name.
struct OperationInfo {
  std::string name;
  TypeMark parameter = nullptr;  // none: it takes no value
  void (*call)(Component& component, const void* value) = nullptr;
  // Makes the constant that a scene hands over.
  std::shared_ptr<const void> (*read)(const Json& value, FieldReader& reader) = nullptr;
};

// What a component type has: read once from its description.
class TypeInfo {
 public:
  std::string name;  // as scenes write it, with the module's namespace: "Image", "legacy.Symbol"
  Component* (*make)() = nullptr;
  std::vector<FieldInfo> fields;
  std::vector<InjectedInfo> injected;
  std::vector<OperationInfo> operations;

  const FieldInfo* Field(std::string_view name) const;
  const OperationInfo* Operation(std::string_view name) const;

  // The frame steps that the type has: all, until it has shown which it lacks.
  mutable uint8_t steps = 0xff;
};

// The component types that scenes can name. One lives on the app; each module adds its own.
class Types {
 public:
  template <class... Components>
  void Add();
  void Add(const TypeInfo& type) { _types[type.name] = &type; }
  const TypeInfo* Find(std::string_view name) const;

 private:
  std::unordered_map<std::string, const TypeInfo*> _types;
};

}  // namespace tidewheel
