#pragma once

#include "engine/text/text_reader.h"

#include <cstdint>
#include <vector>

namespace tidewheel {

// How far a line reaches over and under its base line, in parts of its largest text size. The same for all
// fonts, so that a text doesn't jump when a character of another one comes in; digits and Chinese stand in
// the middle.
constexpr float kLineAscent = 0.97f, kLineDescent = 0.23f;

// Breaks a text into lines. All measures are in the style's text size; `Scale` makes it fit the box.
class TextLines {
 public:
  struct Line {
    uint32_t first = 0, end = 0;  // its items
    float width = 0;
    float size = 0;         // the largest text size in it
    float baseline = 0;     // from the top of the text, downwards
    bool ellipsis = false;  // behind its last item, in the look of its first
  };

  explicit TextLines(FontSet& fonts) : _fonts(fonts) {}

  // A side of the box that is 0 sets no limit.
  void Arrange(const TextReader& text, const TextStyle& style, Vector2 box);

  const std::vector<Line>& Lines() const { return _lines; }
  float Scale() const { return _scale; }
  Vector2 Size() const { return _size; }
  bool IsCut() const { return _isCut; }
  const ShapedText& Ellipsis(const TextLook& look) const { return _fonts.Ellipsis(look.bold); }

 private:
  void FindScale(const TextStyle& style, Vector2 box);
  bool Break(const TextStyle& style, float width);
  void Add(uint32_t first, uint32_t end, bool spacesHang);
  void Measure(float lineSpacing);
  void CutOff(const TextStyle& style, Vector2 box);
  void Shorten(Line& line, float width, bool ellipsis);

  FontSet& _fonts;
  const TextReader* _text = nullptr;
  std::vector<Line> _lines;
  Vector2 _size;
  float _scale = 1;
  bool _isCut = false;
};

}  // namespace tidewheel
