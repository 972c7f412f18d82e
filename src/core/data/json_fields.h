#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/int_vector2.h"
#include "core/text/number_text.h"
#include "engine/base/math.h"
#include "engine/json/record.h"

// Members of server data, read one by one. A null counts as absent everywhere.
namespace tidewheel::core {

bool ContainsKey(const Json& object, std::string_view key);

// For what the server must send: where it is missing, that is logged, and the result is none, 0, or the key
// in brackets. What is there but doesn't fit throws a JsonError.
Json GetAttribute(const Json& object, std::string_view key);
bool ContainsAttribute(const Json& object, std::string_view key);
// Each key in the value of the one before, up to the first that is missing.
Json GetAttribute(const Json& object, std::initializer_list<std::string_view> path);
bool ContainsAttribute(const Json& object, std::initializer_list<std::string_view> path);
std::string GetStringAttr(const Json& object, std::string_view key);
int32_t GetIntegerAttr(const Json& object, std::string_view key);
int64_t GetLongAttr(const Json& object, std::string_view key);
float GetFloatAttr(const Json& object, std::string_view key);
bool GetBoolAttr(const Json& object, std::string_view key);

// For what it may leave out.
int32_t GetInt(const Json& object, std::string_view key, int32_t otherwise);
int64_t GetLong(const Json& object, std::string_view key, int64_t otherwise);
double GetDouble(const Json& object, std::string_view key, double otherwise);
bool GetBool(const Json& object, std::string_view key, bool otherwise);
std::string GetString(const Json& object, std::string_view key, std::string otherwise);
// What `convert` makes of it: Get(data, "cell", ToVector2, Vector2()).
template <class F, class T>
std::invoke_result_t<F, Json> Get(const Json& object, std::string_view key, F convert, T otherwise) {
  Json value = object[key];
  if (value.IsNone()) return otherwise;
  return std::invoke(convert, value);
}

// The number that a value's text form is; there must be one, and a whole one where integers are asked for.
// Templates, so that a std::string stays with the functions of number_text.h and doesn't become a Json.
template <std::same_as<Json> J>
int32_t ToInteger(const J& value) {
  return FromJson<int32_t>(Json(value.Text()));
}
template <std::same_as<Json> J>
int64_t ToLong(const J& value) {
  return FromJson<int64_t>(Json(value.Text()));
}
template <std::same_as<Json> J>
float ToFloat(const J& value) {
  return FromJson<float>(Json(value.Text()));
}
// A whole number as players read it: 1.5K.
template <std::same_as<Json> J>
std::string ToShortNumber(const J& value) {
  return ToShortNumber(static_cast<double>(ToLong(value)));
}
// Only for true and "True".
bool ToBool(const Json& value);
Vector2 ToVector2(const Json& pair);

// Elements, converted as above; an absent array has none.
std::vector<int32_t> ToIntegerList(const Json& array);
std::vector<int64_t> ToLongList(const Json& array);
std::vector<Vector2> ToVector2List(const Json& pairs);
std::vector<IntVector2> ToIntVector2List(const Json& pairs);
// Of each line, the second item of its pairs: the row in each column.
std::vector<std::vector<int32_t>> ToWinLineList(const Json& lines);

// What is not an array is logged and gives an empty list.
std::vector<std::string> ToStringList(const Json& array);
std::vector<Json> ToJsonDataList(const Json& array);
inline std::vector<Json> ToList(const Json& array) { return ToJsonDataList(array); }

// In a list of events, which all have a "type".
Json FindEvent(const Json& events, std::string_view type);  // the first; none when there is none
bool Exist(const Json& events, std::string_view type);
bool Exist(const Json& events, const std::vector<std::string>& types);  // any of them

std::vector<int32_t> GetIds(const Json& objects);  // the "id" of each
std::vector<Json> GetRecordsByCategory(const Json& objects, std::string_view category);
// The members in their order.
std::vector<std::pair<std::string, int64_t>> ToStringLongDictionary(const Json& object);

std::vector<std::string> Keys(const Json& object);
std::vector<std::string> NestedObjKeys(const Json& object);    // of members that are objects
std::vector<std::string> NestedArrayKeys(const Json& object);  // of those that pass IsNestedArray
// Whether it is an array that begins with an object.
bool IsNestedArray(const Json& value);
inline bool IsSimpleData(const Json& value) { return !value.IsArray() && !value.IsObject(); }

// Logs an error when the two are not equal.
void AssetEqual(const Json& thisOne, const Json& otherOne);

}  // namespace tidewheel::core
