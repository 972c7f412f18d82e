#pragma once

#include <initializer_list>
#include <string_view>

#include "server/casino.h"

namespace tidewheel::server {

// What most calls answer: {"events": […]}.
Json Events(std::initializer_list<Json> events);

// Tells the player what went wrong, in the text that the game has for the term.
Json ErrorEvent(std::string_view term);

}  // namespace tidewheel::server
