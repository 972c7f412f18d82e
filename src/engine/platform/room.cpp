/*
 * Climbs from the folder to the nearest parent that exists, as free space can be asked only of a
 * path that is there.
 */
#include "engine/platform/room.h"

#include <filesystem>

namespace tidewheel {

bool HasRoom(const Folder& folder) {
  constexpr uintmax_t least = 1 << 20;
  std::error_code ignored;
  std::filesystem::path path = std::filesystem::absolute(folder.PathOf("any"));
  while (!exists(path, ignored)) path = path.parent_path();
  // On failure, space gives the largest number, which counts as room.
  return std::filesystem::space(path, ignored).available >= least;
}

}  // namespace tidewheel
