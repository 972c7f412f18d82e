#pragma once

#include <vector>

#include "engine/text/text_layout.h"

namespace tidewheel {

// Where things are in a text that lies in its box. Offsets are bytes of the text as it is shown.

// The caret before the character at this offset: as high as the line, without a width.
Rect CaretAt(const TextLayout& layout, size_t offset);
// Where the caret goes when this point is touched.
size_t OffsetAt(const TextLayout& layout, Vector2 point);
// The boxes behind a part of the text, one a line.
std::vector<Rect> BoxesOf(const TextLayout& layout, size_t start, size_t end);

}  // namespace tidewheel
