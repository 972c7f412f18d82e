#pragma once

#include <string>

#include "engine/task/scope.h"

namespace tidewheel::core {

struct Device;
class LocalizeManager;
class ServerTime;

// The services that all code reaches without injection; containers bind these same ones. One object lives at
// a time: the app makes it, or a test.
class Utils {
 public:
  // The texts of the game lie in <texts>/<language>.
  Utils(const Device& device, std::string texts);
  Utils(const Utils&) = delete;
  ~Utils();

  static core::LocalizeManager& LocalizeManager();
  static core::ServerTime& ServerTime();

 private:
  Owned<core::LocalizeManager> _localizeManager;
  Owned<core::ServerTime> _serverTime;
};

}  // namespace tidewheel::core
