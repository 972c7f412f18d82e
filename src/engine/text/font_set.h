#pragma once

#include "engine/base/math.h"
#include "engine/base/pixels.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace tidewheel {

// All measures are in parts of the text size, whatever size is drawn.
struct FontGlyph {
  uint32_t code = 0;  // its number in the font
  uint8_t font = 0;
  bool isPicture = false;  // with colours of its own
  Vector2 place;           // its pen, from where its character begins on the base line; y upwards
};

// What a reader takes for one character: a letter with its accents, an emoji with all that is joined to it.
struct FontCharacter {
  uint32_t offset = 0;            // its first byte in the text
  uint32_t first = 0, count = 0;  // its glyphs
  float advance = 0;
  uint8_t level = 0;  // odd where it is read from right to left; higher ones lie within lower ones
  bool isSpace = false;
  bool breakBefore = false;  // a line may end before it
};

struct ShapedText {
  std::vector<FontCharacter> characters;  // in the order in which they are read
  std::vector<FontGlyph> glyphs;
};

// A glyph as its font has drawn it: white, or in its own colours.
struct DrawnGlyph {
  Pixels pixels;          // no size for a blank
  int left = 0, top = 0;  // its upper left corner, seen from the pen on the base line; y downwards
  int size = 0;           // the text size that it is drawn for
};

// The fonts of the game, and behind them all that the system has: each character is taken from the first that
// has it.
class FontSet {
 public:
  // Fails with the packages to install when a font of the game is missing.
  FontSet();
  ~FontSet();

  // A language code. Chinese characters are written differently in Beijing, Taipei and Hong Kong.
  void SetLanguage(std::string_view code);
  // Changes when texts look different from now on.
  int Version() const { return _version; }

  // An emoji as a picture of 136 × 128 pixels. None when the text isn't exactly one that the font has.
  Pixels EmojiPicture(const std::string& emoji);

  // The text has to be valid UTF-8. It is bold from the first of these bytes to the second, from the third to
  // the fourth, and so on. Where lines may end is found only `withBreaks`, as it takes time. The result is
  // there until the next call.
  const ShapedText& Shape(const std::string& text, std::span<const uint32_t> bold = {},
                          bool withBreaks = false);
  // The sign for what is cut off.
  const ShapedText& Ellipsis(bool bold);
  // With an outline it is the outline's ring that is drawn, so many pixels wide.
  DrawnGlyph Draw(const FontGlyph& glyph, int size, int outline, bool slanted);

 private:
  void ForgetTexts();
  ShapedText ShapeAnew(const std::string& text, std::span<const uint32_t> bold, bool withBreaks);

  struct Fonts;
  std::unique_ptr<Fonts> _fonts;
  std::unordered_map<std::string, ShapedText> _known;  // most texts are measured, then set, and come again
  size_t _knownBytes = 0;
  std::array<ShapedText, 2> _ellipses;  // plain and bold
  int _version = 0;
};

}  // namespace tidewheel
