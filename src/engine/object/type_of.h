#pragma once

#include <type_traits>

#include "engine/object/component.h"
#include "engine/object/field.h"
#include "engine/object/type_info.h"

namespace tidewheel {

// The description of a component type, made from its BOOST_DESCRIBE_CLASS at the first call.
template <class T>
const TypeInfo& TypeOf();

template <class... Components>
void Types::Add() {
  (Add(TypeOf<Components>()), ...);
}

// "tidewheel::legacy::Symbol" is "legacy.Symbol" in scenes.
std::string SceneName(const std::type_info& type);

namespace detail {

template <class M>
concept Fillable = requires(M& member, Container& container) {
  { member.Fill(container) } -> std::same_as<bool>;
};

template <class T, class Member>
void AddMember(TypeInfo& type) {
  using M = std::remove_reference_t<decltype(std::declval<T&>().*Member::pointer)>;
  constexpr auto address = [](void* component) -> void* {
    return &(static_cast<T*>(static_cast<Component*>(component))->*Member::pointer);
  };
  if constexpr (Fillable<M>) {
    type.injected.push_back(
        {address, [](void* member, Container& container) { return static_cast<M*>(member)->Fill(container); },
         Member::name});
  } else {
    type.fields.push_back({Member::name, address,
                           [](void* field, const Json& value, FieldReader& reader) {
                             Field<M>::Read(*static_cast<M*>(field), value, reader);
                           },
                           [](void* to, const void* from, const CopyMap& map) {
                             Field<M>::Copy(*static_cast<M*>(to), *static_cast<const M*>(from), map);
                           }});
  }
}

// The operation may be one of a base.
template <class T, class Function, class Owner, class R, class... Args>
void AddOperation(TypeInfo& type, R (Owner::*)(Args...)) {
  static_assert(sizeof...(Args) <= 1, "an operation that scenes call takes one value, or none");
  OperationInfo operation;
  operation.name = Function::name;
  if constexpr (sizeof...(Args) == 0) {
    operation.call = [](Component& component, const void*) {
      (void)(static_cast<T&>(component).*Function::pointer)();
    };
  } else {
    using Value = std::remove_cvref_t<boost::mp11::mp_first<boost::mp11::mp_list<Args...>>>;
    operation.parameter = &typeMark<Value>;
    operation.call = [](Component& component, const void* value) {
      (void)(static_cast<T&>(component).*Function::pointer)(*static_cast<const Value*>(value));
    };
    operation.read = [](const Json& json, FieldReader& reader) -> std::shared_ptr<const void> {
      auto value = std::make_shared<Value>();
      Field<Value>::Read(*value, json, reader);
      return value;
    };
  }
  type.operations.push_back(std::move(operation));
}

template <class T>
TypeInfo Describe() {
  using namespace boost::describe;
  TypeInfo type;
  type.name = SceneName(typeid(T));
  if constexpr (!std::is_abstract_v<T>) {
    type.make = []() -> Component* { return new T; };
  }
  boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>(
      [&]<class Member>(Member) { AddMember<T, Member>(type); });
  boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function>>(
      [&]<class Function>(Function) { AddOperation<T, Function>(type, Function::pointer); });
  return type;
}

}  // namespace detail

template <class T>
const TypeInfo& TypeOf() {
  static const TypeInfo type = detail::Describe<T>();
  return type;
}

}  // namespace tidewheel
