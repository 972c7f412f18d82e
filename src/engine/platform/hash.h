#pragma once

#include <string>
#include <string_view>

namespace tidewheel {

// The SHA-256 of some bytes, as 64 small hexadecimal digits. For any thread.
std::string HashOf(std::string_view bytes);
// Of a file; empty when it can't be read.
std::string HashOfFile(const std::string& path);

}  // namespace tidewheel
