#pragma once

#include <string>
#include <string_view>

namespace tidewheel::club {

// Without the blanks around it, also the wide ones of Chinese keyboards.
inline std::string Trimmed(std::string_view text) {
  for (size_t before = 0; before != text.size();) {
    before = text.size();
    for (std::string_view blank : {" ", "\t", "\n", "\r", "\u00a0", "\u3000"}) {
      if (text.starts_with(blank)) text.remove_prefix(blank.size());
      if (text.ends_with(blank)) text.remove_suffix(blank.size());
    }
  }
  return std::string(text);
}

}  // namespace tidewheel::club
