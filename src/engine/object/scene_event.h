#pragma once

#include "engine/object/object.h"
#include "engine/stream/event.h"

namespace tidewheel {

// The operations that a scene has linked to an event.
class SceneLinks {
 public:
  // `parameter` is the type of the event's value; none when it has none.
  void Read(const Json& value, TypeMark parameter, FieldReader& reader);
  void Copy(const SceneLinks& from, const CopyMap& map);
  void Call(const void* value) const;

 private:
  struct Link {
    Ref<Component> component;
    const OperationInfo* operation;
    std::shared_ptr<const void> constant;
  };
  void ReadOne(const Json& value, TypeMark parameter, FieldReader& reader);

  std::vector<Link> _links;
};

// An event of a component, with a value or none, that code subscribes to and scenes link to operations:
//
//   "clicked": ["Window.Open", {"call": "Sound.Play", "with": "click"}]
//
// names the object, if it is another one, then the operation of the first component there that has it. The
// operation gets the constant, or else the event's value. Links belong to the scene: subscriptions come and
// go beside them, and Clear ends only those.
template <class... Value>
  requires(sizeof...(Value) <= 1)
class SceneEvent : public Event<Value...> {
 public:
  void Raise(Value... value) {
    if constexpr (sizeof...(Value) == 0)
      _links.Call(nullptr);
    else
      (_links.Call(&value), ...);
    Event<Value...>::Raise(std::forward<Value>(value)...);
  }

 private:
  friend struct Field<SceneEvent>;
  SceneLinks _links;
};

template <class... Value>
struct Field<SceneEvent<Value...>> {
  static constexpr TypeMark Parameter() {
    if constexpr (sizeof...(Value) == 0)
      return nullptr;
    else
      return (&typeMark<std::remove_cvref_t<Value>>, ...);
  }
  static void Read(SceneEvent<Value...>& field, const Json& value, FieldReader& reader) {
    field._links.Read(value, Parameter(), reader);
  }
  static void Copy(SceneEvent<Value...>& to, const SceneEvent<Value...>& from, const CopyMap& map) {
    to._links.Copy(from._links, map);
  }
};

}  // namespace tidewheel
