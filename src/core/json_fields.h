#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "core/int_vector2.h"
#include "engine/base/math.h"
#include "engine/json/record.h"

// Members of server data, read one by one. A null counts as absent everywhere.
namespace tidewheel::core {

bool ContainsKey(const Json& object, std::string_view key);

// For what the server must send: where it is missing, that is logged, and the result is none, 0, or the key
// in brackets. What is there but doesn't fit throws a JsonError.
Json GetAttribute(const Json& object, std::string_view key);
std::string GetStringAttr(const Json& object, std::string_view key);
int32_t GetIntegerAttr(const Json& object, std::string_view key);
int64_t GetLongAttr(const Json& object, std::string_view key);

// For what it may leave out.
int32_t GetInt(const Json& object, std::string_view key, int32_t otherwise);
int64_t GetLong(const Json& object, std::string_view key, int64_t otherwise);
double GetDouble(const Json& object, std::string_view key, double otherwise);
bool GetBool(const Json& object, std::string_view key, bool otherwise);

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
// Only for true and "True".
bool ToBool(const Json& value);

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

std::vector<std::string> Keys(const Json& object);
// Whether it is an array that begins with an object.
bool IsNestedArray(const Json& value);

}  // namespace tidewheel::core
