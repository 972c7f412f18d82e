#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel::core {

// Whether a member or parameter of that name holds a password, a token or the like, or says who the player
// is.
bool IsCredential(std::string_view name);

// For everything from or to the server that is logged: its text form without the credentials in it, also
// where they stand in texts that are JSON themselves.
std::string WithoutCredentials(const Json& value);

}  // namespace tidewheel::core
