#pragma once

#include <string>

namespace tidewheel::shell {

// This build of the game.
struct AppInfo {
  std::string Version;  // "1.4.7"
  std::string GitCommitHash{};
  std::string BundleId = "tidewheel";  // what the system knows the app by

  std::string VersionWithGit() const { return Version + "(" + GitCommitHash + ")"; }
};

}  // namespace tidewheel::shell
