/*
 * Maps C++ types to JSON at compile time. ReadInto and ToJson pick the JsonValue specialisation
 * for a type, and those for compound types come back to them for their parts, so the nesting
 * follows the type. Fields, elements and dictionary entries go through ReadPart, which takes an
 * untyped address and a ReadAny instance; so it needs no template and can add the path to an
 * error. For types other than Json, null and absent end at ReadInto and don't reach a
 * specialisation.
 */
#pragma once

#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/members.hpp>
#include <limits>
#include <type_traits>
#include <utility>

#include "engine/json/record.h"

namespace tidewheel {
namespace json_forms {

// The conversions; they throw where a value doesn't fit.
int64_t ReadInteger(const Json& from, int64_t least, int64_t most);
uint64_t ReadUnsigned(const Json& from, uint64_t most);
double ReadReal(const Json& from, double most);
bool ReadBoolean(const Json& from);
std::string ReadText(const Json& from);
void Expect(JsonKind kind, const Json& from);
[[noreturn]] void RefuseName(const Json& from);

// Reads one part of a value, unless it is absent. Where that fails, its name or index is put before the
// message.
using Reader = void (*)(void* into, const Json& from);
void ReadPart(std::string_view name, const Json& from, void* into, Reader read);
void ReadPart(size_t index, const Json& from, void* into, Reader read);

template <class T>
void ReadAny(void* into, const Json& from) {
  ReadInto(*static_cast<T*>(into), from);
}

template <class T>
using Fields =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;

// Owner is the class that declares the field, so an inherited field goes by the JsonKeys of its
// own class. A field that isn't listed there keeps its name as the key.
template <class Owner, class F>
consteval std::string_view KeyOf(F Owner::*, std::string_view field) {
  if constexpr (requires { Owner::JsonKeys; }) {
    for (const JsonKey& key : Owner::JsonKeys) {
      if (key.field == field) return key.key;
    }
  }
  return field;
}

template <class D>
constexpr std::string_view key = KeyOf(D::pointer, D::name);

// Evaluated in a static_assert, so a misspelled field in JsonKeys stops the build instead of being
// ignored.
template <class T, template <class...> class L, class... D>
consteval bool KeysNameFields(L<D...>) {
  if constexpr (requires { T::JsonKeys; }) {
    for (const JsonKey& key : T::JsonKeys) {
      if (!((key.field == D::name) || ...)) return false;
    }
  }
  return true;
}

// Reads the fields in order, straight into the record. When one throws, those before it are
// already changed.
template <class T, template <class...> class L, class... D>
void ReadFields(T& into, const Json& from, L<D...>) {
  (ReadPart(key<D>, from[key<D>], &(into.*D::pointer), ReadAny<std::decay_t<decltype(into.*D::pointer)>>),
   ...);
}

template <class T, template <class...> class L, class... D>
void WriteFields(const T& from, const Json& into, L<D...>) {
  (into.Set(key<D>, ToJson(from.*D::pointer)), ...);
}

template <class T>
concept Record = boost::describe::has_describe_members<T>::value;
template <class T>
concept Optional = requires(T t) { t.has_value(); };
// Having to take a raw pointer leaves out std::weak_ptr, which has an element_type too.
template <class T>
concept SmartPointer = requires { T(new typename T::element_type()); };
template <class T>
concept Dictionary = requires { typename T::mapped_type; };
template <class T>
concept OrderedDictionary = requires(T t, typename T::value_type::second_type) { t.push_back({}); };
// Lists of pairs are left out, as they would otherwise match two specialisations and be ambiguous.
template <class T>
concept List =
    !OrderedDictionary<T> && requires(T t, typename T::value_type v) { t.push_back(std::move(v)); };

}  // namespace json_forms

// A Json takes over even null and absent; for other types these leave into untouched.
template <class T>
void ReadInto(T& into, const Json& from) {
  if constexpr (std::same_as<T, Json>)
    into = from;
  else if (!from.IsNone())
    JsonValue<T>::Read(into, from);
}

template <class T>
T FromJson(const Json& from) {
  // Value-initialised, so that a null gives 0 for a number and not an undetermined value.
  T value = T();
  ReadInto(value, from);
  return value;
}

template <class T>
Json ToJson(const T& value) {
  if constexpr (std::same_as<T, Json>)
    return value;
  else
    return JsonValue<T>::Write(value);
}

// A full specialisation goes before the one for std::integral, which bool would fit too.
template <>
struct JsonValue<bool> {
  static void Read(bool& into, const Json& from) { into = json_forms::ReadBoolean(from); }
  static Json Write(bool value) { return value; }
};

template <std::integral T>
struct JsonValue<T> {
  using Limits = std::numeric_limits<T>;
  static void Read(T& into, const Json& from) {
    if constexpr (std::is_signed_v<T>) {
      into = static_cast<T>(json_forms::ReadInteger(from, Limits::min(), Limits::max()));
    } else {
      into = static_cast<T>(json_forms::ReadUnsigned(from, Limits::max()));
    }
  }
  static Json Write(T value) { return value; }
};

template <std::floating_point T>
struct JsonValue<T> {
  static void Read(T& into, const Json& from) {
    into = static_cast<T>(json_forms::ReadReal(from, std::numeric_limits<T>::max()));
  }
  static Json Write(T value) { return value; }
};

// A std::string would also match List; as a full specialisation this one wins.
template <>
struct JsonValue<std::string> {
  static void Read(std::string& into, const Json& from) { into = json_forms::ReadText(from); }
  static Json Write(const std::string& value) { return value; }
};

template <class T>
  requires std::is_enum_v<T>
struct JsonValue<T> {
  static constexpr bool named = boost::describe::has_describe_enumerators<T>::value;

  static void Read(T& into, const Json& from) {
    if constexpr (named) {
      if (from.Kind() == JsonKind::Text) {
        if (!boost::describe::enum_from_string(from.Text().c_str(), into)) json_forms::RefuseName(from);
        return;
      }
    }
    into = static_cast<T>(FromJson<std::underlying_type_t<T>>(from));
  }
  static Json Write(T value) {
    if constexpr (named) {
      // A value without a name falls through to its number, which Read accepts as well.
      if (const char* name = boost::describe::enum_to_string(value, nullptr)) return name;
    }
    return static_cast<std::underlying_type_t<T>>(value);
  }
};

template <json_forms::Record T>
struct JsonValue<T> {
  using Fields = json_forms::Fields<T>;
  static_assert(json_forms::KeysNameFields<T>(Fields()),
                "JsonKeys names a field that the record doesn't describe");

  static void Read(T& into, const Json& from) {
    json_forms::Expect(JsonKind::Object, from);
    json_forms::ReadFields(into, from, Fields());
  }
  static Json Write(const T& value) {
    Json object = Json::Object();
    json_forms::WriteFields(value, object, Fields());
    return object;
  }
};

template <json_forms::Optional T>
struct JsonValue<T> {
  // Starts from a fresh value: fields that the JSON leaves out get their defaults, not what into
  // held before.
  static void Read(T& into, const Json& from) { into = FromJson<typename T::value_type>(from); }
  // Asks whether there is a value, not what it is: an optional holding false is written as false.
  static Json Write(const T& value) { return value ? ToJson(*value) : nullptr; }
};

template <json_forms::SmartPointer T>
struct JsonValue<T> {
  static void Read(T& into, const Json& from) {
    // Owned from the start, so it is freed when reading throws. The old object isn't written to,
    // so others who share it see no change.
    T made(new typename T::element_type());
    ReadInto(*made, from);
    into = std::move(made);
  }
  static Json Write(const T& value) { return value ? ToJson(*value) : nullptr; }
};

template <json_forms::List T>
struct JsonValue<T> {
  using Element = typename T::value_type;
  static void Read(T& into, const Json& from) {
    json_forms::Expect(JsonKind::Array, from);
    T list;
    for (size_t i = 0; i < from.Size(); ++i) {
      // Read on its own and then moved in, since a std::vector<bool> has no elements to point to.
      // A null leaves the default: [1,null,3] gives 1, 0, 3 for int.
      Element element = Element();
      json_forms::ReadPart(i, from[i], &element, json_forms::ReadAny<Element>);
      list.push_back(std::move(element));
    }
    // A failure before this leaves the old list as it was.
    into = std::move(list);
  }
  static Json Write(const T& value) {
    Json array = Json::Array();
    for (const Element& element : value) array.Append(ToJson(element));
    return array;
  }
};

// Names are read as keys are: as texts, numbers or enumerations.
template <class T>
  requires json_forms::Dictionary<T> || json_forms::OrderedDictionary<T>
struct JsonValue<T> {
  using Key = std::remove_const_t<typename T::value_type::first_type>;
  using Value = typename T::value_type::second_type;

  static void Read(T& into, const Json& from) {
    json_forms::Expect(JsonKind::Object, from);
    T dictionary;
    for (auto [name, member] : from.Members()) {
      Key key = Key();
      Value value = Value();
      // The name is made a Json text and read as the key type: "12" gives 12 for an int key.
      json_forms::ReadPart(name, name, &key, json_forms::ReadAny<Key>);
      json_forms::ReadPart(name, member, &value, json_forms::ReadAny<Value>);
      // Where two names read as the same key, such as "1" and "+1" for int, a dictionary keeps the
      // last value and a list of pairs keeps both.
      if constexpr (json_forms::Dictionary<T>)
        dictionary.insert_or_assign(std::move(key), std::move(value));
      else
        dictionary.push_back({std::move(key), std::move(value)});
    }
    into = std::move(dictionary);
  }
  static Json Write(const T& dictionary) {
    Json object = Json::Object();
    // Text turns a key into a name, 12 into "12". Set replaces the value of a name that is there
    // already, so pairs with equal names end as one member with the last value.
    for (const auto& [key, value] : dictionary) object.Set(ToJson(key).Text(), ToJson(value));
    return object;
  }
};

}  // namespace tidewheel
