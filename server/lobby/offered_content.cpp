#include "server/lobby/offered_content.h"

#include <filesystem>
#include <mutex>
#include <stdexcept>
#include <tuple>
#include <vector>

#include "engine/platform/content_index.h"
#include "engine/platform/hash.h"

namespace tidewheel::server {
namespace {

// It is asked for twice at each start of a game, and takes a look into all files: so the last one is kept
// until one of them changes.
std::string IndexOf(const Folder& folder) {
  std::vector<std::tuple<std::string, int64_t, std::filesystem::file_time_type>> files;
  for (std::string& each : ContentIndex::NamesIn(folder)) {
    const int64_t size = folder.Size(each);
    const auto time = std::filesystem::last_write_time(folder.PathOf(each));
    files.emplace_back(std::move(each), size, time);
  }
  static std::mutex mutex;  // a process may hold several servers
  static decltype(files) indexed;
  static std::string index;
  const std::lock_guard lock(mutex);
  if (index.empty() || files != indexed) {
    index = ContentIndex::Of(folder).Write();
    indexed = std::move(files);
  }
  return index;
}

}  // namespace

Answer OfferedContent::Find(std::string_view name) const {
  const char* type = "application/octet-stream";
  if (name == ContentIndex::name) return Answer::Bytes(IndexOf(_folder), type);
  if (name == ContentIndex::hashName) return Answer::Bytes(HashOf(IndexOf(_folder)), type);
  try {
    return Answer::File(_folder.PathOf(name), type);
  } catch (const std::invalid_argument&) {
    throw Refusal(404, "it leads out of the folder");
  }
}

}  // namespace tidewheel::server
