#include "engine/content/content_index.h"

#include <algorithm>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int64_t largestFile = int64_t{1} << 30;

bool IsHash(std::string_view text) {
  return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

}  // namespace

ContentIndex ContentIndex::Read(std::string_view bytes) {
  auto index = FromJson<ContentIndex>(Json::Parse(bytes));
  for (const auto& [name, file] : index.files) {
    // Files are kept by their hashes, so these must not lead anywhere else.
    if (!IsHash(file.hash)) throw std::runtime_error("the content index has no hash for " + name);
    if (file.size < 0 || file.size > largestFile)
      throw std::runtime_error("the content index has an impossible size for " + name);
  }
  return index;
}

}  // namespace tidewheel
