#pragma once

#include "engine/text/characters.h"
#include "engine/text/drawn_character.h"
#include "engine/text/font_files.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace tidewheel {

class EmojiFont;
class FontFace;

// The faces in the order in which a character looks for its glyph; bold ones follow their plain ones.
enum class Face : uint8_t { Latin, LatinBold, Chinese, ChineseBold, Emoji, None };

// A character as one of the faces has it.
struct FontGlyph {
  uint32_t code = 0;  // its code point, or a number of the font set's own for a sequence
  float advance = 0;  // in parts of the text size
  Face face = Face::None;
  LineBreaking breaking;
};

// The fonts of the game: English, Chinese and emoji, each character from the first that has it. Fonts are
// opened when first needed.
class FontSet {
 public:
  // `folders` are searched for the font files before the system's. Fails when one is missing.
  explicit FontSet(const std::vector<std::string>& folders = {});
  ~FontSet();

  // A language code. Simplified and traditional Chinese write some characters differently.
  void SetLanguage(std::string_view language);
  // Changes when glyphs look different from now on.
  int Version() const { return _version; }

  // An emoji as a picture of 136 × 128 pixels. None when the text isn't exactly one that the font has.
  Pixels EmojiPicture(std::string_view emoji);

  struct Found {
    FontGlyph glyph;
    uint32_t bytes;
  };
  // The character at the beginning of a text that is not empty. Invisible ones have no face.
  Found Find(std::string_view text, bool bold);
  // How much closer than usual two glyphs stand. Digits never do: counters would tremble.
  float Kerning(const FontGlyph& left, const FontGlyph& right);

  DrawnCharacter Draw(const FontGlyph& glyph, int size, int outline, bool slanted);

 private:
  FontFace& Open(Face face);
  EmojiFont& Emoji();
  const FontGlyph& Single(char32_t code, bool picture, bool bold);
  const FontGlyph& Sequence(const Character& character, bool bold);

  FontFiles _files;
  int _chinese = 2;  // the face within the Chinese files
  int _version = 0;
  std::array<std::unique_ptr<FontFace>, 4> _faces;
  std::unique_ptr<EmojiFont> _emoji;
  std::array<std::array<FontGlyph, 128>, 2> _ascii;  // plain and bold
  std::unordered_map<uint32_t, FontGlyph> _singles;
  std::unordered_map<std::string, FontGlyph> _sequences;
  std::vector<std::string> _sequenceTexts;
  std::array<std::vector<float>, 2> _kerning;  // of each pair of ASCII characters, plain and bold
};

}  // namespace tidewheel
