/*
 * Reads and writes single code points and finds the ends of whole characters with Pango's cursor
 * positions.
 */
#include "engine/text/characters.h"

#include <pango/pango-break.h>

#include <algorithm>

namespace tidewheel {

char32_t ReadUtf8(std::string_view text, size_t& at) {
  const char* first = text.data() + at;
  const auto byte = static_cast<unsigned char>(*first);
  // GLib reports invalid and incomplete sequences as values far above 0x10FFFF, so the one test
  // below catches both.
  char32_t code = byte < 0x80 ? byte : g_utf8_get_char_validated(first, gssize(text.size() - at));
  if (code > 0x10FFFF) {
    ++at;
    return 0xFFFD;
  }
  at += size_t(g_utf8_next_char(first) - first);
  return code;
}

void AppendUtf8(std::string& text, char32_t code) {
  char bytes[6];
  text.append(bytes, size_t(g_unichar_to_utf8(code, bytes)));
}

std::vector<size_t> CharacterEnds(std::string_view text) {
  std::string valid;
  std::vector<size_t> codeEnds, result;
  for (size_t at = 0; at < text.size(); codeEnds.push_back(at)) {
    AppendUtf8(valid, std::max(ReadUtf8(text, at), U'\1'));  // at a zero Pango would take it to end
  }
  std::vector<PangoLogAttr> places(codeEnds.size() + 1);
  pango_get_log_attrs(valid.data(), int(valid.size()), 0, pango_language_get_default(), places.data(),
                      int(places.size()));
  for (size_t i = 0; i < codeEnds.size(); i++) {
    // Place i + 1 lies behind code point i. For an "e" with a combining accent the code points end
    // at bytes 1 and 3, and only 3 is kept.
    if (places[i + 1].is_cursor_position) result.push_back(codeEnds[i]);
  }
  return result;
}

}  // namespace tidewheel
