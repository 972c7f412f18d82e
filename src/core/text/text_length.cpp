/*
 * Measures and trims UTF-8 text by whole characters, which ReadUtf8 reads while it moves the
 * position on.
 */
#include "core/text/text_length.h"

#include "engine/text/characters.h"

namespace tidewheel::core {
namespace {

bool IsWhiteSpace(char32_t code) {
  constexpr std::u32string_view others = U" \u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
  return (code >= '\t' && code <= '\r') || (code >= 0x2000 && code <= 0x200a) ||
         others.find(code) != others.npos;
}

}  // namespace

int Utf16Length(std::string_view text) {
  int length = 0;
  for (size_t at = 0; at < text.size();) length += ReadUtf8(text, at) > 0xffff ? 2 : 1;
  return length;
}

// end is behind the last character that is no white space, and 0 until there is one; till then
// begin moves on: " a b " gives 1 and 4. The result points into text, which must outlive it.
std::string_view TrimWhiteSpace(std::string_view text) {
  size_t begin = 0, end = 0;
  for (size_t at = 0; at < text.size();) {
    if (!IsWhiteSpace(ReadUtf8(text, at))) {
      end = at;
    } else if (end == 0) {
      begin = at;
    }
  }
  return end == 0 ? std::string_view() : text.substr(begin, end - begin);
}

}  // namespace tidewheel::core
