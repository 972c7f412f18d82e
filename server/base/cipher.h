#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel::server {

std::string Base64(std::string_view bytes);

// What is kept in place of a password: making it takes so long that nobody guesses many.
std::string Stretched(const std::string& password, const std::string& salt);

// {"_data": "…"}: the same value for those who have the key, 32 characters.
Json Encrypted(const Json& value, const std::string& key);

}  // namespace tidewheel::server
