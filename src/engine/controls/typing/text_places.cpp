/*
 * Finds the way between byte offsets of a laid-out text and places on it: the caret's, the one
 * nearest to a point, and the boxes of a selection. The searches count on lines that stand from
 * top to bottom and on characters sorted by offset.
 */
#include "engine/controls/typing/text_places.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tidewheel {

Rect CaretAt(const TextLayout& layout, size_t offset) {
  auto at = std::ranges::lower_bound(layout.characters, offset, {}, &TextCharacter::offset);
  Rect place = at == layout.characters.end() ? layout.end.place : at->place;
  return {place.x, place.y, 0, place.height};
}

size_t OffsetAt(const TextLayout& layout, Vector2 point) {
  if (layout.lines.empty()) return 0;
  auto isAbove = [&](const TextLine& line) { return line.place.y > point.y; };
  // Takes the first line whose lower edge is not above the point; a point below them all gets the
  // last line.
  auto line = std::ranges::find_if_not(layout.lines, isAbove);
  if (line == layout.lines.end()) --line;
  const size_t end = line->first + line->count;
  size_t nearest = end < layout.characters.size() ? layout.characters[end].offset : layout.end.offset;
  float distance = std::numeric_limits<float>::max();
  auto consider = [&](float x, size_t offset) {
    if (std::abs(x - point.x) >= distance) return;
    distance = std::abs(x - point.x);
    nearest = offset;
  };
  // A line end has no width: nothing lies behind it in its line.
  const Rect last = line->count > 0 ? layout.characters[end - 1].place : Rect();
  // The place behind the last character is tried first and wins a tie, as only a smaller distance
  // replaces it.
  if (last.width != 0) consider(last.x + last.width, nearest);
  for (size_t i = line->first; i < end; ++i)
    consider(layout.characters[i].place.x, layout.characters[i].offset);
  return nearest;
}

std::vector<Rect> BoxesOf(const TextLayout& layout, size_t start, size_t end) {
  std::vector<Rect> boxes;
  for (const TextLine& line : layout.lines) {
    // These start values leave left far above right, so a line without a selected character gives
    // no box.
    float left = std::numeric_limits<float>::max(), right = -left;
    for (uint32_t i = line.first; i < line.first + line.count; ++i) {
      const TextCharacter& character = layout.characters[i];
      if (character.offset < start || character.offset >= end) continue;
      const auto [first, last] = std::minmax({character.place.x, character.place.x + character.place.width});
      left = std::min(left, first);
      right = std::max(right, last);
    }
    if (left <= right) boxes.push_back({left, line.place.y, right - left, line.place.height});
  }
  return boxes;
}

}  // namespace tidewheel
