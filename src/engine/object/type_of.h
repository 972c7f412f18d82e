/*
 * Turns what Boost.Describe knows of a component class into a TypeInfo: its fields, injected
 * members, operations and overridden steps. TypeOf builds it through detail::Describe, which goes
 * through the bases before the class itself; a base component contributes the result of its own
 * TypeOf. The entries hold plain function pointers that cast a Component& to T, so they may only
 * be called with a component that really is a T. A missing description or a left-out base fails a
 * static assertion.
 */
#pragma once

#include <boost/describe/bases.hpp>
#include <type_traits>

#include "engine/object/component.h"
#include "engine/object/field.h"
#include "engine/object/type_info.h"

namespace tidewheel {

class ContainerContext;

// The description of a component type, made from its BOOST_DESCRIBE_CLASS at the first call.
template <class T>
const TypeInfo& TypeOf();

template <class... Components>
void Types::Add() {
  static_assert(((std::is_default_constructible_v<Components> || std::is_abstract_v<Components>)&&...),
                "a component is constructed without arguments");
  (Add(TypeOf<Components>()), ...);
}

// "tidewheel::legacy::Symbol" is "legacy.Symbol" in scenes.
std::string SceneName(const std::type_info& type);

namespace detail {

template <class M>
concept Fillable = requires(M& member, Container& container, TypeMark receiver) {
  { member.Fill(container, receiver) } -> std::same_as<bool>;
};

template <class M>
void ReadValue(void* value, const Json& json, FieldReader& reader) {
  ReadField(*static_cast<M*>(value), json, reader);
}
template <class M>
void CopyValue(void* to, const void* from, const CopyMap& map) {
  Field<M>::Copy(*static_cast<M*>(to), *static_cast<const M*>(from), map);
}
template <class M>
constexpr ValueKind valueKind{&typeMark<M>, ReadValue<M>, CopyValue<M>};

// Member is a descriptor type, so its name and pointer are known without a capture; only lambdas
// without captures turn into the function pointers that TypeInfo holds. The cast goes to T rather
// than to the class that declares the member, which may be a base that can't be reached from
// Component&.
template <class T, class Member>
void AddMember(TypeInfo& type) {
  using M = std::remove_reference_t<decltype(std::declval<T&>().*Member::pointer)>;
  if constexpr (Fillable<M>) {
    type.Add(InjectedInfo{Member::name, [](Component& component, Container& container, TypeMark receiver) {
                            return (static_cast<T&>(component).*Member::pointer).Fill(container, receiver);
                          }});
  } else {
    type.Add(FieldInfo{
        Member::name,
        [](Component& component) -> void* { return &(static_cast<T&>(component).*Member::pointer); },
        &valueKind<M>});
  }
}

// What is kept for a parameter until the call.
template <class Parameter>
struct ValueOf {
  using Type = std::remove_cvref_t<Parameter>;
  // Scene, for one, is Tracked: a parameter Scene& would be stripped to Scene here, and the kept
  // value would be a scene instead of a reference to one.
  static_assert(!std::derived_from<Type, Tracked>, "an operation that scenes call takes objects as Ref");
};
// A view owns no characters, but the value has to last from reading until the call, so an owning
// string is kept and turns back into a view when it is passed.
template <>
struct ValueOf<std::string_view> {
  using Type = std::string;
};

template <class Value>
std::shared_ptr<void> MakeValue() {
  return std::make_shared<Value>();
}

// The kept value is passed as const, so one value can serve several calls. For a parameter const
// std::string& it is a std::string. Whatever the operation returns is dropped.
template <class T, class Function, class... Args>
void AddOperation(TypeInfo& type, boost::mp11::mp_list<Args...>) {
  static_assert(sizeof...(Args) <= 1, "an operation that scenes call takes one value, or none");
  if constexpr (sizeof...(Args) == 0) {
    type.Add(OperationInfo{Function::name, [](Component& component, const void*) {
                             static_cast<void>((static_cast<T&>(component).*Function::pointer)());
                           }});
  } else {
    using Value = typename ValueOf<boost::mp11::mp_first<boost::mp11::mp_list<Args...>>>::Type;
    type.Add(OperationInfo{Function::name,
                           [](Component& component, const void* value) {
                             static_cast<void>((static_cast<T&>(component).*
                                                Function::pointer)(*static_cast<const Value*>(value)));
                           },
                           &valueKind<Value>, MakeValue<Value>});
  }
}

template <class R, class C, class... Args>
boost::mp11::mp_list<Args...> ArgumentsOf(R (C::*)(Args...));
template <class R, class C, class... Args>
boost::mp11::mp_list<Args...> ArgumentsOf(R (C::*)(Args...) const);

// Which steps a type has. Naming one gives the class that overrides it last; one that is private there can't
// be named from here at all.
template <class T>
struct StepsOf : T {
  // S makes the names below depend on a template parameter: one that can't be accessed then makes
  // its condition false instead of stopping the compilation. Deriving from T lets protected
  // overrides be named too.
  template <class S = StepsOf>
  static consteval uint16_t Find() {
    using Own = void (Component::*)();
    // All bits start set, and one is cleared only where the name still leads to Component's own
    // method. If T overrides just Update, &S::Update is a void (T::*)() and that bit stays. A
    // private override stays set as well, since its condition fails.
    uint16_t found = (1 << steps) - 1;
    auto lacks = [&](Step step) { found &= ~(1 << static_cast<int>(step)); };
    if constexpr (requires { requires std::same_as<decltype(&S::Created), Own>; }) lacks(Step::Created);
    if constexpr (requires { requires std::same_as<decltype(&S::Enabled), Own>; }) lacks(Step::Enabled);
    if constexpr (requires { requires std::same_as<decltype(&S::Started), Own>; }) lacks(Step::Started);
    if constexpr (requires { requires std::same_as<decltype(&S::Disabled), Own>; }) lacks(Step::Disabled);
    if constexpr (requires { requires std::same_as<decltype(&S::Destroyed), Own>; }) lacks(Step::Destroyed);
    if constexpr (requires { requires std::same_as<decltype(&S::FixedUpdate), Own>; })
      lacks(Step::FixedUpdate);
    if constexpr (requires { requires std::same_as<decltype(&S::Update), Own>; }) lacks(Step::Update);
    if constexpr (requires { requires std::same_as<decltype(&S::LateUpdate), Own>; }) lacks(Step::LateUpdate);
    if constexpr (requires { requires std::same_as<decltype(&S::EndOfFrame), Own>; }) lacks(Step::EndOfFrame);
    if constexpr (requires { requires std::same_as<decltype(&S::Panel), Own>; }) lacks(Step::Panel);
    return found;
  }
};
// A final class can't be derived from, so it counts as having every step, including those it
// merely inherits.
template <class T>
  requires std::is_final_v<T>
struct StepsOf<T> {
  static consteval uint16_t Find() { return (1 << steps) - 1; }
};

template <class T>
consteval bool IsDescribed() {
  using namespace boost::describe;
  if constexpr (!has_describe_bases<T>::value || !has_describe_members<T>::value) {
    return false;
  } else {
    return []<template <class...> class L, class... Base>(L<Base...>) {
      return (IsDescribed<typename Base::type>() && ...);
    }(describe_bases<T, mod_any_access>());
  }
}

// Folding || over no bases gives false, so a chain that ends anywhere but in Component is turned
// down. Describe asks this only after IsDescribed, because describe_bases needs a description at
// each level.
template <class T>
consteval bool NamesBaseComponent() {
  using namespace boost::describe;
  return std::same_as<T, Component> || []<template <class...> class L, class... Base>(L<Base...>) {
    return (NamesBaseComponent<typename Base::type>() || ...);
  }(describe_bases<T, mod_any_access>());
}

template <class T, template <class...> class L, class... Member>
void AddMembers(TypeInfo& type, L<Member...>) {
  (AddMember<T, Member>(type), ...);
}
template <class T, template <class...> class L, class... Function>
void AddOperations(TypeInfo& type, L<Function...>) {
  (AddOperation<T, Function>(type, decltype(ArgumentsOf(Function::pointer))()), ...);
}

// Adds what C describes: T itself, or a base that is no component.
template <class T, class C>
void AddParts(TypeInfo& type) {
  using namespace boost::describe;
  // A base that is no component is walked with T unchanged, so that its members get accessors that
  // start from the component.
  auto addBase = [&]<class Base>(Base) {
    if constexpr (std::derived_from<typename Base::type, Component>)
      type.TakeOver(TypeOf<typename Base::type>());
    else
      AddParts<T, typename Base::type>(type);
  };
  boost::mp11::mp_for_each<describe_bases<C, mod_any_access>>(addBase);
  // Neither query asks for inherited members: the bases were added just before, and would be
  // listed twice.
  AddMembers<T>(type, describe_members<C, mod_any_access>());
  AddOperations<T>(type, describe_members<C, mod_any_access | mod_function>());
}

template <class T>
TypeInfo Describe() {
  static_assert(std::derived_from<T, Component>, "only components are described this way");
  static_assert(
      IsDescribed<T>(),
      "this component, or a base that its description names, has no description of its own: end "
      "the class with BOOST_DESCRIBE_CLASS(Name, (Base), (public), (protected), (private members))");
  TypeInfo type;
  // Without a description the rest isn't compiled, which leaves the assertion above as the message
  // to read.
  if constexpr (IsDescribed<T>()) {
    static_assert(NamesBaseComponent<T>(),
                  "the description of this component leaves out its base, and so the base's fields: "
                  "BOOST_DESCRIBE_CLASS(Name, (Base), …)");
    type.name = SceneName(typeid(T));
    type.mark = &typeMark<T>;
    // Stays null for an abstract type.
    if constexpr (std::is_default_constructible_v<T>) type.make = []() -> Component* { return new T; };
    AddParts<T, T>(type);
    type.steps = StepsOf<T>::Find();
    type.isContext = std::derived_from<T, ContainerContext>;
  }
  return type;
}

}  // namespace detail

template <class T>
const TypeInfo& TypeOf() {
  static const TypeInfo type = detail::Describe<T>();
  return type;
}

}  // namespace tidewheel
