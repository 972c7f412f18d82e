#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <iosfwd>
#include <stdexcept>
#include <string>
#include <string_view>

namespace tidewheel {

enum class JsonKind : uint8_t { Absent, Null, Boolean, Integer, Real, Text, Array, Object };
const char* NameOf(JsonKind kind);  // "an integer", "an array", …: for messages

// A text that is not JSON, or a value that is not what somebody needs; says where and why.
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct JsonMember;
class JsonElements;
class JsonMembers;

// A handle to a JSON value. Copies of a handle to an array or object share it: what is written through one is
// seen by all, and each keeps it alive, wherever it stood. Texts, numbers and the like are plain values.
// The counting takes no locks: another thread gets either a Copy, or all that was parsed from one text.
class Json {
 public:
  Json() = default;  // absent
  Json(std::nullptr_t) : _kind(JsonKind::Null) {}
  Json(std::integral auto value);
  Json(double value) : _kind(JsonKind::Real) { Store(value); }
  Json(float value);  // the real that reads the same: 0.1, not 0.10000000149
  Json(std::string_view text);
  Json(const char* text) : Json(std::string_view(text)) {}
  Json(const std::string& text) : Json(std::string_view(text)) {}

  // Json::Object({{"type", "spin"}, {"reels", Json::Array({1, 2, 3})}})
  static Json Array(std::initializer_list<Json> elements = {});
  static Json Object(std::initializer_list<JsonMember> members = {});

  // Takes up to 100 MB, nested up to 500 deep. Throws a JsonError with line and column. Broken characters, as
  // in a name that was cut within one, are replaced.
  static Json Parse(std::string_view text);

  Json(const Json& other) noexcept;
  Json(Json&& other) noexcept { Take(other); }
  Json& operator=(Json other) noexcept;
  ~Json() {
    if (_mark == isNode) Leave();
  }

  JsonKind Kind() const { return _kind; }
  bool IsArray() const { return _kind == JsonKind::Array; }
  bool IsObject() const { return _kind == JsonKind::Object; }
  bool IsNone() const { return _kind <= JsonKind::Null; }  // absent or null

  // Looking something up never fails and never adds anything: what is not there is absent. Where an object
  // has a name twice, the last one counts.
  Json operator[](std::string_view name) const;
  Json operator[](size_t index) const;
  size_t Size() const;  // of elements or members; 0 for other kinds

  // for (Json element : array) …, for (auto [name, value] : object.Members()) …
  // Other kinds have none. The tree may be changed meanwhile.
  JsonElements begin() const;
  std::nullptr_t end() const { return nullptr; }
  JsonMembers Members() const;

  // The bare value; a JsonError when it is of another kind. To convert, use record.h.
  bool Boolean() const;
  int64_t Integer() const;
  uint64_t Unsigned() const;
  double Real() const;  // an integer's too

  // The text form of any value: a text itself, "True" or "False", a number with "." and without grouping, an
  // array or object as compact JSON, nothing for none.
  std::string Text() const;
  // A text without copying it, good as long as this handle; empty for other kinds.
  std::string_view View() const&;
  std::string_view View() && = delete;

  std::string Write() const;
  std::string WriteIndented() const;

  // These write into an array or object, for all who share it. They throw a JsonError when it is of another
  // kind, when there is no such index, and when a value would come to stand within itself. Absent is kept as
  // null.
  void Set(std::string_view name, Json value) const;  // in its old place, else as the last member
  void Set(size_t index, Json value) const;
  void Append(Json value) const;
  void Insert(size_t index, Json value) const;
  void RemoveAt(size_t index) const;
  bool RemoveMember(std::string_view name) const;  // whether there was one
  bool RemoveElement(const Json& element) const;   // the first that IsSame; whether there was one

  // The very same array or object, not only an equal one. Plain values are the same when they are equal.
  bool IsSame(const Json& other) const;
  // Equal in kind and content; the order of members doesn't matter.
  friend bool operator==(const Json& a, const Json& b);
  // Shares nothing with the original, and doesn't keep in memory what stood around it.
  Json Copy() const;

  friend std::ostream& operator<<(std::ostream& out, const Json& value);

 private:
  friend class JsonMembers;
  friend class JsonBuilder;
  class Space;
  struct Block;
  struct Node {
    uint32_t uses, size;
    Block* block;
  };
  struct List;

  // _mark is the length of a text that has room in _data, or one of these.
  static constexpr uint8_t aboveSigned = 254, isNode = 255;
  static constexpr size_t shortText = 14;

  Json(std::string_view text, Space& space);
  Json(JsonKind kind, Node* node) : _mark(isNode), _kind(kind) { Store(node); }

  template <class T>
  void Store(T value) {
    std::memcpy(_data, &value, sizeof value);
  }
  template <class T>
  T Load() const {
    T value;
    std::memcpy(&value, _data, sizeof value);
    return value;
  }
  void Take(Json& other);
  void Leave();
  List& Items() const;
  List& ItemsFor(JsonKind kind) const;
  void Admit(Json& value) const;
  bool Holds(const List* list) const;

  alignas(8) char _data[shortText] = {};
  uint8_t _mark = 0;
  JsonKind _kind = JsonKind::Absent;
};

struct JsonMember {
  std::string_view name;  // in a loop, good for that round
  Json value;
};

class JsonElements {
 public:
  explicit JsonElements(const Json& array) : _array(array.IsArray() ? array : Json()) {}
  Json operator*() const { return _array[_index]; }
  void operator++() { ++_index; }
  bool operator==(std::nullptr_t) const { return _index >= _array.Size(); }

 private:
  Json _array;
  size_t _index = 0;
};

class JsonMembers {
 public:
  explicit JsonMembers(const Json& object) : _object(object.IsObject() ? object : Json()) {}
  JsonMembers begin() const { return *this; }
  std::nullptr_t end() const { return nullptr; }
  JsonMember operator*();
  void operator++() { ++_index; }
  bool operator==(std::nullptr_t) const { return _index >= _object.Size(); }

 private:
  Json _object, _name;
  size_t _index = 0;
};

inline JsonElements Json::begin() const { return JsonElements(*this); }
inline JsonMembers Json::Members() const { return JsonMembers(*this); }

Json::Json(std::integral auto value) {
  if constexpr (std::same_as<decltype(value), bool>) {
    _kind = JsonKind::Boolean;
  } else {
    _kind = JsonKind::Integer;
    if (value > 0 && static_cast<uint64_t>(value) > INT64_MAX) _mark = aboveSigned;
  }
  Store(static_cast<uint64_t>(value));
}

inline Json::Json(const Json& other) noexcept {
  std::memcpy(static_cast<void*>(this), &other, sizeof other);
  if (_mark == isNode) ++Load<Node*>()->uses;
}

inline void Json::Take(Json& other) {
  std::memcpy(static_cast<void*>(this), &other, sizeof other);
  other._mark = 0;
  other._kind = JsonKind::Absent;
}

inline Json& Json::operator=(Json other) noexcept {
  Json old;
  old.Take(*this);
  Take(other);
  return *this;
}

}  // namespace tidewheel
