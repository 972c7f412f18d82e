#pragma once

#include "engine/base/math.h"
#include "engine/base/pixels.h"

#include <cstdint>
#include <vector>

namespace tidewheel {

// The pictures of characters, packed into a few large ones that the drawing module keeps as textures.
class GlyphAtlas {
 public:
  static constexpr int kSide = 1024;

  // Rectangles lie in pixels from the upper left corner.
  struct Page {
    Pixels pixels{kSide, 0, {}};  // as far down as there is something
    uint32_t version =
        0;         // another with each change; none comes back, not even on a page made after clearing
    Rect changed;  // since the page was last taken, with what has to stay free around it
  };
  struct Place {
    int page = 0;
    Rect source;
  };

  GlyphAtlas();

  // The picture may be at most as large as a page without its border.
  Place Add(const Pixels& picture);
  // A white spot, for plain lines.
  const Place& White() const { return _white; }

  const std::vector<Page>& Pages() const { return _pages; }
  // To be called by the one who has copied what `changed` names.
  void Taken(int page) { _pages[page].changed = {}; }

  void Clear();

 private:
  struct Row {
    int y, height, used;
  };
  Row& RowFor(int width, int height);

  std::vector<Page> _pages;
  std::vector<Row> _rows;  // of the last page
  Place _white;
  uint32_t _version = 0;
};

}  // namespace tidewheel
