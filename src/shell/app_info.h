#pragma once

#include <string>

namespace tidewheel::shell {

// This build of the game.
struct AppInfo {
  std::string Version;
};

}  // namespace tidewheel::shell
