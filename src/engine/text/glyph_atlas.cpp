/*
 * Packs pictures side by side into rows and rows beneath each other into square pages, of which
 * only the last takes more. Adding finds a row, copies the pixels there, then widens the page's
 * changed rectangle and gives it a new version, so that a texture can be updated in part. Clearing
 * starts again at the top of the first page and puts the white spot back first.
 */
#include "engine/text/glyph_atlas.h"

#include <algorithm>

namespace tidewheel {
namespace {

constexpr int kGap = 1;  // so that smooth scaling doesn't catch a neighbour

Rect Around(const Rect& a, const Rect& b) {
  if (!a.width) return b;
  float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

}  // namespace

GlyphAtlas::GlyphAtlas() { Clear(); }

void GlyphAtlas::Clear() {
  // The first page's memory is kept: new memory of that size costs more than all the rest.
  if (_pages.size() > 1) _pages.erase(_pages.begin() + 1, _pages.end());
  for (Page& page : _pages) {
    page.pixels.height = 0;
    page.pixels.rgba.clear();
    page.changed = {};
  }
  _rows.clear();
  Pixels white{3, 3, std::vector<uint8_t>(3 * 3 * 4, 255)};
  _white = Add(white);
  // Only the middle pixel is named, so that smooth scaling finds white on all sides.
  _white.source = {_white.source.x + 1, _white.source.y + 1, 1, 1};
}

GlyphAtlas::Place GlyphAtlas::Add(const Pixels& picture) {
  Row& row = RowFor(picture.width + kGap, picture.height + kGap);
  int x = row.used, y = row.y;
  row.used += picture.width + kGap;

  Page& page = _pages.back();
  for (int i = 0; i < picture.height; i++) {
    std::copy_n(&picture.rgba[size_t(4) * i * picture.width], 4 * picture.width,
                &page.pixels.rgba[size_t(4) * ((y + i) * kSide + x)]);
  }
  Rect source{float(x), float(y), float(picture.width), float(picture.height)};
  page.changed = Around(
      page.changed, {source.x - kGap, source.y - kGap, source.width + 2 * kGap, source.height + 2 * kGap});
  page.version = ++_version;
  return {int(_pages.size()) - 1, source};
}

GlyphAtlas::Row& GlyphAtlas::RowFor(int width, int height) {
  int end = kGap;
  for (Row& row : _rows) {
    // Limits the waste in height: 20 goes into rows of 20 to 27, as 20 + 20 / 4 + 2 = 27.
    if (height <= row.height && row.height <= height + height / 4 + 2 && row.used + width <= kSide)
      return row;
    end = row.y + row.height;
  }
  if (_pages.empty() || end + height > kSide) {
    _pages.emplace_back().pixels.rgba.reserve(size_t(4) * kSide * kSide);
    _rows.clear();
    end = kGap;
  }
  // A height of 21 opens a row of 24, with room for slightly taller ones later. At the foot of the
  // page the row gets what is left, which the check above has found to be enough.
  Row& row = _rows.emplace_back(Row{end, std::min((height + 7) / 8 * 8, kSide - end), kGap});
  Pixels& pixels = _pages.back().pixels;
  pixels.height = row.y + row.height;
  pixels.rgba.resize(size_t(4) * kSide * pixels.height);
  return row;
}

}  // namespace tidewheel
