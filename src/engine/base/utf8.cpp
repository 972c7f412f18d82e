/*
 * Makes any bytes valid UTF-8 in place, with the length unchanged: MendUtf8 walks the text, skips
 * plain ASCII eight bytes at a time, and asks CharacterSize about the rest.
 */
#include "engine/base/utf8.h"

#include <cstdint>
#include <cstring>
#include <string_view>

namespace tidewheel {
namespace {

// How many bytes the UTF-8 character there has; 0 when it is broken.
size_t CharacterSize(std::string_view text) {
  // Past the end it reads 0, which never follows, so a character cut short counts as broken.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
  auto follows = [&](size_t i, int least = 0x80, int most = 0xBF) {
    return byte(i) >= least && byte(i) <= most;
  };
  int first = byte(0);
  if (first < 0x80) return 1;
  if (first >= 0xC2 && first <= 0xDF) return follows(1) ? 2 : 0;
  if (first >= 0xE0 && first <= 0xEF) {
    return follows(1, first == 0xE0 ? 0xA0 : 0x80, first == 0xED ? 0x9F : 0xBF) && follows(2) ? 3 : 0;
  }
  if (first >= 0xF0 && first <= 0xF4) {
    return follows(1, first == 0xF0 ? 0x90 : 0x80, first == 0xF4 ? 0x8F : 0xBF) && follows(2) && follows(3)
               ? 4
               : 0;
  }
  return 0;
}

}  // namespace

void MendUtf8(std::string& text) {
  for (size_t at = 0; at < text.size();) {
    uint64_t eight = 0;
    if (at + 8 <= text.size())
      std::memcpy(&eight, &text[at], 8);
    else
      eight = ~eight;
    if ((eight & 0x8080808080808080) == 0) {
      at += 8;
    } else if (size_t size = CharacterSize(std::string_view(text).substr(at))) {
      at += size;
    } else {
      text[at++] = '?';
    }
  }
}

}  // namespace tidewheel
