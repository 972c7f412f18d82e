/*
 * Turns paths into file addresses and back, checks for free space and deletes films without
 * throwing for files that can't be removed.
 */
#include "video/video_files.h"

#include <filesystem>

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

bool CheckDiskAvailable(const shell::IDiskSpace& disk, int needFreeSpace) {
  const int64_t free = disk.FreeMegabytes();
  // Exactly as much as needed isn't enough: with 100 asked for, 101 must be free.
  if (needFreeSpace < free) return true;
  LogWarning("VideoFiles", "only {} MB of disk space are free", free);
  return false;
}

void DeleteFile(const std::string& path) {
  std::error_code error;
  std::filesystem::remove(path, error);
  if (error) LogWarning("VideoFiles", "can't delete {}: {}", path, error.message());
}

void DeleteFilesIn(const Folder& folder) {
  namespace fs = std::filesystem;
  std::error_code error;
  std::vector<std::string> files;  // also those that a kill has left half written
  // "any" just serves to get at the folder's path. The files are gathered first, so that nothing
  // is deleted under the iterator; a folder that doesn't exist gives an error and an empty list.
  for (fs::recursive_directory_iterator each(fs::path(folder.PathOf("any")).parent_path(), error), end;
       !error && each != end; each.increment(error)) {
    if (!each->is_directory(error)) files.push_back(each->path());
  }
  for (const std::string& file : files) DeleteFile(file);
}

}  // namespace tidewheel::video
