#pragma once

#include <string>

#include "server/base/casino.h"

namespace tidewheel::server {

// What the event "set_double_win_symbol" brings: the symbols that the bonus reels show for this currency.
Json DrawSymbols(Casino& casino, const std::string& currency);

}  // namespace tidewheel::server
