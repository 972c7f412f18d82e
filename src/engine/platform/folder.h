#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace tidewheel {

// A folder of the app's own. Names are paths within it, parted by "/". They may come from outside: one that
// leads out of the folder, or names it itself, throws std::invalid_argument. Other failures are
// std::system_error. For any thread.
class Folder {
 public:
  explicit Folder(std::string path) : _path(std::move(path)) {}

  // None where there is no such file.
  std::optional<std::string> Read(std::string_view name) const;
  // Whatever ends the program, or the power, leaves the old file or the new one. Makes missing folders.
  void Write(std::string_view name, std::string_view bytes) const;
  // A file, or a folder with all that is in it. Nothing happens where there is none.
  void Remove(std::string_view name) const;
  void Clear() const;
  void Rename(std::string_view from, std::string_view to) const;

  bool Has(std::string_view name) const;
  // Bytes of a file, 0 where there is none; and of all files together.
  int64_t Size(std::string_view name) const;
  int64_t Size() const;
  // The names of all files in it and its folders, sorted. Not those that are still being written.
  std::vector<std::string> List() const;

  // Where it lies, for those who read or write it by themselves.
  std::string PathOf(std::string_view name) const;
  Folder Within(std::string_view name) const { return Folder(PathOf(name)); }

 private:
  std::string _path;
};

// What the player would miss, and what can be fetched again.
struct AppFolders {
  Folder data, cache;

  // Both within this folder; without one, in the desktop's usual places.
  static AppFolders Find(const std::string& given = {});
  // The same for pictures that the player wants to keep.
  static Folder FindPictures(const std::string& given = {});
};

}  // namespace tidewheel
