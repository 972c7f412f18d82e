#pragma once

#include <cctype>

#include "server/base/events.h"

namespace tidewheel::server {

// Refuse the call unless what a player has written has so many units of UTF-16.
inline void CheckLength(std::string_view text, std::string_view field, int least, int most) {
  int length = 0;
  for (unsigned char byte : text) length += byte >= 0xf0 ? 2 : (byte & 0xc0) != 0x80;
  if (length >= least && length <= most) return;
  const char* term = length < least ? "messenger_content_too_short" : "messenger_content_too_long";
  throw Refusal(422, std::string(field) + " is too short or too long", ErrorEvent(term));
}
inline std::string Written(const Call& call, std::string_view field, int least, int most) {
  const std::string text = call.Field(field);
  CheckLength(text, field, least, most);
  return text;
}

// The player's language, "zh-CN".
inline std::string WrittenLocale(const Call& call) { return Written(call, "locale", 0, 35); }

// A code as players type it, from another screen: capitals and blanks don't count.
inline std::string TypedCode(const Call& call, std::string_view field) {
  std::string code = call.Field(field);
  std::erase_if(code, [](unsigned char c) { return std::isspace(c); });
  for (char& c : code) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  return code;
}

}  // namespace tidewheel::server
