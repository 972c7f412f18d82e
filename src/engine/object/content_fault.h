#pragma once

#include <string>
#include <string_view>

namespace tidewheel {

// Something wrong in a content file: where, and what.
struct ContentFault {
  std::string file, place, problem;
  std::string path;  // of the value, from the top of the file: children[2].Image.color
  int line = 0;      // 0: unknown

  std::string Text() const;
};

// The line on which the value with this path begins; where the path leads nowhere, that of the last part that
// is there.
int LineOf(std::string_view json, std::string_view path);

}  // namespace tidewheel
