#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"

// Small jobs on what is kept, and on what is told of it.
namespace tidewheel::server {

// An object with only these members.
Json Pick(const Json& from, std::initializer_list<std::string_view> names);
// Gives an object these members too, in place of those that have their names.
void SetAll(const Json& object, const Json& members);
// Adds to a number, which is 0 while it is missing.
void Raise(const Json& amounts, std::string_view name, int64_t by);
// A time, or a day, that is kept as this member; 0 while it is missing. The clock may have been put back
// since: what lies after `latest` becomes that.
int64_t KeptTime(const Json& kept, std::string_view name, int64_t latest);

// An array in an object, which gets an empty one if it has none: ListIn(casino.Kept("friends"), "ids").
Json ListIn(const Json& object, std::string_view name);
// The element whose `member` has this text form; none when there is none.
Json FindBy(const Json& list, std::string_view member, const std::string& value);
// Whether a list of ids has this one.
bool Holds(const Json& ids, int64_t id);
void AppendAll(const Json& list, const Json& more);
// Drops the first ones, until there are no more than so many.
void KeepLast(const Json& list, size_t most);

// A list that is read page by page, from its end back.
struct Page {
  Json records;  // the last first; empty beyond the last page
  Json place;    // "current_page", "total_pages" and "total_count"
};
// The first has the number 1.
Page PageOf(const Json& list, int64_t number, int64_t size);

}  // namespace tidewheel::server
