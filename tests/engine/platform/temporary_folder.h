#pragma once

#include <cstdlib>
#include <filesystem>

#include "engine/platform/folder.h"

namespace tidewheel {

// A folder that is gone after the test.
struct TemporaryFolder : Folder {
  TemporaryFolder() : TemporaryFolder(Make()) {}
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  const std::string path;

 private:
  explicit TemporaryFolder(std::string made) : Folder(made), path(std::move(made)) {}
  static std::string Make() {
    char name[] = "/tmp/tidewheel_XXXXXX";
    return mkdtemp(name);
  }
};

}  // namespace tidewheel
