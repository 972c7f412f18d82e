/*
 * Splits a symbol's name at its marks: '_' before a cell, '[', 'x' and ']' around an area. A
 * number that can't be read becomes -1, which ParseArea refuses.
 */
#include "slots/reels/symbol_name.h"

#include <charconv>

namespace tidewheel::slots {
namespace {

// Up to the mark, or to the end; -1 when that is no number.
int NumberBefore(std::string_view text, char mark) {
  text = text.substr(0, text.find(mark));
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // from_chars stops at the first other character, so "2a" and an empty text both give -1.
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}

}  // namespace

std::string_view TrimName(std::string_view name) { return name.substr(0, name.find('_')); }

int ParseSymbolOffset(std::string_view name) {
  size_t start = name.find('_');
  return start == name.npos ? 0 : NumberBefore(name.substr(start + 1), '_');
}

std::optional<SymbolArea> ParseArea(std::string_view name) {
  // Sought from the bracket on, so the x in "box[2x3]" is passed over.
  size_t open = name.find('['), times = name.find('x', open);
  if (open == name.npos || times == name.npos) return {};
  SymbolArea area{NumberBefore(name.substr(open + 1), 'x'), NumberBefore(name.substr(times + 1), ']')};
  if (area.rowSpan < 1 || area.colSpan < 1) return {};
  return area;
}

}  // namespace tidewheel::slots
