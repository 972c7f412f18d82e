#pragma once

#include <string>

#include "engine/ui/stage.h"

namespace tidewheel::shell {

// Of windows that are laid out in two ways, the template for a standing screen has "_v" behind its name.
// Gives the one for the screen as it is held now.
inline std::string ForScreen(std::string window) {
  return Stage::Get().GetScreen().IsLandscape().Current() ? window : window + "_v";
}

}  // namespace tidewheel::shell
