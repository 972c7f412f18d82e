#pragma once

#include <initializer_list>
#include <string_view>

#include "server/base/casino.h"

namespace tidewheel::server {

// What most calls answer: {"events": […]}.
Json Events(std::initializer_list<Json> events);

// For a list that may come over his line as well.
Json ListAnswer(Casino& casino, const Json& answer);

// An answer that brings results: only the client can read it.
Json EncryptedAnswer(const Casino& casino, const Json& answer);

// Tells the player what went wrong, in the text that the game has for the term.
Json ErrorEvent(std::string_view term);

}  // namespace tidewheel::server
