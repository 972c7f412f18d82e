/*
 * Reads server JSON member by member and converts lists of it. The functions ending in Attr, with
 * GetAttribute and ContainsAttribute, log a missing key, while GetInt and its siblings go through
 * Read and quietly keep the caller's fallback. List conversions mostly go through ListOf, which
 * applies one converter to each element. JSON content passes through WithoutCredentials before it
 * is logged.
 */
#include "core/data/json_fields.h"

#include <cmath>

#include "core/data/credentials.h"
#include "engine/base/log.h"

namespace tidewheel::core {
namespace {

// The fallback is also the target that ReadInto fills, so an absent member leaves it as it was
// passed in. For integers, 2.9 becomes 2 and -2.9 becomes -2.
template <class T>
T Read(const Json& object, std::string_view key, T otherwise) {
  Json value = object[key];
  // Integers drop what is behind the point.
  if (std::integral<T> && value.Kind() == JsonKind::Real) value = std::trunc(value.Real());
  ReadInto(otherwise, value);
  return otherwise;
}

template <class Test>
std::vector<std::string> KeysOf(const Json& object, Test test) {
  std::vector<std::string> keys;
  for (auto [name, value] : object.Members()) {
    if (test(value)) keys.emplace_back(name);
  }
  return keys;
}

// The element type of the result follows from what the converter returns. Unlike ToJsonDataList,
// this logs nothing itself.
template <class F>
auto ListOf(const Json& array, F convert) {
  std::vector<decltype(convert(array))> list;
  for (const Json& element : FromJson<std::vector<Json>>(array)) list.push_back(convert(element));
  return list;
}

}  // namespace

// "3_1" gives x = 3 and y = 1. The cut is at the first underscore, and both parts go to the
// ToInteger for strings, not to the template for Json.
IntVector2::IntVector2(std::string_view text) {
  size_t cut = text.find('_');
  if (cut == text.npos) throw JsonError(fmt::format("expected two numbers as in \"3_1\", got \"{}\"", text));
  x = ToInteger(text.substr(0, cut));
  y = ToInteger(text.substr(cut + 1));
}

bool ContainsKey(const Json& object, std::string_view key) { return !object[key].IsNone(); }

Json GetAttribute(const Json& object, std::string_view key) {
  Json value = object[key];
  if (value.IsNone())
    LogWarning("JsonDataExtension", "missing key: {} | content: {}", key, WithoutCredentials(object));
  return value;
}

bool ContainsAttribute(const Json& object, std::string_view key) {
  if (ContainsKey(object, key)) return true;
  LogWarning("JsonDataExtension", "no key: {} in content: {}", key, WithoutCredentials(object));
  return false;
}

// Stops at the first missing key, so only that one is logged and the result is none. An empty path
// gives the object itself.
Json GetAttribute(const Json& object, std::initializer_list<std::string_view> path) {
  Json value = object;
  for (std::string_view key : path) {
    value = GetAttribute(value, key);
    if (value.IsNone()) break;
  }
  return value;
}

// Each key is checked before the step into its value, so a gap ends the walk with one warning. An
// empty path counts as present.
bool ContainsAttribute(const Json& object, std::initializer_list<std::string_view> path) {
  Json value = object;
  for (std::string_view key : path) {
    if (!ContainsAttribute(value, key)) return false;
    value = value[key];
  }
  return true;
}

std::string GetStringAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return value.Text();
  LogWarning("JsonDataExtension", "missing key: {} | {}", key, WithoutCredentials(object));
  // A missing "title" comes back as "[title]", so callers can't take an empty result as the sign
  // of absence.
  return fmt::format("[{}]", key);
}

// Converts by way of the text form, so 12 and "12" both give 12. A result of 0 may mean that the
// key is missing; use GetInt where that is normal.
int32_t GetIntegerAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return ToInteger(value);
  LogError("JsonDataExtension", "GetIntegerAttr missing key{}", key);
  return 0;
}

int64_t GetLongAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return ToLong(value);
  LogError("JsonDataExtension", "GetLongAttr missing key{}", key);
  return 0;
}

float GetFloatAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return ToFloat(value);
  LogError("JsonDataExtension", "GetFloatAttr missing key{}", key);
  return 0;
}

bool GetBoolAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return ToBool(value);
  LogError("JsonDataExtension", "GetBoolAttr missing key{}", key);
  return false;
}

int32_t GetInt(const Json& object, std::string_view key, int32_t otherwise) {
  return Read(object, key, otherwise);
}
int64_t GetLong(const Json& object, std::string_view key, int64_t otherwise) {
  return Read(object, key, otherwise);
}
double GetDouble(const Json& object, std::string_view key, double otherwise) {
  return Read(object, key, otherwise);
}
// Goes through Read and not through ToBool, so the comparison with "True" plays no part here.
bool GetBool(const Json& object, std::string_view key, bool otherwise) {
  return Read(object, key, otherwise);
}

std::string GetString(const Json& object, std::string_view key, std::string otherwise) {
  return Read(object, key, std::move(otherwise));
}

// The text form of a JSON true is "True", with a capital. A string "true" therefore gives false.
bool ToBool(const Json& value) { return value.Text() == "True"; }

// Naming the template argument picks the Json version among the overloads, which could not be
// passed as a function otherwise.
std::vector<int32_t> ToIntegerList(const Json& array) { return ListOf(array, ToInteger<Json>); }
std::vector<int64_t> ToLongList(const Json& array) { return ListOf(array, ToLong<Json>); }

Vector2 ToVector2(const Json& pair) {
  return {static_cast<float>(ToInteger(pair[0])), static_cast<float>(ToInteger(pair[1]))};
}
std::vector<Vector2> ToVector2List(const Json& pairs) { return ListOf(pairs, ToVector2); }

std::vector<IntVector2> ToIntVector2List(const Json& pairs) {
  return ListOf(pairs, [](const Json& pair) { return IntVector2(ToInteger(pair[0]), ToInteger(pair[1])); });
}

// [[[0,2],[1,1],[2,0]]] gives {{2, 1, 0}}. The first item of each pair is dropped, so an index in
// the result is the column only if the pairs come in column order.
std::vector<std::vector<int32_t>> ToWinLineList(const Json& lines) {
  // The check avoids building the masked copy of all the lines when nobody logs it.
  if (IsLogInfoOn()) LogInfo("JsonDataExtension", "= data =>{}", WithoutCredentials(lines));
  return ListOf(lines, [](const Json& line) {
    return ListOf(line, [](const Json& pair) { return ToInteger(pair[1]); });
  });
}

// Elements may be of other kinds than strings; a number gives its text form.
std::vector<std::string> ToStringList(const Json& array) {
  std::vector<std::string> texts;
  for (const Json& element : ToJsonDataList(array)) texts.push_back(element.Text());
  return texts;
}

std::vector<Json> ToJsonDataList(const Json& array) {
  if (!array.IsArray())
    LogError("JsonDataExtension", "--- json data not array ---: {}", WithoutCredentials(array));
  std::vector<Json> elements;
  for (const Json& element : array) elements.push_back(element);
  return elements;
}

// Events are checked only up to the match: one without a type throws if it stands before the
// match, and goes unnoticed behind it.
Json FindEvent(const Json& events, std::string_view type) {
  for (const Json& event : events) {
    Json own = event["type"];
    if (own.IsNone()) throw JsonError("an event without a type: " + WithoutCredentials(event));
    if (own.Text() == type) return event;
  }
  return {};
}

bool Exist(const Json& events, std::string_view type) { return !FindEvent(events, type).IsNone(); }
// Searches the events anew for each type and stops at the first type found.
bool Exist(const Json& events, const std::vector<std::string>& types) {
  return std::ranges::any_of(types, [&](const std::string& type) { return Exist(events, type); });
}

// An object without an id adds a 0 and a logged error, so the result still has one entry for each
// object.
std::vector<int32_t> GetIds(const Json& objects) {
  return ListOf(objects, [](const Json& object) { return GetIntegerAttr(object, "id"); });
}

// Objects without a category are skipped without a log entry.
std::vector<Json> GetRecordsByCategory(const Json& objects, std::string_view category) {
  std::vector<Json> records;
  for (const Json& object : objects) {
    if (ContainsKey(object, "category") && object["category"].Text() == category) records.push_back(object);
  }
  return records;
}

// A single value that is no whole number throws, and then there is no result at all.
std::vector<std::pair<std::string, int64_t>> ToStringLongDictionary(const Json& object) {
  std::vector<std::pair<std::string, int64_t>> dictionary;
  for (auto [name, value] : object.Members()) dictionary.emplace_back(name, ToLong(value));
  return dictionary;
}

std::vector<std::string> Keys(const Json& object) {
  return KeysOf(object, [](const Json&) { return true; });
}
std::vector<std::string> NestedObjKeys(const Json& object) {
  return KeysOf(object, std::mem_fn(&Json::IsObject));
}
std::vector<std::string> NestedArrayKeys(const Json& object) { return KeysOf(object, IsNestedArray); }

// Only the first element decides: [{}, 1] passes, [1, {}] doesn't.
bool IsNestedArray(const Json& value) { return value[0].IsObject(); }

// Only logs; the caller goes on with unequal data.
void AssetEqual(const Json& thisOne, const Json& otherOne) {
  if (thisOne == otherOne) return;
  LogError("JsonDataExtension", "Jsondata Assert Fail: {} != {}", WithoutCredentials(thisOne),
           WithoutCredentials(otherOne));
}

}  // namespace tidewheel::core
