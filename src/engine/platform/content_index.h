#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/record.h"
#include "engine/platform/folder.h"

namespace tidewheel {

// The list of all files of a content folder that a server offers.
struct ContentIndex {
  struct File {
    int64_t size = 0;
    std::string hash;                // see HashOf
    std::vector<std::string> needs;  // files that it names itself
  };
  std::map<std::string, File, std::less<>> files;

  // The files of a folder that count.
  static std::vector<std::string> NamesIn(const Folder& folder);
  // Of a folder, as it is now. A file needs all of this folder that it names by key, in whatever place.
  static ContentIndex Of(const Folder& folder);

  // It comes from outside: what it may not be throws a std::runtime_error that says so.
  static ContentIndex Read(std::string_view bytes);
  std::string Write() const { return ToJson(*this).WriteIndented(); }

  // Where it lies in the folder, and its own hash beside it: by that, clients see that there is a new one.
  static constexpr std::string_view name = "index.json", hashName = "index.sha256";
};

BOOST_DESCRIBE_STRUCT(ContentIndex::File, (), (size, hash, needs))
BOOST_DESCRIBE_STRUCT(ContentIndex, (), (files))

}  // namespace tidewheel
