/*
 * Holds a JSON value in a small handle: numbers and short texts lie in the handle itself, longer
 * texts and lists in counted nodes that handles share. Arrays and objects use the same kind of
 * list; in an object, names and values take turns. Changing methods are const because they change
 * the shared list and not the handle, so other handles to it see the change, while Copy gives
 * separate lists. Looking up something missing gives an absent value, but typed reads and changes
 * throw on the wrong kind.
 */
#include "engine/json/json.h"

#include <algorithm>
#include <charconv>

#include "engine/json/json_nodes.h"

namespace tidewheel {
namespace {

[[noreturn]] void Refuse(JsonKind wanted, JsonKind got) {
  throw JsonError(std::string("expected ") + NameOf(wanted) + ", got " + NameOf(got));
}

}  // namespace

const char* NameOf(JsonKind kind) {
  constexpr const char* names[] = {"nothing", "null",   "a boolean", "an integer",
                                   "a real",  "a text", "an array",  "an object"};
  return names[static_cast<int>(kind)];
}

// Goes through the shortest digits that give the same float, so 0.1f is kept as 0.1 and not as
// 0.10000000149011612.
Json::Json(float value) : _kind(JsonKind::Real) {
  char digits[32];
  double real = value;
  std::from_chars(digits, std::to_chars(digits, std::end(digits), value).ptr, real);
  Store(real);
}

Json::Json(std::string_view text) {
  Space own;
  *this = Json(text, own);
}

// The mark is either the length of a short text or isNode, so isNode has to differ from each
// length up to shortText.
Json::Json(std::string_view text, Space& space) : _kind(JsonKind::Text) {
  if (text.size() <= shortText) {
    text.copy(_data, text.size());
    _mark = static_cast<uint8_t>(text.size());
  } else {
    Node* node = space.New<Node>(text.size(), text.size());
    text.copy(reinterpret_cast<char*>(node + 1), text.size());
    Store(node);
    _mark = isNode;
  }
}

Json Json::Array(std::initializer_list<Json> elements) {
  Space own;
  Json array(JsonKind::Array, List::New(own, nullptr, 0));
  for (const Json& element : elements) array.Append(element);
  return array;
}

Json Json::Object(std::initializer_list<JsonMember> members) {
  Space own;
  Json object(JsonKind::Object, List::New(own, nullptr, 0));
  // Set takes a repeated name once: a: 1, b: 2, a: 3 becomes a: 3, b: 2.
  for (const JsonMember& member : members) object.Set(member.name, member.value);
  return object;
}

// Only for a handle whose mark is isNode; otherwise the bytes read here are no pointer.
void Json::Leave() {
  Node* node = Load<Node*>();
  if (--node->uses > 0) return;
  if (_kind == JsonKind::Text)
    Space::Delete(node);
  else
    Items().Delete();
}

Json Json::operator[](std::string_view name) const {
  if (_kind != JsonKind::Object) return {};
  const List& list = Items();
  // Find gives the place of the value, not of the name: in a, 1, b, 2 it is 3 for "b". The list's
  // size means that there is none.
  size_t at = list.Find(name);
  return at < list.size ? list.items[at] : Json();
}

Json Json::operator[](size_t index) const {
  return _kind == JsonKind::Array && index < Items().size ? Items().items[index] : Json();
}

size_t Json::Size() const {
  if (_kind == JsonKind::Array) return Items().size;
  return _kind == JsonKind::Object ? Items().size / 2 : 0;
}

JsonMember JsonMembers::operator*() {
  const Json::List& list = _object.Items();
  // The name is held here because the view of a short text points into its handle. It is good
  // until the next member is read.
  _name = list.items[_index * 2];
  return {_name.View(), list.items[_index * 2 + 1]};
}

bool Json::Boolean() const {
  if (_kind != JsonKind::Boolean) Refuse(JsonKind::Boolean, _kind);
  return Load<uint64_t>() != 0;
}

int64_t Json::Integer() const {
  if (_kind != JsonKind::Integer) Refuse(JsonKind::Integer, _kind);
  // The mark says that the bits are an unsigned number beyond int64_t, such as
  // 9223372036854775808, which Unsigned can give.
  if (_mark == aboveSigned) throw JsonError(Text() + " is out of range");
  return Load<int64_t>();
}

uint64_t Json::Unsigned() const {
  if (_mark == aboveSigned) return Load<uint64_t>();
  if (Integer() < 0) throw JsonError(Text() + " is out of range");
  return Load<uint64_t>();
}

// Takes integers too. Beyond 2^53 they may be rounded: 9007199254740993 becomes 9007199254740992.
double Json::Real() const {
  if (_kind == JsonKind::Real) return Load<double>();
  if (_kind != JsonKind::Integer) Refuse(JsonKind::Real, _kind);
  return _mark == aboveSigned ? static_cast<double>(Unsigned()) : static_cast<double>(Integer());
}

std::string_view Json::View() const& {
  if (_kind != JsonKind::Text) return {};
  if (_mark != isNode) return {_data, _mark};
  const Node* node = Load<Node*>();
  return {reinterpret_cast<const char*>(node + 1), node->size};
}

Json::List& Json::ItemsFor(JsonKind kind) const {
  if (_kind != kind) Refuse(kind, _kind);
  return Items();
}

// To be called before a value goes into the list. A list within itself would keep its own count
// above zero, and Copy would never come to an end.
void Json::Admit(Json& value) const {
  if (value._kind == JsonKind::Absent) value = nullptr;
  // Nobody but this handle knows the list: it can't stand in the value.
  if (Items().uses > 1 && value.Holds(&Items())) throw JsonError("a value can't stand within itself");
}

bool Json::Holds(const List* list) const {
  // Relies on the array and the object being the last kinds.
  if (_kind < JsonKind::Array) return false;
  const List& own = Items();
  if (&own == list) return true;
  for (size_t i = 0; i < own.size; ++i) {
    if (own.items[i].Holds(list)) return true;
  }
  return false;
}

void Json::Set(std::string_view name, Json value) const {
  List& list = ItemsFor(JsonKind::Object);
  Admit(value);
  size_t at = list.Find(name);
  if (at < list.size) {
    list.items[at] = std::move(value);
  } else {
    list.Insert(list.size, name);
    list.Insert(list.size, std::move(value));
  }
}

void Json::Set(size_t index, Json value) const {
  List& list = ItemsFor(JsonKind::Array);
  Admit(value);
  if (index >= list.size) throw JsonError("no element " + std::to_string(index));
  list.items[index] = std::move(value);
}

// For an object Size counts members, but Insert refuses that kind before the index matters.
void Json::Append(Json value) const { Insert(Size(), std::move(value)); }

void Json::Insert(size_t index, Json value) const {
  List& list = ItemsFor(JsonKind::Array);
  Admit(value);
  if (index > list.size) throw JsonError("no place " + std::to_string(index));
  list.Insert(index, std::move(value));
}

void Json::RemoveAt(size_t index) const {
  List& list = ItemsFor(JsonKind::Array);
  if (index >= list.size) throw JsonError("no element " + std::to_string(index));
  list.Remove(index);
}

bool Json::RemoveMember(std::string_view name) const {
  List& list = ItemsFor(JsonKind::Object);
  bool removed = false;
  for (size_t at; (at = list.Find(name)) < list.size; removed = true) {
    // The value goes first, as removing the name would move it.
    list.Remove(at);
    list.Remove(at - 1);
  }
  return removed;
}

bool Json::RemoveElement(const Json& element) const {
  List& list = ItemsFor(JsonKind::Array);
  for (size_t i = 0; i < list.size; ++i) {
    if (!list.items[i].IsSame(element)) continue;
    list.Remove(i);
    return true;
  }
  return false;
}

// Lists are the same only when they are one list: two separate empty arrays are equal, but not the
// same. Other values are compared by content.
bool Json::IsSame(const Json& other) const {
  if (_kind < JsonKind::Array || other._kind < JsonKind::Array) return *this == other;
  return &Items() == &other.Items();
}

bool operator==(const Json& a, const Json& b) {
  if (a._kind != b._kind) return false;
  switch (a._kind) {
    case JsonKind::Absent:
    case JsonKind::Null:
      return true;
    case JsonKind::Boolean:
    case JsonKind::Integer:
      // The mark counts as well: -1 and 18446744073709551615 have the same bits.
      return a._mark == b._mark && a.Load<uint64_t>() == b.Load<uint64_t>();
    case JsonKind::Real:
      return a.Load<double>() == b.Load<double>();
    case JsonKind::Text:
      return a.View() == b.View();
    default:
      break;
  }
  const Json::List &as = a.Items(), &bs = b.Items();
  if (&as == &bs) return true;
  if (as.size != bs.size) return false;
  if (a._kind == JsonKind::Array) return std::equal(as.items, as.items + as.size, bs.items);
  // The order of members doesn't matter. For a: 1, b: 2 against b: 2, a: 1, the first names
  // differ, so Find looks up "a" and gives 3, where its value stands.
  for (size_t i = 0; i < as.size; i += 2) {
    // Mostly the members stand in the same order.
    size_t at = as.items[i] == bs.items[i] ? i + 1 : bs.Find(as.items[i].View());
    if (at == bs.size || as.items[i + 1] != bs.items[at]) return false;
  }
  return true;
}

Json Json::Copy() const {
  if (_mark != isNode) return *this;
  if (_kind == JsonKind::Text) return View();
  Space own;
  Json copy(_kind, List::New(own, nullptr, 0));
  const List& list = Items();
  // Copies names and values alike, one after the other, so arrays and objects need no separate
  // ways.
  for (size_t i = 0; i < list.size; ++i) copy.Items().Insert(i, list.items[i].Copy());
  return copy;
}

}  // namespace tidewheel
