#pragma once

#include <string>
#include <string_view>

namespace tidewheel::net {

// Whether a name speaks of a password, a token or the like.
bool IsCredential(std::string_view name);

// For every JSON text that is logged: the same, without the credentials in it, also where they stand in texts
// that are JSON themselves.
std::string WithoutCredentials(std::string_view text);

}  // namespace tidewheel::net
