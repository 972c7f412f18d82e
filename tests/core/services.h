#pragma once

#include "core/localize_manager.h"
#include "core/utils.h"
#include "engine/task/loop.h"

namespace tidewheel::core {

// The services as the app has them, on a virtual clock.
struct Services {
  explicit Services(const Device& device = {}) : utils(device, "content/texts") {}

  void Speak(const char* language) { Utils::LocalizeManager().SetCurrentLanguageCode(language); }

  Loop loop;
  Utils utils;
};

}  // namespace tidewheel::core
