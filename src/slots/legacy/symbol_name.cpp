/*
 * Takes symbol names apart at the underscore and the brackets, and throws std::invalid_argument
 * where a number is expected but not found.
 */
#include "slots/legacy/symbol_name.h"

#include <charconv>
#include <stdexcept>
#include <string>

namespace tidewheel::legacy {
namespace {

int ToNumber(std::string_view text, std::string_view name) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be the number: an empty one, "2a" or one too large for an int throws. A
  // minus sign passes, so callers check the range themselves, as SymbolPool::Knows does.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw std::invalid_argument("no symbol has the name \"" + std::string(name) + '"');
  }
  return number;
}

}  // namespace

std::string_view TrimName(std::string_view name) { return name.substr(0, name.find('_')); }

int ParseSymbolOffset(std::string_view name) {
  size_t start = name.find('_');
  // "Wild_2" gives 2 and "Wild" gives 0, but "Wild_" throws.
  return start == name.npos ? 0 : ToNumber(name.substr(start + 1), name);
}

bool IsMega(std::string_view name) { return name.find('[') != name.npos; }

SymbolArea ParseArea(std::string_view name) {
  size_t open = name.find('['), times = name.find('x', open), close = name.find(']', open);
  if (close == name.npos || times > close) return {ToNumber("", name), 1};
  return {ToNumber(name.substr(open + 1, times - open - 1), name),
          ToNumber(name.substr(times + 1, close - times - 1), name)};
}

}  // namespace tidewheel::legacy
