#pragma once

#include "engine/base/math.h"

#include <optional>
#include <string_view>

namespace tidewheel {

struct TextSprite {
  int id = 0;    // comes back in the quad
  Vector2 size;  // in parts of the text size; as wide as that it takes room in the line
};

// The pictures that a text may name in its tags.
class TextSprites {
 public:
  virtual ~TextSprites() = default;
  // By its number, or by its name when the number is below 0. None when there is no such picture: the tag is
  // then shown as it stands.
  virtual std::optional<TextSprite> Find(int number, std::string_view name) const = 0;
};

enum class TextAlignX { Left, Center, Right };
enum class TextAlignY { Top, Middle, Bottom };

// What to do with the characters that the box has no room for. At least one line is always shown.
enum class TextOverflow { Show, Cut, Ellipsis };

struct TextStyle {
  float size = 28;
  Color color;
  bool bold = false;
  bool tags = true;  // off for what people have written: it is shown as it stands
  TextAlignX alignX = TextAlignX::Left;
  TextAlignY alignY = TextAlignY::Top;
  bool wrap = false;
  float lineSpacing = 1;
  float outline = 0;  // its width; 0 for none
  Color outlineColor{0, 0, 0, 1};
  TextOverflow overflow = TextOverflow::Show;
  // When both are set, the size is the largest between them at which the text fits its box. Sizes in tags
  // grow and shrink along.
  float smallest = 0, largest = 0;
  const TextSprites* sprites = nullptr;

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

}  // namespace tidewheel
