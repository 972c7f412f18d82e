#pragma once

#include "engine/base/math.h"

#include <cstdint>
#include <vector>

namespace tidewheel {

// A rectangle to draw. Later ones lie in front.
struct TextQuad {
  static constexpr int kSprite = -1;
  int page = 0;           // of the atlas, or kSprite
  int sprite = 0;         // its id, where the page says so
  Rect source;            // on the page: in pixels from its upper left corner
  Rect place;             // in the space of the box
  Color color;            // to multiply the picture by
  bool isLetter = false;  // itself, not its outline, and no picture
};

struct TextLine {
  Rect place;
  uint32_t first = 0, count = 0;  // its characters
};

struct TextCharacter {
  uint32_t offset = 0;  // its first byte in the text
  Rect place;  // as high as its line, from where the caret stands before it to where it stands behind
};

// A text as it was set. Kept and given again, it needs no new memory.
struct TextLayout {
  std::vector<TextQuad> quads;
  std::vector<TextLine> lines;
  std::vector<TextCharacter> characters;  // those shown, line ends included; an ellipsis is none
  TextCharacter end;                      // no character, but the place behind the last one
  bool isCut = false;                     // whether characters are missing
  Vector2 size;                           // of the whole, outlines apart
  float textSize = 0;                     // as the style says, or as it was made to fit
  int version = -1;                       // see Typesetter::IsCurrent
};

}  // namespace tidewheel
