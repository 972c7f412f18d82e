/*
 * Turns a text into coloured rectangles. Set has Measure read the text and break it into lines;
 * Place then gives each line and character its place and collects pieces, from which DrawPieces
 * and DrawStrokes make the quads. These steps hand their results on through _text, _lines and
 * _pieces, which hold just the text last measured, and pieces point into them, so the order in Set
 * matters. Lines are arranged before the fitting scale is applied, so their measures are
 * multiplied by Scale() wherever they are used.
 */
#include "engine/text/typesetter.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace tidewheel {
namespace {

constexpr float kSmallestSize = 0.5f;  // in pixels; what is smaller is not seen
// Where strokes and sprites lie, in parts of the text size above the base line.
constexpr float kUnderline = -0.12f, kStrike = 0.28f, kStroke = 0.07f, kMiddle = 0.37f;

// The outline fades along with its text: an alpha of 0.8 on a look of 0.5 gives 0.4.
Color OutlineColor(const TextStyle& style, const TextLook& look) {
  return style.outlineColor.WithAlpha(style.outlineColor.a * look.color.a);
}

}  // namespace

void Typesetter::BeginFrame(float pixelsPerUnit) {
  if (pixelsPerUnit != _pixelsPerUnit) _glyphs.Clear();
  _pixelsPerUnit = pixelsPerUnit;
  _glyphs.Trim();
}

void Typesetter::Set(std::string_view text, const TextStyle& style, const Rect& box, TextLayout& layout) {
  // Comes first, as all that follows uses the lines and the scale it finds, and Place aligns by
  // this size.
  layout.size = Measure(text, style, {box.width, box.height});
  layout.quads.clear();
  layout.isCut = _lines.IsCut();
  layout.textSize = style.size * _lines.Scale();
  layout.version = _glyphs.Version();
  Place(text, style, box, layout);
  // All outlines go into the list before all fills, so that, drawn in this order, the outline of
  // one letter doesn't cover its neighbour.
  for (bool outlines : {true, false}) {
    if (outlines && style.outline <= 0) continue;
    DrawPieces(style, outlines, layout);
    DrawStrokes(style, outlines, layout);
  }
}

Vector2 Typesetter::Measure(std::string_view text, const TextStyle& style, Vector2 box) {
  _text.Read(text, style);
  _lines.Arrange(_text, style, box);
  return _lines.Size() * _lines.Scale();
}

void Typesetter::Place(std::string_view text, const TextStyle& style, const Rect& box, TextLayout& layout) {
  // Relies on the order of both enumerations: Left and Top give 0, Center and Middle 0.5, Right
  // and Bottom 1.
  auto share = [](auto align) { return float(int(align)) / 2; };
  const std::vector<TextItem>& items = _text.Items();
  float scale = _lines.Scale();
  // y grows upwards, so the text hangs from the upper edge of the box. With a box 100 high and a
  // text of 40, Middle moves it down by 30.
  float top = box.y + box.height - (box.height - layout.size.y) * share(style.alignY);
  layout.lines.clear();
  layout.characters.clear();
  _pieces.clear();
  for (const TextLines::Line& line : _lines.Lines()) {
    float size = line.size * scale, width = line.width * scale, baseline = top - line.baseline * scale;
    Rect place{box.x + (box.width - width) * share(style.alignX), baseline - kLineDescent * size, width,
               (kLineAscent + kLineDescent) * size};
    float right = place.x + width;
    // Takes the pen from `place` as it is at the time of the call, so `place` must be set before.
    // A piece too small to be seen is left out, yet its item keeps its room in the line.
    auto draw = [&](std::span<const FontGlyph> glyphs, const TextSprite* sprite, uint32_t look) {
      bool isSeen = _text.Looks()[look].size * scale * _pixelsPerUnit >= kSmallestSize;
      if (isSeen) _pieces.push_back({glyphs, sprite, look, place.x, place.width, baseline});
    };
    size_t first = layout.characters.size();
    layout.lines.push_back({place, uint32_t(first), line.end - line.first});
    // Made in full beforehand, because the loop goes from left to right while the characters are
    // stored in the order of reading.
    layout.characters.resize(first + line.end - line.first);
    OrderItems(line);
    for (uint32_t i : _order) {
      const TextItem& item = items[i];
      place.width = item.advance * scale;
      // One that is read from right to left has its beginning there, and a width below 0.
      bool turns = item.character.level % 2;
      // An item that reaches from 10 to 18 and is read from right to left is stored with x 18 and
      // width -8.
      layout.characters[first + i - line.first] = {
          item.offset, turns ? Rect{place.x + place.width, place.y, -place.width, place.height} : place};
      // Spaces may hang over the end of a line.
      if (item.kind != TextItem::LineEnd && place.x < right) {
        if (item.kind == TextItem::Sprite)
          draw({}, &_text.Sprites()[item.character.first], item.look);
        else
          draw(std::span(_text.Glyphs()).subspan(item.character.first, item.character.count), nullptr,
               item.look);
      }
      place.x += place.width;
    }
    // What the items have left of the line's width belongs to the ellipsis, which takes the look
    // of the line's first item.
    place.width = right - place.x;
    if (line.ellipsis) {
      uint32_t look = items[line.first].look;
      draw(_lines.Ellipsis(_text.Looks()[look]).glyphs, nullptr, look);
    }
    // The end is behind the last character in reading order, which needn't be the rightmost one.
    // Since a turned character has a negative width, the sum gives its left edge.
    if (line.end > line.first && !line.ellipsis)
      place.x = layout.characters.back().place.x + layout.characters.back().place.width;
    place.width = 0;
    // Each line overwrites this, so the last one stays: the offset of the first item that has no
    // line, or the length of the text.
    layout.end = {line.end < items.size() ? items[line.end].offset : uint32_t(text.size()), place};
  }
}

// Turns around what is read from right to left, and within it again what isn't.
void Typesetter::OrderItems(const TextLines::Line& line) {
  auto level = [&](uint32_t item) { return _text.Items()[item].character.level; };
  _order.resize(line.end - line.first);
  std::iota(_order.begin(), _order.end(), line.first);
  int highest = 0;
  for (uint32_t item : _order) highest = std::max<int>(highest, level(item));
  // From the highest level down, each run of at least that level is reversed. Items a b c d e f
  // with levels 0 1 1 2 2 1 become a b c e d f, then a f d e c b: d and e are in their own order
  // again, inside a turned run.
  for (; highest > 0; highest--) {
    for (auto end = _order.begin(); end != _order.end();) {
      auto first = std::find_if(end, _order.end(), [&](uint32_t item) { return level(item) >= highest; });
      end = std::find_if(first, _order.end(), [&](uint32_t item) { return level(item) < highest; });
      std::reverse(first, end);
    }
  }
}

void Typesetter::DrawPieces(const TextStyle& style, bool outlines, TextLayout& layout) {
  GlyphSheet* sheet = nullptr;
  uint32_t look = 0;
  uint8_t font = 0;
  float size = 0;
  bool isExact = false;  // drawn as large as it is shown: sharp if it lies on whole pixels
  for (const Piece& piece : _pieces) {
    const TextLook& shown = _text.Looks()[piece.look];
    // Sprites have no outline, and no glyphs either, so the loop below passes them by.
    if (piece.sprite && !outlines) layout.quads.push_back(SpriteQuad(piece, shown));
    for (const FontGlyph& glyph : piece.glyphs) {
      if (outlines && glyph.isPicture) continue;
      // The sheet is kept while look and font stay the same, as size, step and outline depend on
      // nothing else that changes within a pass.
      if (!sheet || look != piece.look || font != glyph.font) {
        look = piece.look;
        font = glyph.font;
        size = shown.size * _lines.Scale();
        float pixels = size * _pixelsPerUnit;
        int step = GlyphCache::StepFor(pixels);
        isExact = std::abs(float(step) - pixels) < 0.01f;
        // From units of the text to pixels of the sheet: an outline of 2 on a size of 28, drawn at
        // step 56, is 4 wide. It is at least 1 and at most a third of the step.
        int outline = std::clamp(int(std::lround(style.outline * float(step) / size)), 1, step / 3);
        sheet = &_glyphs.Sheet(font, step, outlines ? outline : 0, shown.italic);
      }
      const GlyphPicture& picture = sheet->Get(glyph);
      if (picture.page == GlyphPicture::kBlank) continue;
      float x = piece.x + glyph.place.x * size, y = piece.baseline + glyph.place.y * size;
      if (isExact) x = OnPixel(x), y = OnPixel(y);
      // The picture's measures are parts of the text size, with its top counted from the base line
      // up. A top of 0.7 and a height of 0.9 put its lower edge 0.2 below.
      Rect place{x + picture.left * size, y + (picture.top - picture.height) * size, picture.width * size,
                 picture.height * size};
      Color color = outlines ? OutlineColor(style, shown) : shown.color;
      // Pictures take just the alpha of the look, not the text's colour.
      if (glyph.isPicture) color = Color().WithAlpha(shown.color.a);
      layout.quads.push_back({picture.page, 0, picture.source, place, color, !outlines && !glyph.isPicture});
    }
  }
}

TextQuad Typesetter::SpriteQuad(const Piece& piece, const TextLook& look) const {
  float size = look.size * _lines.Scale(), height = piece.sprite->size.y * size;
  // Centred on kMiddle: at size 20, a sprite of height 1 reaches from 2.6 below the base line to
  // 17.4 above it.
  Rect place{piece.x, piece.baseline + kMiddle * size - height / 2, piece.width, height};
  return {TextQuad::kSprite, piece.sprite->id, {}, place, Color().WithAlpha(look.color.a)};
}

// Under and through the text, one stroke for all that stands side by side in the same look.
void Typesetter::DrawStrokes(const TextStyle& style, bool outlines, TextLayout& layout) {
  const GlyphAtlas::Place& white = _glyphs.Atlas().White();
  for (size_t first = 0, end = 0; first < _pieces.size(); first = end) {
    const Piece& piece = _pieces[first];
    // The first piece equals itself, so each run has at least one and the outer loop moves on.
    // Pieces lie from left to right, so the last one gives the run's right edge.
    while (end < _pieces.size() && _pieces[end].look == piece.look && _pieces[end].baseline == piece.baseline)
      end++;
    const TextLook& look = _text.Looks()[piece.look];
    float size = look.size * _lines.Scale(), border = outlines ? style.outline : 0;
    float width = _pieces[end - 1].x + _pieces[end - 1].width - piece.x;
    // At least one pixel of the screen, or strokes under small text could vanish: size 10 would
    // give 0.7.
    float height = std::max(kStroke * size, 1 / _pixelsPerUnit);
    auto draw = [&](float middle) {
      float y = piece.baseline + middle * size - height / 2;
      Rect place{piece.x - border, y - border, width + 2 * border, height + 2 * border};
      layout.quads.push_back(
          {white.page, 0, white.source, place, outlines ? OutlineColor(style, look) : look.color});
    };
    if (look.underline) draw(kUnderline);
    if (look.strike) draw(kStrike);
  }
}

// At two pixels per unit, 10.3 is pixel 20.6, rounded to 21, and so becomes 10.5.
float Typesetter::OnPixel(float x) const { return std::round(x * _pixelsPerUnit) / _pixelsPerUnit; }

}  // namespace tidewheel
