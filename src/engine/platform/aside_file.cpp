#include "engine/platform/aside_file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <system_error>

namespace tidewheel {
namespace {

[[noreturn]] void Fail(const std::string& path) {
  throw std::system_error(errno, std::generic_category(), "can't write " + path);
}

// Whether the name still belongs to the open file: its last writer may have moved it meanwhile.
bool IsNameOf(int file, const std::string& path) {
  struct stat own, named;
  return fstat(file, &own) == 0 && stat(path.c_str(), &named) == 0 && own.st_ino == named.st_ino &&
         own.st_dev == named.st_dev;
}

// What a killed program left is taken over; what another writer has locked is let alone.
int OpenAside(const std::string& path, std::string& aside, bool goesOn) {
  for (int i = 0;; ++i) {
    aside = path + (i ? "." + std::to_string(i) : "") + ".part";
    // A pipe doesn't hold the game up, either.
    const int flags = O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK;
    int file = open(aside.c_str(), flags, 0600);
    if (file < 0) Fail(path);
    bool taken = flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!taken && IsNameOf(file, aside) && (goesOn || ftruncate(file, 0) == 0)) return file;
    close(file);
  }
}

void SyncFolderOf(const std::string& path) {
  std::string folder = std::filesystem::path(path).parent_path().string();
  int file = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return;
  fsync(file);
  close(file);
}

}  // namespace

AsideFile::AsideFile(std::string path, bool goesOn) : _path(std::move(path)), _goesOn(goesOn) {
  std::error_code ignored;  // opening tells
  std::filesystem::create_directories(std::filesystem::path(_path).parent_path(), ignored);
  _file = OpenAside(_path, _aside, goesOn);
}

AsideFile::~AsideFile() {
  if (_file < 0) return;
  if (!_goesOn || Size() == 0) unlink(_aside.c_str());
  close(_file);
}

int64_t AsideFile::Size() const {
  struct stat own {};
  fstat(_file, &own);
  return own.st_size;
}

void AsideFile::Clear() {
  if (ftruncate(_file, 0) != 0) Fail(_path);
}

void AsideFile::Write(std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = write(_file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) {
      _goesOn = false;  // nor does it take the room that is missing
      Fail(_path);
    }
    bytes.remove_prefix(static_cast<size_t>(written));
  }
}

void AsideFile::Commit() {
  if (fsync(_file) != 0 || rename(_aside.c_str(), _path.c_str()) != 0) Fail(_path);
  close(_file);
  _file = -1;
  SyncFolderOf(_path);
}

}  // namespace tidewheel
