/*
 * Draws glyphs when first asked for, puts them into one atlas and remembers where they lie, with
 * measures divided by the drawn size so that they serve texts of other sizes. Sheets point into
 * the atlas, so both are emptied together, and references to a sheet or its pictures end there.
 */
#include "engine/text/glyph_cache.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace tidewheel {
namespace {

constexpr int kMaxPages = 8;
// When what is shown at once needs more pages than that, clearing doesn't help: try again much later.
constexpr int kFramesBetweenClears = 600;
constexpr float kSmallest = 8, kLargest = 256;

}  // namespace

GlyphSheet::GlyphSheet(FontSet& fonts, GlyphAtlas& atlas, int size, int outline, bool slanted)
    : _fonts(fonts), _atlas(atlas), _size(size), _outline(outline), _slanted(slanted) {}

void GlyphSheet::Draw(const FontGlyph& glyph, GlyphPicture& picture) {
  DrawnGlyph drawn = _fonts.Draw(glyph, _size, _outline, _slanted);
  // Marked before the test, so that a blank isn't drawn again at each request.
  picture.page = GlyphPicture::kBlank;
  if (!drawn.pixels.width) return;
  GlyphAtlas::Place place = _atlas.Add(drawn.pixels);
  float scale = 1.f / drawn.size;
  picture = {place.page,
             place.source,
             drawn.left * scale,
             -drawn.top * scale,
             place.source.width * scale,
             place.source.height * scale};
}

void GlyphCache::Trim() {
  _framesSinceClear++;
  bool full = int(_atlas.Pages().size()) > kMaxPages && _framesSinceClear > kFramesBetweenClears;
  // This replaces the verdict above, so neither the count of frames nor the larger limit holds for
  // this one call.
  if (std::exchange(_trimsHarder, false))
    full = _atlas.Pages().size() > 1 || _atlas.Pages()[0].pixels.height > GlyphAtlas::kSide / 2;
  if (full || _fontVersion != _fonts.Version()) Clear();
}

void GlyphCache::Clear() {
  _sheets.clear();
  _atlas.Clear();
  _fontVersion = _fonts.Version();
  _framesSinceClear = 0;
  _version++;
}

int GlyphCache::StepFor(float pixels) {
  int size = int(std::clamp(std::ceil(pixels - 0.01f), kSmallest, kLargest));
  // Steps widen with the size: 33 has step 32 / 16 = 2 and becomes 34, 101 has step 4 and becomes
  // 104. Below 32 each whole size is its own.
  int step = std::max(1, int(std::bit_floor(unsigned(size))) / 16);
  return (size + step - 1) / step * step;
}

GlyphSheet& GlyphCache::Sheet(uint8_t font, int size, int outline, bool slanted) {
  // Size and outline have ten bits each: from 1024 on they would run into their neighbours and mix
  // up sheets.
  uint32_t key = uint32_t(font) << 24 | uint32_t(slanted) << 20 | uint32_t(outline) << 10 | uint32_t(size);
  return _sheets.try_emplace(key, _fonts, _atlas, size, outline, slanted).first->second;
}

}  // namespace tidewheel
