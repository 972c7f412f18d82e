#pragma once

#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/inject/container.h"
#include "engine/json/record.h"

namespace tidewheel {

class Component;
class Object;

// Where the values of a scene file go through on their way into fields. What is wrong is collected, with the
// path of the place, and reading goes on.
class FieldReader {
 public:
  virtual ~FieldReader() = default;

  void Fail(std::string_view problem) { Report(Path(), problem); }
  // While it lives, what is read lies at this member, or index, of the value before.
  class At {
   public:
    At(FieldReader& reader, std::string_view name) : _reader(reader), _length(reader._path.size()) {
      if (_length) reader._path += '.';
      reader._path += name;
    }
    At(FieldReader& reader, size_t index) : _reader(reader), _length(reader._path.size()) {
      reader._path += '[' + std::to_string(index) + ']';
    }
    At(const At&) = delete;
    ~At() { _reader._path.resize(_length); }

   private:
    FieldReader& _reader;
    size_t _length;
  };
  const std::string& Path() const { return _path; }

  // The object that a text names: a path seen from the object whose field is read, or a template by its key.
  // None, and reported, when it is not there.
  virtual Object* FindObject(std::string_view name) = 0;
  // Fills a picture, material, sound… by its key.
  virtual bool ReadAsset(TypeMark type, const Json& value, void* asset) = 0;

 protected:
  virtual void Report(const std::string& path, std::string_view problem) = 0;

 private:
  std::string _path;
};

// Where objects and components of a copied tree have gone.
class CopyMap {
 public:
  void Add(const void* original, void* copy) { _copies.emplace(original, copy); }
  void Reserve(size_t count) { _copies.reserve(count); }
  // What is outside of the copied tree stays itself.
  Object* Of(Object* original) const { return static_cast<Object*>(Find(original)); }
  Component* Of(Component* original) const { return static_cast<Component*>(Find(original)); }

 private:
  void* Find(void* original) const {
    auto found = _copies.find(original);
    return found == _copies.end() ? original : found->second;
  }
  std::unordered_map<const void*, void*> _copies;
};

// How a kind of field is read from a scene file and copied with its object. Specialise it for a kind with
// ways of its own; all that engine/json can read works as it is.
template <class T>
struct Field {
  static void Read(T& field, const Json& value, FieldReader& reader) {
    if constexpr (boost::describe::has_describe_members<T>::value && std::is_class_v<T>) {
      ReadRecord(field, value, reader);
    } else {
      try {
        ReadInto(field, value);
      } catch (const std::exception& e) {
        reader.Fail(e.what());
      }
    }
  }
  static void Copy(T& to, const T& from, const CopyMap& map) {
    if constexpr (boost::describe::has_describe_members<T>::value && std::is_class_v<T>) {
      using Members = boost::describe::describe_members<T, boost::describe::mod_any_access |
                                                               boost::describe::mod_inherited>;
      boost::mp11::mp_for_each<Members>([&](auto member) {
        auto& target = to.*member.pointer;
        Field<std::remove_reference_t<decltype(target)>>::Copy(target, from.*member.pointer, map);
      });
    } else {
      to = from;
    }
  }

 private:
  static void ReadRecord(T& record, const Json& value, FieldReader& reader) {
    if (!value.IsObject()) return reader.Fail("needs an object with named fields");
    using Members = boost::describe::describe_members<T, boost::describe::mod_any_access |
                                                             boost::describe::mod_inherited>;
    for (auto [name, part] : value.Members()) {
      FieldReader::At at(reader, name);
      bool known = false;
      boost::mp11::mp_for_each<Members>([&](auto member) {
        if (name != member.name) return;
        known = true;
        auto& target = record.*member.pointer;
        Field<std::remove_reference_t<decltype(target)>>::Read(target, part, reader);
      });
      if (!known) reader.Fail("there is no such field");
    }
  }
};

template <class T>
struct Field<std::vector<T>> {
  static void Read(std::vector<T>& field, const Json& value, FieldReader& reader) {
    if (!value.IsArray()) return reader.Fail("needs a list");
    field.clear();
    for (size_t i = 0; i < value.Size(); ++i) {
      FieldReader::At at(reader, i);
      T element{};
      Field<T>::Read(element, value[i], reader);
      field.push_back(std::move(element));
    }
  }
  static void Copy(std::vector<T>& to, const std::vector<T>& from, const CopyMap& map) {
    to.clear();
    to.reserve(from.size());
    for (const T& element : from) {
      T copy{};
      Field<T>::Copy(copy, element, map);
      to.push_back(std::move(copy));
    }
  }
};

// A dictionary in the order of the file.
template <class T>
struct Field<std::vector<std::pair<std::string, T>>> {
  using Dictionary = std::vector<std::pair<std::string, T>>;
  static void Read(Dictionary& field, const Json& value, FieldReader& reader) {
    if (!value.IsObject()) return reader.Fail("needs an object with named values");
    field.clear();
    for (auto [name, part] : value.Members()) {
      FieldReader::At at(reader, name);
      field.emplace_back(name, T{});
      Field<T>::Read(field.back().second, part, reader);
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
    reader.ReadAsset(&typeMark<T>, value, &field);
  }
  static void Copy(T& to, const T& from, const CopyMap&) { to = from; }
};

}  // namespace tidewheel
