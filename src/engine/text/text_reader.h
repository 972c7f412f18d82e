#pragma once

#include "engine/text/font_set.h"
#include "engine/text/text_style.h"
#include "engine/text/text_tags.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace tidewheel {

// What the tags say at one place.
struct TextLook {
  Color color;
  float size = 0;
  bool bold = false, italic = false, underline = false, strike = false;
};

struct TextItem {
  enum Kind : uint8_t { Letter, Sprite, LineEnd };
  Kind kind = Letter;
  uint32_t offset = 0;  // in the text
  uint32_t look = 0;
  float advance = 0;
  FontCharacter character;  // of a sprite, only its first: the place in the list
};

// Takes a text apart into what follows one another in its lines. Invisible characters are left out, and what
// is longer than any screen is cut.
class TextReader {
 public:
  explicit TextReader(FontSet& fonts) : _fonts(fonts) {}

  void Read(std::string_view text, const TextStyle& style);

  // Of the text last read. There is always a first look: the style's own.
  const std::vector<TextItem>& Items() const { return _items; }
  const std::vector<FontGlyph>& Glyphs() const { return _shaped->glyphs; }
  const std::vector<TextLook>& Looks() const { return _looks; }
  const std::vector<TextSprite>& Sprites() const { return _sprites; }

 private:
  // A part of the plain text that stands as it is in the one with tags, in one look.
  struct Part {
    uint32_t plain, text, look;
  };
  void ReadTags(std::string_view text, const TextStyle& style);
  bool Apply(const TextTag& tag, uint32_t offset, const TextStyle& style);
  void Add(char32_t code, uint32_t offset);

  FontSet& _fonts;
  std::string _plain;
  std::vector<Part> _parts;
  std::vector<uint32_t> _bold;  // where in the plain text it begins and ends, in turns
  const ShapedText* _shaped = nullptr;
  std::vector<TextItem> _items;
  std::vector<TextLook> _looks;
  std::vector<TextSprite> _sprites;
  std::vector<TextTag> _open;
};

}  // namespace tidewheel
