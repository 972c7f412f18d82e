#include "engine/text/typesetter.h"

#include <algorithm>
#include <cmath>

namespace tidewheel {
namespace {

constexpr float kSmallestSize = 0.5f;  // in pixels; what is smaller is not seen
// Where strokes and sprites lie, in parts of the text size above the base line.
constexpr float kUnderline = -0.12f, kStrike = 0.28f, kStroke = 0.07f, kMiddle = 0.37f;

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
  layout.size = Measure(text, style, {box.width, box.height});
  layout.quads.clear();
  layout.isCut = _lines.IsCut();
  layout.textSize = style.size * _lines.Scale();
  layout.version = _glyphs.Version();
  Place(text, style, box, layout);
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

Typesetter::Beginning Typesetter::Fit(std::string_view text, const TextStyle& style, float width) {
  TextStyle plain = style;
  plain.wrap = false;
  plain.overflow = TextOverflow::Cut;
  plain.smallest = plain.largest = 0;
  _text.Read(text, plain);
  _lines.Arrange(_text, plain, {std::max(width, 0.001f), 0});
  uint32_t end = _lines.Lines().front().end;
  return {int(end), end < _text.Items().size() ? _text.Items()[end].offset : text.size()};
}

void Typesetter::Place(std::string_view text, const TextStyle& style, const Rect& box, TextLayout& layout) {
  auto share = [](auto align) { return float(int(align)) / 2; };
  const std::vector<TextItem>& items = _text.Items();
  float scale = _lines.Scale();
  float top = box.y + box.height - (box.height - layout.size.y) * share(style.alignY);
  layout.lines.clear();
  layout.characters.clear();
  _pieces.clear();
  for (const TextLines::Line& line : _lines.Lines()) {
    float size = line.size * scale, width = line.width * scale, baseline = top - line.baseline * scale;
    Rect place{box.x + (box.width - width) * share(style.alignX), baseline - kLineDescent * size, width,
               (kLineAscent + kLineDescent) * size};
    float right = place.x + width;
    auto draw = [&](TextItem::Kind kind, const FontGlyph& glyph, uint32_t look) {
      bool isSeen = _text.Looks()[look].size * scale * _pixelsPerUnit >= kSmallestSize;
      if (isSeen) _pieces.push_back({glyph, kind, look, place.x, place.width, baseline});
    };
    layout.lines.push_back({place, uint32_t(layout.characters.size()), line.end - line.first});
    for (uint32_t i = line.first; i < line.end; i++) {
      const TextItem& item = items[i];
      place.width = item.advance * scale;
      layout.characters.push_back({item.offset, place});
      // Spaces may hang over the end of a line.
      if (item.kind != TextItem::LineEnd && place.x < right) draw(item.kind, item.glyph, item.look);
      place.x += place.width;
    }
    place.width = right - place.x;
    if (line.ellipsis) {
      uint32_t look = items[line.first].look;
      draw(TextItem::Glyph, _lines.Ellipsis(_text.Looks()[look]), look);
    }
    place.width = 0;
    layout.end = {line.end < items.size() ? items[line.end].offset : uint32_t(text.size()), place};
  }
}

void Typesetter::DrawPieces(const TextStyle& style, bool outlines, TextLayout& layout) {
  GlyphSheet* sheet = nullptr;
  const Piece* before = nullptr;
  float size = 0;
  bool isExact = false;  // drawn as large as it is shown: sharp if it lies on whole pixels
  for (const Piece& piece : _pieces) {
    const TextLook& look = _text.Looks()[piece.look];
    if (piece.kind == TextItem::Sprite && !outlines) layout.quads.push_back(SpriteQuad(piece, look));
    if (piece.kind == TextItem::Sprite || (outlines && piece.glyph.face == Face::Emoji)) continue;
    if (!before || before->look != piece.look || before->glyph.face != piece.glyph.face) {
      size = look.size * _lines.Scale();
      float pixels = size * _pixelsPerUnit;
      int step = GlyphCache::StepFor(pixels);
      isExact = std::abs(float(step) - pixels) < 0.01f;
      int outline = std::clamp(int(std::lround(style.outline * float(step) / size)), 1, step / 3);
      sheet = &_glyphs.Sheet(piece.glyph.face, step, outlines ? outline : 0, look.italic);
      before = &piece;
    }
    const GlyphPicture& picture = sheet->Get(piece.glyph);
    if (picture.page == GlyphPicture::kBlank) continue;
    float x = isExact ? OnPixel(piece.x) : piece.x, y = isExact ? OnPixel(piece.baseline) : piece.baseline;
    Rect place{x + picture.left * size, y + (picture.top - picture.height) * size, picture.width * size,
               picture.height * size};
    bool isEmoji = piece.glyph.face == Face::Emoji;
    Color color = outlines ? OutlineColor(style, look) : look.color;
    if (isEmoji) color = Color().WithAlpha(look.color.a);
    layout.quads.push_back({picture.page, 0, picture.source, place, color, !outlines && !isEmoji});
  }
}

TextQuad Typesetter::SpriteQuad(const Piece& piece, const TextLook& look) const {
  const TextSprite& sprite = _text.Sprites()[piece.glyph.code];
  float size = look.size * _lines.Scale(), height = sprite.size.y * size;
  Rect place{piece.x, piece.baseline + kMiddle * size - height / 2, piece.width, height};
  return {TextQuad::kSprite, sprite.id, {}, place, Color().WithAlpha(look.color.a)};
}

// Under and through the text, one stroke for all that stands side by side in the same look.
void Typesetter::DrawStrokes(const TextStyle& style, bool outlines, TextLayout& layout) {
  const GlyphAtlas::Place& white = _glyphs.Atlas().White();
  for (size_t first = 0, end = 0; first < _pieces.size(); first = end) {
    const Piece& piece = _pieces[first];
    while (end < _pieces.size() && _pieces[end].look == piece.look && _pieces[end].baseline == piece.baseline)
      end++;
    const TextLook& look = _text.Looks()[piece.look];
    float size = look.size * _lines.Scale(), border = outlines ? style.outline : 0;
    float width = _pieces[end - 1].x + _pieces[end - 1].width - piece.x;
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

float Typesetter::OnPixel(float x) const { return std::round(x * _pixelsPerUnit) / _pixelsPerUnit; }

}  // namespace tidewheel
