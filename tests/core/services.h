#pragma once

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/task/loop.h"

namespace tidewheel::core {

// The services as the app has them, on a virtual clock. What they need besides a device is to be bound to the
// platform.
struct Services {
  explicit Services(const Device& device = {}) : utils(On(device), "content/texts") {}

  void Speak(const char* language) { Utils::LocalizeManager().SetCurrentLanguageCode(language); }

  Loop loop;
  Container platform;
  Utils utils;

 private:
  Container& On(const Device& device) {
    platform.BindValue(device);
    return platform;
  }
};

}  // namespace tidewheel::core
