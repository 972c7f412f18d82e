#include "core/json_fields.h"

#include <fmt/ranges.h>

#include <cmath>

#include "core/number_text.h"
#include "engine/base/log.h"

namespace tidewheel::core {
namespace {

constexpr const char* who = "JsonDataExtension";

// Logs tell an object by its keys: its values may be secret, or long.
std::string Outline(const Json& value) {
  // Gives {id, name} for an object with these two members, and just the name of the kind for
  // anything else.
  return value.IsObject() ? fmt::format("{{{}}}", fmt::join(Keys(value), ", ")) : NameOf(value.Kind());
}

template <class T>
T Read(const Json& object, std::string_view key, T otherwise) {
  // `otherwise` is the default and also the target that is read into, so it comes back unchanged
  // when nothing is written to it. For integers 2.9 becomes 2 and -2.9 becomes -2; without this
  // step a real number would reach the integer reader with its fraction.
  Json value = object[key];
  // Integers drop what is behind the point.
  if (std::integral<T> && value.Kind() == JsonKind::Real) value = std::trunc(value.Real());
  ReadInto(otherwise, value);
  return otherwise;
}

template <class F>
auto ListOf(const Json& array, F convert) {
  // The list's type follows from what the converter returns, so a converter that calls ListOf
  // itself gives nested lists.
  std::vector<decltype(convert(array))> list;
  for (const Json& element : FromJson<std::vector<Json>>(array)) list.push_back(convert(element));
  return list;
}

}  // namespace

IntVector2::IntVector2(std::string_view text) {
  // Cuts at the first underscore: "3_1" gives x = 3 and y = 1. Both halves must then be numbers
  // for ToInteger.
  size_t cut = text.find('_');
  if (cut == text.npos) throw JsonError(fmt::format("expected two numbers as in \"3_1\", got \"{}\"", text));
  x = ToInteger(text.substr(0, cut));
  y = ToInteger(text.substr(cut + 1));
}

bool ContainsKey(const Json& object, std::string_view key) { return !object[key].IsNone(); }

Json GetAttribute(const Json& object, std::string_view key) {
  Json value = object[key];
  if (value.IsNone()) LogWarning(who, "missing key: {} | content: {}", key, Outline(object));
  return value;
}

std::string GetStringAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return value.Text();
  LogWarning(who, "missing key: {} | {}", key, Outline(object));
  // The key in brackets, such as "[title]", makes the gap visible wherever the text is shown.
  return fmt::format("[{}]", key);
}

int32_t GetIntegerAttr(const Json& object, std::string_view key) {
  // Goes by the text form, so 12 and "12" both give 12. GetInt reads the value itself instead.
  if (Json value = object[key]; !value.IsNone()) return ToInteger(value);
  LogError(who, "GetIntegerAttr missing key{}", key);
  return 0;
}

int64_t GetLongAttr(const Json& object, std::string_view key) {
  if (Json value = object[key]; !value.IsNone()) return ToLong(value);
  LogError(who, "GetLongAttr missing key{}", key);
  return 0;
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
bool GetBool(const Json& object, std::string_view key, bool otherwise) {
  return Read(object, key, otherwise);
}

// The comparison is exact: the text "true" in lower case gives false, and so does "1".
bool ToBool(const Json& value) { return value.Text() == "True"; }

std::vector<int32_t> ToIntegerList(const Json& array) { return ListOf(array, ToInteger<Json>); }
std::vector<int64_t> ToLongList(const Json& array) { return ListOf(array, ToLong<Json>); }

std::vector<Vector2> ToVector2List(const Json& pairs) {
  return ListOf(pairs, [](const Json& pair) {
    // Both parts are read as integers first, so a pair such as [1.5, 2] doesn't fit although the
    // result holds floats.
    return Vector2{static_cast<float>(ToInteger(pair[0])), static_cast<float>(ToInteger(pair[1]))};
  });
}

std::vector<IntVector2> ToIntVector2List(const Json& pairs) {
  return ListOf(pairs, [](const Json& pair) { return IntVector2(ToInteger(pair[0]), ToInteger(pair[1])); });
}

// The line [[0, 2], [1, 1], [2, 0]] gives {2, 1, 0}. The first items are dropped unread, so the
// pairs must already be in the order of the columns.
std::vector<std::vector<int32_t>> ToWinLineList(const Json& lines) {
  return ListOf(lines, [](const Json& line) {
    return ListOf(line, [](const Json& pair) { return ToInteger(pair[1]); });
  });
}

std::vector<std::string> ToStringList(const Json& array) {
  std::vector<std::string> texts;
  for (const Json& element : ToJsonDataList(array)) texts.push_back(element.Text());
  return texts;
}

std::vector<Json> ToJsonDataList(const Json& array) {
  if (!array.IsArray()) LogError(who, "--- json data not array ---: {}", Outline(array));
  std::vector<Json> elements;
  for (const Json& element : array) elements.push_back(element);
  return elements;
}

std::vector<std::string> Keys(const Json& object) {
  std::vector<std::string> keys;
  for (auto [name, value] : object.Members()) keys.emplace_back(name);
  return keys;
}

// Only the first element is looked at; the rest may be of other kinds.
bool IsNestedArray(const Json& value) { return value[0].IsObject(); }

}  // namespace tidewheel::core
