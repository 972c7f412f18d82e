/*
 * Fills fields from scene values and copies them from object to object, picking the way by the
 * field's type at compile time. Containers, properties and records hand their parts on to the
 * Field of the part's own type, so nested values end at a plain value, an asset or a reference.
 * Reading carries a FieldReader, which collects problems by path and lets the rest go on; copying
 * carries a CopyMap, which references ask for their new target.
 */
#pragma once

#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/object/copy_map.h"
#include "engine/object/field_reader.h"
#include "engine/object/property_value.h"

namespace tidewheel {

// How a kind of field is read from a scene file and copied with its object. Specialise it for a kind with
// ways of its own; all that engine/json can read works as it is.
template <class T>
struct Field {
  static void Read(T& field, const Json& value, FieldReader& reader);
  static void Copy(T& to, const T& from, const CopyMap& map);
};

// A null is no value: the field stays as it is.
template <class T>
void ReadField(T& field, const Json& value, FieldReader& reader) {
  if (!value.IsNone()) Field<T>::Read(field, value, reader);
}

template <class T>
struct Field<std::vector<T>> {
  static void Read(std::vector<T>& field, const Json& value, FieldReader& reader) {
    if (!value.IsArray()) return reader.Fail("needs a list");
    // The list replaces what was there, but only once the value is known to be one: a wrong kind
    // keeps the old elements.
    field.clear();
    for (size_t i = 0; i < value.Size(); ++i) {
      FieldReader::At at(reader, i);
      // Each element starts fresh, so a null leaves a default one and the indices hold: [1, null,
      // 3] as numbers gives 1, 0, 3.
      T element{};
      ReadField(element, value[i], reader);
      field.push_back(std::move(element));
    }
  }
  static void Copy(std::vector<T>& to, const std::vector<T>& from, const CopyMap& map) {
    to.clear();
    to.reserve(from.size());
    for (const T& element : from) {
      // Element by element instead of one assignment, so that references inside go through the
      // map.
      T copy{};
      Field<T>::Copy(copy, element, map);
      to.push_back(std::move(copy));
    }
  }
};

// Dictionaries: those of the library, and one that keeps the order of the file.
template <json_forms::Dictionary T>
struct Field<T> {
  using Key = typename T::key_type;
  static void Read(T& field, const Json& value, FieldReader& reader) {
    if (!value.IsObject()) return reader.Fail("needs an object with named values");
    field.clear();
    for (auto [name, part] : value.Members()) {
      FieldReader::At at(reader, name);
      Key key{};
      // The name is read like any value, so a key can be of another type than text if its Field
      // can read it from text.
      Field<Key>::Read(key, Json(name), reader);
      // field[key] makes the entry even when the part is null; it then holds a default value.
      ReadField(field[key], part, reader);
    }
  }
  static void Copy(T& to, const T& from, const CopyMap& map) {
    to.clear();
    for (const auto& [key, value] : from) Field<typename T::mapped_type>::Copy(to[key], value, map);
  }
};
template <class T>
struct Field<std::vector<std::pair<std::string, T>>> {
  using Dictionary = std::vector<std::pair<std::string, T>>;
  static void Read(Dictionary& field, const Json& value, FieldReader& reader) {
    if (!value.IsObject()) return reader.Fail("needs an object with named values");
    field.clear();
    for (auto [name, part] : value.Members()) {
      FieldReader::At at(reader, name);
      field.emplace_back(name, T{});
      ReadField(field.back().second, part, reader);
    }
  }
  static void Copy(Dictionary& to, const Dictionary& from, const CopyMap& map) {
    to.clear();
    for (const auto& [name, value] : from) {
      to.emplace_back(name, T{});
      Field<T>::Copy(to.back().second, value, map);
    }
  }
};

template <class T>
struct Field<Property<T>> {
  static void Read(Property<T>& field, const Json& value, FieldReader& reader) {
    // Reading starts from the current value, so a record that names only some fields keeps the
    // others. Set then gets the finished value once.
    T read = field.Current();
    Field<T>::Read(read, value, reader);
    field.Set(std::move(read));
  }
  static void Copy(Property<T>& to, const Property<T>& from, const CopyMap& map) {
    T copy{};
    Field<T>::Copy(copy, from.Current(), map);
    to.Set(std::move(copy));
  }
};

// A tree of its own for each copy: such trees are changed in place.
template <>
struct Field<Json> {
  static void Read(Json& field, const Json& value, FieldReader&) { field = value.Copy(); }
  static void Copy(Json& to, const Json& from, const CopyMap&) { to = from.Copy(); }
};

// The path of an object; an empty one names none.
template <class T>
struct Field<Ref<T>> {
  static void Read(Ref<T>& field, const Json& value, FieldReader& reader);
  static void Copy(Ref<T>& to, const Ref<T>& from, const CopyMap& map) {
    T* target = from.Get();
    if (!target) {
      to = nullptr;
    } else if constexpr (std::same_as<T, Object>) {
      to = map.Of(target);
    } else if constexpr (std::derived_from<T, Component>) {
      to = static_cast<T*>(map.Of(static_cast<Component*>(target)));
    } else {
      // T is no Component type here, perhaps an interface, so the component behind the target is
      // looked up at run time. For a target that is no component the map isn't asked, and the copy
      // refers to the same one.
      Component* component = dynamic_cast<Component*>(target);
      to = component ? dynamic_cast<T*>(map.Of(component)) : target;
    }
  }
};

template <>
struct Field<Vector2> {
  static void Read(Vector2& field, const Json& value, FieldReader& reader);
  static void Copy(Vector2& to, const Vector2& from, const CopyMap&) { to = from; }
};
template <>
struct Field<Vector3> {
  static void Read(Vector3& field, const Json& value, FieldReader& reader);
  static void Copy(Vector3& to, const Vector3& from, const CopyMap&) { to = from; }
};
// "#rrggbb", "#rrggbbaa", or three or four numbers from 0 to 1.
template <>
struct Field<Color> {
  static void Read(Color& field, const Json& value, FieldReader& reader);
  static void Copy(Color& to, const Color& from, const CopyMap&) { to = from; }
};
template <>
struct Field<Rect> {
  static void Read(Rect& field, const Json& value, FieldReader& reader);
  static void Copy(Rect& to, const Rect& from, const CopyMap&) { to = from; }
};

// For the kinds that content knows by key (pictures, sounds…): struct Field<Sprite> : AssetField<Sprite> {};
template <class T>
struct AssetField {
  static void Read(T& field, const Json& value, FieldReader& reader) {
    // The reader gets an untyped pointer, so the mark must be that of the field's type: it tells
    // what to write there.
    reader.ReadAsset(&typeMark<T>, value, &field);
  }
  static void Copy(T& to, const T& from, const CopyMap&) { to = from; }
};

namespace detail {

// Described members of every access, private ones and those of base classes included.
template <class T>
using FieldsOf =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;

// Goes by the names in the file, not by the members, so a field that the file leaves out keeps its
// value.
template <class T>
void ReadRecord(T& record, const Json& value, FieldReader& reader) {
  if (!value.IsObject()) return reader.Fail("needs an object with named fields");
  for (auto [name, part] : value.Members()) {
    FieldReader::At at(reader, name);
    bool known = false;
    boost::mp11::mp_for_each<FieldsOf<T>>([&](auto member) {
      if (name != member.name) return;
      known = true;
      ReadField(record.*member.pointer, part, reader);
    });
    if (!known) reader.Fail("there is no such field");
  }
}

}  // namespace detail

template <class T>
void Field<T>::Read(T& field, const Json& value, FieldReader& reader) {
  if constexpr (json_forms::Record<T>) {
    detail::ReadRecord(field, value, reader);
  } else {
    static_assert(
        requires { sizeof(JsonValue<T>); },
        "this kind of field can't be read from a scene: describe the record, or specialise Field");
    // ReadInto tells of a bad value by throwing. Turned into a report here, it doesn't keep the
    // fields after it from being read.
    try {
      ReadInto(field, value);
    } catch (const std::exception& e) {
      reader.Fail(e.what());
    }
  }
}

template <class T>
void Field<T>::Copy(T& to, const T& from, const CopyMap& map) {
  if constexpr (json_forms::Record<T>) {
    boost::mp11::mp_for_each<detail::FieldsOf<T>>([&](auto member) {
      using Part = std::remove_reference_t<decltype(to.*member.pointer)>;
      // Through Field again, since assigning the record whole would pass the map by for references
      // inside it.
      Field<Part>::Copy(to.*member.pointer, from.*member.pointer, map);
    });
  } else {
    // The map has no say here: a kind that holds references but isn't a described record needs a
    // Field of its own.
    to = from;
  }
}

}  // namespace tidewheel
