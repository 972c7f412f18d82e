/*
 * Reads, writes and lists files below one root path, and finds the roots that the app uses. Names
 * pass through PathOf, which turns them into full paths or throws before the disk is touched. A
 * Folder keeps nothing but its path, so answers hold for the moment of the call: a file that Has
 * or List has seen may be gone by the time of Read, which then gives none.
 */
#include "engine/platform/folder.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <system_error>

#include "engine/platform/aside_file.h"

namespace tidewheel {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view asideEnd = ".part";

// A variable that isn't an absolute path counts as unset. With XDG_DATA_HOME=/srv/d this gives
// "/srv/d/tidewheel", without it "$HOME/.local/share/tidewheel", and without HOME a path below the
// working directory.
std::string UsualPlace(const char* variable, const char* withinHome) {
  const char* given = std::getenv(variable);
  if (given && *given == '/') return std::string(given) + "/tidewheel";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + withinHome + "/tidewheel";
}

}  // namespace

std::string Folder::PathOf(std::string_view name) const {
  // Works on the text alone, so it serves for files that don't exist yet. "a/../b" becomes "b" and
  // passes; "a/../../b" becomes "../b" and "a/.." becomes ".", and both throw. A zero byte would
  // cut the path short in system calls.
  fs::path path = fs::path(name).lexically_normal();
  if (path.empty() || path.is_absolute() || path == "." || *path.begin() == ".." ||
      name.find('\0') != name.npos) {
    throw std::invalid_argument("no name of a file within " + _path + ": " + std::string(name));
  }
  return _path + "/" + path.string();
}

std::optional<std::string> Folder::Read(std::string_view name) const {
  std::string path = PathOf(name);
  // A pipe would never end, or never begin.
  if (const fs::file_status file = fs::status(path); fs::exists(file) && !fs::is_regular_file(file))
    throw std::system_error(EINVAL, std::generic_category(), path + " is no plain file");
  // The stream doesn't say why it failed to open, so errno has to, and must not hold an older
  // error. Other reasons than a missing file fall through: the loop reads nothing, eof isn't set,
  // and the throw below reports them.
  errno = 0;
  std::ifstream file(path, std::ios::binary);
  if (!file && (errno == ENOENT || errno == ENOTDIR)) return {};
  std::string bytes;
  char part[1 << 14];
  while (file.read(part, sizeof part), file.gcount() > 0) bytes.append(part, size_t(file.gcount()));
  if (!file.eof()) throw std::system_error(errno, std::generic_category(), "can't read " + path);
  return bytes;
}

void Folder::Write(std::string_view name, std::string_view bytes) const {
  AsideFile file(PathOf(name));
  file.Write(bytes);
  file.Commit();
}

void Folder::Remove(std::string_view name) const { fs::remove_all(PathOf(name)); }

// The root folder goes too. List then gives no names, and Size gives 0.
void Folder::Clear() const { fs::remove_all(_path); }

// On POSIX, a file that already has the new name is replaced. A missing `from` throws.
void Folder::Rename(std::string_view from, std::string_view to) const {
  fs::rename(PathOf(from), PathOf(to));
}

bool Folder::Has(std::string_view name) const { return fs::exists(PathOf(name)); }

int64_t Folder::Size(std::string_view name) const {
  std::string path = PathOf(name);
  return fs::exists(path) ? static_cast<int64_t>(fs::file_size(path)) : 0;
}

int64_t Folder::Size() const {
  int64_t size = 0;
  for (auto& name : List()) size += Size(name);
  return size;
}

std::vector<std::string> Folder::List() const {
  std::vector<std::string> names;
  // The iterator would throw for a folder that isn't there yet.
  if (!fs::exists(_path)) return names;
  for (auto& entry : fs::recursive_directory_iterator(_path)) {
    std::string name = entry.path().lexically_relative(_path).string();
    if (entry.is_regular_file() && !name.ends_with(asideEnd)) names.push_back(name);
  }
  // The order in which a directory is walked is unspecified.
  std::ranges::sort(names);
  return names;
}

AppFolders AppFolders::Find(const std::string& given) {
  if (!given.empty()) return {Folder(given + "/data"), Folder(given + "/cache")};
  return {Folder(UsualPlace("XDG_DATA_HOME", "/.local/share")),
          Folder(UsualPlace("XDG_CACHE_HOME", "/.cache"))};
}

Folder AppFolders::FindPictures(const std::string& given) {
  return Folder(given.empty() ? UsualPlace("XDG_PICTURES_DIR", "/Pictures") : given + "/pictures");
}

}  // namespace tidewheel
