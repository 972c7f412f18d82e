#pragma once

#include <string>
#include <string_view>

namespace tidewheel {

// Sends a text to an IPv4 address and gives the first 1024 bytes of the answer at most. It blocks, for a few
// seconds at worst. Throws std::runtime_error when nobody is there, or nothing comes.
std::string ProbeTcp(const std::string& address, int port, std::string_view text);

}  // namespace tidewheel
