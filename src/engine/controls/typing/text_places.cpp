#include "engine/controls/typing/text_places.h"

#include <algorithm>
#include <utility>

namespace tidewheel {

Rect CaretAt(const TextLayout& layout, size_t offset) {
  auto at = std::ranges::lower_bound(layout.characters, offset, {}, &TextCharacter::offset);
  Rect place = at == layout.characters.end() ? layout.end.place : at->place;
  return {place.x, place.y, 0, place.height};
}

size_t OffsetAt(const TextLayout& layout, Vector2 point) {
  if (layout.lines.empty()) return 0;
  auto isAbove = [&](const TextLine& line) { return line.place.y > point.y; };
  auto line = std::ranges::find_if_not(layout.lines, isAbove);
  if (line == layout.lines.end()) --line;
  for (uint32_t i = line->first; i < line->first + line->count; ++i) {
    const TextCharacter& character = layout.characters[i];
    // A line end has no width: nothing lies behind it in its line.
    if (point.x < character.place.x + character.place.width / 2 || character.place.width == 0)
      return character.offset;
  }
  size_t next = line->first + line->count;
  return next < layout.characters.size() ? layout.characters[next].offset : layout.end.offset;
}

std::vector<Rect> BoxesOf(const TextLayout& layout, size_t start, size_t end) {
  std::vector<Rect> boxes;
  for (const TextLine& line : layout.lines) {
    Rect box = line.place;
    bool isEmpty = true;
    for (uint32_t i = line.first; i < line.first + line.count; ++i) {
      const TextCharacter& character = layout.characters[i];
      if (character.offset < start || character.offset >= end) continue;
      if (std::exchange(isEmpty, false)) box.x = character.place.x;
      box.width = character.place.x + character.place.width - box.x;
    }
    if (!isEmpty) boxes.push_back(box);
  }
  return boxes;
}

}  // namespace tidewheel
