#pragma once

#include "server/base/call.h"

namespace tidewheel::server {

// A field that a player has written. Refuses the call unless it has so many units of UTF-16.
inline std::string Written(const Call& call, std::string_view field, int least, int most) {
  const std::string text = call.Field(field);
  int length = 0;
  for (unsigned char byte : text) length += byte >= 0xf0 ? 2 : (byte & 0xc0) != 0x80;
  if (length < least || length > most) throw Refusal(422, std::string(field) + " is too short or too long");
  return text;
}

}  // namespace tidewheel::server
