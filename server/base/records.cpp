/*
 * Helpers that read and change JSON in place. A Json refers to its value, so Set or Append through
 * a const reference changes the object that the caller holds, and what ListIn or FindBy returns is
 * still part of the original.
 */
#include "server/base/records.h"

#include <algorithm>
#include <stdexcept>

#include "engine/json/record.h"

namespace tidewheel::server {

Json Pick(const Json& from, std::initializer_list<std::string_view> names) {
  Json picked = Json::Object();
  for (std::string_view name : names) picked.Set(name, from[name]);
  return picked;
}

void SetAll(const Json& object, const Json& members) {
  for (auto [name, value] : members.Members()) object.Set(name, value);
}

// The sum is checked before it is stored, so an overflow throws and leaves the amount as it was.
void Raise(const Json& amounts, std::string_view name, int64_t by) {
  int64_t sum = 0;
  if (__builtin_add_overflow(FromJson<int64_t>(amounts[name]), by, &sum))
    throw std::overflow_error("there is no such amount: " + std::string(name));
  amounts.Set(name, sum);
}

// With 500 kept and 300 as the latest, 300 is both stored and returned.
int64_t KeptTime(const Json& kept, std::string_view name, int64_t latest) {
  const auto time = FromJson<int64_t>(kept[name]);
  if (time <= latest) return time;
  kept.Set(name, latest);
  return latest;
}

Json ListIn(const Json& object, std::string_view name) {
  if (object[name].IsNone()) object.Set(name, Json::Array());
  return object[name];
}

Json FindBy(const Json& list, std::string_view member, const std::string& value) {
  for (Json each : list) {
    if (each[member].Text() == value) return each;
  }
  return {};
}

bool Holds(const Json& ids, int64_t id) {
  for (Json each : ids) {
    if (each.Integer() == id) return true;
  }
  return false;
}

void AppendAll(const Json& list, const Json& more) {
  for (Json each : more) list.Append(each);
}

void KeepLast(const Json& list, size_t most) {
  while (list.Size() > most) list.RemoveAt(0);
}

Page PageOf(const Json& list, int64_t number, int64_t size) {
  const auto count = static_cast<int64_t>(list.Size());
  // The upper bound keeps the products below small for a huge page number, yet still allows a page
  // beyond the last, which is empty.
  number = std::clamp<int64_t>(number, 1, count + 2);
  const Json records = Json::Array();
  // Of 45 records with 20 to a page, page 1 gives the indices 44 to 25, and page 3 the last five,
  // 4 to 0.
  for (int64_t i = (number - 1) * size; i < std::min(number * size, count); ++i)
    records.Append(list[static_cast<size_t>(count - 1 - i)]);
  return {records, Json::Object({{"total_count", count},
                                 {"current_page", number},
                                 {"total_pages", (count + size - 1) / size}})};
}

}  // namespace tidewheel::server
