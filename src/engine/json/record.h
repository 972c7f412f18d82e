#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel {

// Records are structs that describe their fields; each is filled from the member of its name.
//
//   struct ClubMember {
//     std::string name;
//     int64_t coffers = 0;
//     std::vector<int> seats;
//     static constexpr JsonKey JsonKeys[] = {{"coffers", "box"}};  // only where the names differ
//   };
//   BOOST_DESCRIBE_STRUCT(ClubMember, (), (name, coffers, seats))
//
// The fields of described bases are read too. Members without a field are ignored, and a field without a
// member, or with a null, keeps its value. Numbers may come as texts and texts as numbers; a real becomes the
// nearest integer, a half the even one. What doesn't fit throws a JsonError that begins with the way there:
// "results[3].bet: expected a number, got an object".
struct JsonKey {
  std::string_view field, key;
};

template <class T>
void ReadInto(T& into, const Json& from);  // in place: also for records that can't be copied or moved
template <class T>
T FromJson(const Json& from);

// The fields in their order, those of bases first. A Json in the record is shared, not copied.
template <class T>
Json ToJson(const T& value);

// How one kind of type is read and written. There are forms for
//   - booleans, which may come as 1 and 0, numbers, texts and Json;
//   - enumerations: by name where they are described, otherwise by number;
//   - records, std::optional and smart pointers, which are written as null when they are empty;
//   - lists and dictionaries; a std::vector<std::pair<std::string, V>> is one that keeps the order.
// Specialise it for other types. Read never gets an absent value or a null.
template <class T>
struct JsonValue;  // static void Read(T& into, const Json& from); static Json Write(const T& value);

}  // namespace tidewheel

#include "engine/json/record_forms.h"
