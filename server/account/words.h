#pragma once

#include "server/base/casino.h"

// What the server writes out for a player.
namespace tidewheel::server {

// 1,234,567
std::string Grouped(int64_t amount);
// "2026-12-24" and "2026-12-24 18:30", in UTC.
std::string DateText(int64_t seconds);
std::string DateAndMinuteText(int64_t seconds);
// Of something with one member for each language, that of the player; or else the English one. A
// plain text is for all.
Json InHisLanguage(Casino& casino, const Json& texts);
// The same of a text, with the amount in place of "{N}".
std::string InHisWords(Casino& casino, const Json& texts, int64_t amount = 0);

}  // namespace tidewheel::server
