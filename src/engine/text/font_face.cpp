/*
 * Measures and draws the characters of one font face through SDL_ttf. The font object has one
 * size, outline and slant at a time, so each measuring or drawing method sets them through SetLook
 * before it asks for anything. Has depends on none of them.
 */
#include "engine/text/font_face.h"

#include "engine/text/characters.h"

#include <SDL2/SDL_ttf.h>

#include <algorithm>
#include <stdexcept>

namespace tidewheel {
namespace {

// SDL_ttf gives whole pixels, so a large size keeps the rounding small: an advance of 563 becomes
// 0.563.
constexpr int kMeasuringSize = 1000;

bool HasInk(const Pixels& pixels, int row) {
  for (int x = 0; x < pixels.width; x++) {
    if (pixels.rgba[4 * (row * pixels.width + x) + 3]) return true;
  }
  return false;
}

}  // namespace

FontFace::FontFace(const std::string& file, int face)
    : _font(TTF_OpenFontIndex(file.c_str(), kMeasuringSize, face)), _size(kMeasuringSize) {
  if (!_font) throw std::runtime_error("can't open the font " + file + ": " + TTF_GetError());
  TTF_SetFontHinting(_font, TTF_HINTING_LIGHT);
}

FontFace::~FontFace() { TTF_CloseFont(_font); }

bool FontFace::Has(char32_t code) { return TTF_GlyphIsProvided32(_font, code); }

float FontFace::Advance(char32_t code) {
  SetLook(kMeasuringSize, 0, false);
  int advance = 0;
  TTF_GlyphMetrics32(_font, code, nullptr, nullptr, nullptr, nullptr, &advance);
  return float(advance) / kMeasuringSize;
}

float FontFace::Kerning(char32_t left, char32_t right) {
  SetLook(kMeasuringSize, 0, false);
  return float(TTF_GetFontKerningSizeGlyphs32(_font, left, right)) / kMeasuringSize;
}

DrawnCharacter FontFace::Draw(const std::string& character, int size, int outline, bool slanted) {
  SetLook(size, outline, slanted);
  DrawnCharacter result;
  result.size = size;
  Pixels& pixels = result.pixels;
  pixels = TakePixels(TTF_RenderUTF8_Blended(_font, character.c_str(), {255, 255, 255, 255}));
  if (!pixels.height) return result;
  // Only alpha carries the shape; the colour is white in transparent pixels too.
  for (size_t i = 0; i < pixels.rgba.size(); i += 4) std::fill_n(&pixels.rgba[i], 3, 255);

  // The picture is as high as the font's lines, and grows by what reaches over them on either side.
  size_t second = 0;
  int left = 0, top = 0;
  // Measures the first code point only; `second` then stands behind it.
  TTF_GlyphMetrics32(_font, ReadUtf8(character, second), &left, nullptr, nullptr, &top, nullptr);
  int ascent = TTF_FontAscent(_font);
  int above = std::max(0, top - ascent);
  // Accents that follow aren't in those metrics. Ink in the top row shows that the picture may
  // have grown upwards, so the growth is taken from its height instead.
  if (second < character.size() && HasInk(pixels, 0)) {
    above = std::max(0, pixels.height - 2 * outline - TTF_FontHeight(_font));
  }
  // Ink left of the pen widens the picture to that side: -2 with an outline of 3 gives -5. A
  // positive bearing is an empty margin, which Trim takes off.
  result.left = std::min(0, left) - outline;
  result.top = outline - ascent - above;
  Trim(result);
  return result;
}

// The fields mirror the font's state, so that only what differs is set; nothing else may change
// the font's look.
void FontFace::SetLook(int size, int outline, bool slanted) {
  if (size != _size) TTF_SetFontSize(_font, size);
  if (outline != _outline) TTF_SetFontOutline(_font, outline);
  if (slanted != _slanted) TTF_SetFontStyle(_font, slanted ? TTF_STYLE_ITALIC : TTF_STYLE_NORMAL);
  _size = size;
  _outline = outline;
  _slanted = slanted;
}

}  // namespace tidewheel
