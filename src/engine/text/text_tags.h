#pragma once

#include "engine/base/math.h"

#include <optional>
#include <string>
#include <string_view>

namespace tidewheel {

// A tag inside a text: <color=red>, <color=#RRGGBB>, <color=#RRGGBBAA>, <alpha=#80>, <size=30>, <size=150%>,
// <b>, <i>, <u>, <s>, each ended by its </…>, and <sprite=3>, <sprite index=3>, <sprite name="coin">.
struct TextTag {
  enum Kind { Color, Alpha, Size, Bold, Italic, Underline, Strike, Sprite };
  Kind kind;
  bool closes = false;
  tidewheel::Color color;  // of Color; for Alpha only its alpha
  bool hasAlpha = false;   // whether the colour came with one
  float size = 0;          // of Size
  bool percent = false;    // of Size
  int number = -1;         // of Sprite; below 0 when it is named
  std::string_view name;   // of Sprite
  size_t length = 0;       // of the whole tag in the text
};

// The tag at the beginning of a text; none where there is no known, complete one.
std::optional<TextTag> ReadTag(std::string_view text);

// Makes a text safe to be put into one with tags: it is shown as it stands there.
std::string EscapeTags(std::string_view text);

// What readers see of a text with tags, without its pictures.
std::string PlainText(std::string_view text);

}  // namespace tidewheel
