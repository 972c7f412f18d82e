#pragma once

#include <string>
#include <vector>

namespace tidewheel {

struct FontFiles {
  std::string latin, latinBold, chinese, chineseBold, emoji;
};

// Looks through these folders first, then through the system's, with all that lies below them. Fails with the
// packages to install when a font is missing.
FontFiles FindFontFiles(const std::vector<std::string>& folders);

}  // namespace tidewheel
