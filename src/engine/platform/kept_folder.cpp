/*
 * Locks a folder against other programs by an flock on its directory, held for as long as the
 * returned pointer keeps the descriptor open.
 */
#include "engine/platform/kept_folder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

namespace tidewheel {

std::shared_ptr<void> KeepFolder(const Folder& folder) {
  const std::filesystem::path path = std::filesystem::path(folder.PathOf("any")).parent_path();
  std::error_code ignored;  // where there can be none, there is nothing to keep
  std::filesystem::create_directories(path, ignored);
  const int opened = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Just a lock held elsewhere counts as taken. Where the folder can't be opened, the caller gets
  // a pointer all the same.
  const bool isTaken = opened >= 0 && flock(opened, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
  const std::shared_ptr<int> kept(new int(opened), [](int* file) {
    if (*file >= 0) close(*file);
    delete file;
  });
  return isTaken ? nullptr : kept;
}

}  // namespace tidewheel
