#include "video/video_files.h"

#include <filesystem>

#include "core/pictures/web_request_wrapper.h"
#include "engine/base/log.h"

namespace tidewheel::video {

constexpr std::string_view fileScheme = "file://";

std::string FileAddress(std::string_view path) {
  return std::string(fileScheme) + std::filesystem::absolute(path).string();
}

std::optional<std::string> FilePathOf(std::string_view address) {
  if (!address.starts_with(fileScheme)) return std::nullopt;
  return std::string(address.substr(fileScheme.size()));
}

std::string WebAddressOnly(const std::string& address) {
  if (address.empty() || core::IsWebAddress(address)) return address;
  LogWarning("VideoFiles", "the server names something that isn't on the web: {}", address);
  return {};
}

bool CheckDiskAvailable(const shell::IDiskSpace& disk, int needFreeSpace) {
  const int64_t free = disk.FreeMegabytes();
  LogWarning("VideoFiles", "disk available space======>{}", free);
  return needFreeSpace < free;
}

void DeleteFile(const std::string& path) {
  std::error_code error;
  std::filesystem::remove(path, error);
  if (error) LogWarning("VideoFiles", "delete fail ====> {} {}", path, error.message());
}

void DeleteFilesIn(const Folder& folder) {
  namespace fs = std::filesystem;
  std::error_code error;
  std::vector<std::string> files;  // also those that a kill has left half written
  for (fs::recursive_directory_iterator each(fs::path(folder.PathOf("any")).parent_path(), error), end;
       !error && each != end; each.increment(error)) {
    if (!each->is_directory(error)) files.push_back(each->path());
  }
  for (const std::string& file : files) DeleteFile(file);
}

}  // namespace tidewheel::video
