#pragma once

#include "engine/text/drawn_character.h"

#include <string>

struct _TTF_Font;

namespace tidewheel {

// One face of a font file. Measures are in parts of the text size, whatever size is drawn.
class FontFace {
 public:
  FontFace(const std::string& file, int face);
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;
  ~FontFace();

  bool Has(char32_t code);
  float Advance(char32_t code);
  float Kerning(char32_t left, char32_t right);

  // White on nothing. With an outline it is the outline's ring that is drawn, so many pixels wide.
  DrawnCharacter Draw(const std::string& character, int size, int outline, bool slanted);

 private:
  void SetLook(int size, int outline, bool slanted);

  _TTF_Font* _font;
  int _size, _outline = 0;
  bool _slanted = false;
};

}  // namespace tidewheel
