#pragma once

#include <string_view>

// What players write, as the server measures it.
namespace tidewheel::core {

// In units of UTF-16: what lies beyond the first 65,536 characters, as most emoji do, is two.
int Utf16Length(std::string_view text);

// Without the white space around it, that of Chinese keyboards included.
std::string_view TrimWhiteSpace(std::string_view text);

}  // namespace tidewheel::core
