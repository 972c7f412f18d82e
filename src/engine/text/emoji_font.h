#pragma once

#include "engine/text/drawn_character.h"

#include <string>

struct _TTF_Font;

namespace tidewheel {

// The font of coloured pictures. It has them in one size only.
class EmojiFont {
 public:
  static constexpr float kAdvance = 136.f / 109;  // of every picture, in parts of the text size

  explicit EmojiFont(const std::string& file);
  EmojiFont(const EmojiFont&) = delete;
  EmojiFont& operator=(const EmojiFont&) = delete;
  ~EmojiFont();

  bool Has(char32_t code);
  // Whether a sequence has a picture of its own; else its parts stand side by side.
  bool HasWhole(const std::string& sequence);

  // Made smaller for small text sizes; as it is for larger ones.
  DrawnCharacter Draw(const std::string& emoji, int size);
  Pixels Picture(const std::string& emoji);

 private:
  _TTF_Font* _font;
};

}  // namespace tidewheel
