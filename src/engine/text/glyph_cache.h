#pragma once

#include "engine/text/font_set.h"
#include "engine/text/glyph_atlas.h"

#include <array>
#include <unordered_map>

namespace tidewheel {

struct GlyphPicture {
  int page = kUnknown;
  Rect source;                  // on the page, in pixels
  float left = 0, top = 0;      // its upper left corner from the pen, y upwards; in parts of the text size,
  float width = 0, height = 0;  // as these are

  static constexpr int kUnknown = -2, kBlank = -1;
};

// The pictures of one font in one size, drawn when first asked for.
class GlyphSheet {
 public:
  GlyphSheet(FontSet& fonts, GlyphAtlas& atlas, int size, int outline, bool slanted);

  const GlyphPicture& Get(const FontGlyph& glyph) {
    GlyphPicture& picture = glyph.code < _first.size() ? _first[glyph.code] : _others[glyph.code];
    if (picture.page == GlyphPicture::kUnknown) Draw(glyph, picture);
    return picture;
  }

 private:
  void Draw(const FontGlyph& glyph, GlyphPicture& picture);

  FontSet& _fonts;
  GlyphAtlas& _atlas;
  int _size, _outline;
  bool _slanted;
  std::array<GlyphPicture, 256> _first;  // where fonts have Latin letters and digits
  std::unordered_map<uint32_t, GlyphPicture> _others;
};

// Keeps glyphs as pictures, a sheet for each font, size and outline.
class GlyphCache {
 public:
  explicit GlyphCache(FontSet& fonts) : _fonts(fonts), _fontVersion(fonts.Version()) {}

  FontSet& Fonts() { return _fonts; }
  GlyphAtlas& Atlas() { return _atlas; }

  // Drops all pictures when there are too many, or when the fonts have changed. For between frames: what was
  // drawn before is void.
  void Trim();
  // The next Trim takes half a page for too many.
  void TrimHarderOnce() { _trimsHarder = true; }
  void Clear();
  int Version() const { return _version; }  // another after each clearing

  // The size to draw at, in pixels: one of a few, so that a text that grows and shrinks doesn't fill the
  // pages. Never below what is wanted, up to the largest.
  static int StepFor(float pixels);
  GlyphSheet& Sheet(uint8_t font, int size, int outline, bool slanted);

 private:
  FontSet& _fonts;
  GlyphAtlas _atlas;
  std::unordered_map<uint32_t, GlyphSheet> _sheets;
  int _fontVersion, _version = 0, _framesSinceClear = 0;
  bool _trimsHarder = false;
};

}  // namespace tidewheel
