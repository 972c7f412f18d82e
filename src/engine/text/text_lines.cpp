/*
 * Breaks items into lines, finds the scale at which they fit the box, and then drops or shortens
 * what still reaches beyond it. Lines are measured in the style's text size throughout, so the box
 * is divided by the scale rather than the lines multiplied. Each attempt at a scale replaces the
 * lines of the one before, and the search therefore has to end with the scale that is kept.
 */
#include "engine/text/text_lines.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tidewheel {
namespace {

constexpr float kNoLimit = std::numeric_limits<float>::max();
constexpr float kTolerance = 0.01f;  // a box of exactly the text's own size holds it

}  // namespace

void TextLines::Arrange(const TextReader& text, const TextStyle& style, Vector2 box) {
  _text = &text;
  _isCut = false;
  if (box.x <= 0) box.x = kNoLimit;
  if (box.y <= 0) box.y = kNoLimit;
  FindScale(style, box);
  if (style.overflow != TextOverflow::Show) CutOff(style, box * (1 / _scale));
}

void TextLines::FindScale(const TextStyle& style, Vector2 box) {
  auto breaksWords = [&](float scale) {
    _scale = scale;
    return Break(style, style.wrap ? box.x / scale : kNoLimit);
  };
  if (style.smallest <= 0 || style.largest <= 0 || style.size <= 0) {
    breaksWords(1);
    return;
  }
  float low = style.smallest / style.size, high = std::max(low, style.largest / style.size);
  // Letters are sharper in whole sizes, and a counter doesn't change its size with each digit.
  auto wholeSize = [&](float scale) { return std::floor(scale * style.size + kTolerance) / style.size; };
  // Without wrapping the breaks don't depend on the scale, so one measurement at 1 gives it by
  // division. For a style size of 20, a fitting scale of 0.87 means 17.4, which becomes 17 and a
  // scale of 0.85.
  if (!style.wrap) {
    breaksWords(1);
    float fitting = std::min(box.x / std::max(_size.x, kTolerance), box.y / std::max(_size.y, kTolerance));
    _scale = std::max(low, wholeSize(std::min(fitting, high)));
    return;
  }
  // Splitting a word counts as not fitting, so the text rather shrinks until its words are whole.
  auto fits = [&](float scale) {
    return !breaksWords(scale) && _size.x * scale <= box.x + kTolerance &&
           _size.y * scale <= box.y + kTolerance;
  };
  if (fits(high)) return;
  // Seven halvings leave 1/128 of the range. The lower end is never tried: when nothing fits, it
  // is taken all the same, and cutting off does the rest.
  for (int i = 0; i < 7; i++) {
    float middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  // Breaks once more, as the last attempt may have been one that didn't fit. Rounding down may
  // fall below the smallest size, hence the maximum.
  breaksWords(std::max(style.smallest / style.size, wholeSize(low)));
}

// True when a word was too long for a line.
bool TextLines::Break(const TextStyle& style, float width) {
  const std::vector<TextItem>& items = _text->Items();
  bool broken = false, spacesHang = style.overflow != TextOverflow::Show;
  uint32_t first = 0, end = 0;
  float x = 0;
  _lines.clear();
  for (uint32_t i = 0; i < items.size(); i++) {
    const TextItem& item = items[i];
    if (item.character.breakBefore) end = i;
    // Spaces may reach past the edge, so they don't begin a line here. At least one item stays on
    // each line, however narrow the box, or the loop wouldn't end.
    if (x + item.advance > width + kTolerance && i > first && !item.character.isSpace &&
        item.kind != TextItem::LineEnd) {
      broken |= end <= first;
      if (end <= first) end = i;
      Add(first, end, true);
      // Goes back to the last place for a break, and what follows it is measured again. With seven
      // items of width 2, a limit of 10 and a break before item 4, item 5 is too much: the line
      // takes 0 to 3, and 4 begins the next.
      i = first = end;
      x = 0;
    }
    x += items[i].advance;
    if (items[i].kind == TextItem::LineEnd) {
      Add(first, i + 1, spacesHang);
      first = end = i + 1;
      x = 0;
    }
  }
  // Adds a line even for an empty text or behind a final line end, so there is always one for the
  // caret and for cutting off.
  Add(first, uint32_t(items.size()), spacesHang);
  Measure(style.lineSpacing);
  return broken;
}

void TextLines::Add(uint32_t first, uint32_t end, bool spacesHang) {
  const std::vector<TextItem>& items = _text->Items();
  Line line{.first = first, .end = end};
  uint32_t widthEnd = end;
  while (spacesHang && widthEnd > first && items[widthEnd - 1].character.isSpace) widthEnd--;
  for (uint32_t i = first; i < end; i++) {
    if (i < widthEnd) line.width += items[i].advance;
    line.size = std::max(line.size, _text->Looks()[items[i].look].size);
  }
  // An empty line has no item to take its height from, so it uses the look that was in force last.
  if (first == end) line.size = _text->Looks().back().size;
  _lines.push_back(line);
}

void TextLines::Measure(float lineSpacing) {
  float baseline = 0, below = 0, width = 0;
  for (Line& line : _lines) {
    float above = kLineAscent * line.size;
    // Spacing stretches only the way between base lines. Two lines of size 10 at spacing 1.5 have
    // theirs at 9.7 and 9.7 + 12 × 1.5 = 27.7.
    baseline = &line == &_lines.front() ? above : baseline + (below + above) * lineSpacing;
    below = kLineDescent * line.size;
    line.baseline = baseline;
    width = std::max(width, line.width);
  }
  _size = {width, baseline + below};
}

void TextLines::CutOff(const TextStyle& style, Vector2 box) {
  bool ellipsis = style.overflow == TextOverflow::Ellipsis;
  // The first line stays even when the box is too low for it.
  size_t shown = 1;
  while (shown < _lines.size() &&
         _lines[shown].baseline + kLineDescent * _lines[shown].size <= box.y + kTolerance) {
    shown++;
  }
  _isCut = shown < _lines.size();
  _lines.resize(shown);
  // This line may well fit, but it gets the sign to show that others are missing, and gives up
  // characters to make room. It isn't empty, as only the last line of a whole text can be.
  if (_isCut && ellipsis) Shorten(_lines.back(), box.x, true);
  for (Line& line : _lines) {
    if (line.width > box.x + kTolerance && !line.ellipsis) Shorten(line, box.x, ellipsis);
  }
  Measure(style.lineSpacing);
}

void TextLines::Shorten(Line& line, float width, bool ellipsis) {
  const std::vector<TextItem>& items = _text->Items();
  const TextLook& look = _text->Looks()[items[line.first].look];
  float sign = ellipsis ? Ellipsis(look).characters[0].advance * look.size : 0;
  uint32_t end = line.first;
  // The sign's width is taken first. When not even one character fits beside it, the sign stands
  // alone, even if it is wider than the box.
  float x = sign;
  while (end < line.end && items[end].kind != TextItem::LineEnd &&
         x + items[end].advance <= width + kTolerance) {
    x += items[end++].advance;
  }
  while (ellipsis && end > line.first && items[end - 1].character.isSpace) x -= items[--end].advance;
  line.end = end;
  line.width = x;
  line.ellipsis = ellipsis;
  _isCut = true;
}

}  // namespace tidewheel
