#pragma once

#include "engine/text/glyph_cache.h"
#include "engine/text/text_layout.h"
#include "engine/text/text_lines.h"
#include "engine/text/text_reader.h"
#include "engine/text/text_style.h"

#include <span>
#include <string_view>
#include <vector>

namespace tidewheel {

// Sets texts: from a text and a style to rectangles of the atlas at their places.
class Typesetter {
 public:
  explicit Typesetter(FontSet& fonts) : _glyphs(fonts), _text(fonts), _lines(fonts) {}

  // To be called once a frame, before any text is set. Characters are drawn as fine as the screen shows them.
  // Only here the atlas is cleared, when it must be: layouts from before are then void.
  void BeginFrame(float pixelsPerUnit = 1);
  // For a change of scene: the next frame makes room for other characters, rather than add pages for them.
  void MakeRoom() { _glyphs.TrimHarderOnce(); }
  // Whether a layout can still be drawn, or has to be set anew.
  bool IsCurrent(const TextLayout& layout) const { return layout.version == _glyphs.Version(); }
  GlyphAtlas& Atlas() { return _glyphs.Atlas(); }

  // A side of the box that is 0 sets no limit.
  void Set(std::string_view text, const TextStyle& style, const Rect& box, TextLayout& layout);
  // The size that its layout would have. No character is drawn for it.
  Vector2 Measure(std::string_view text, const TextStyle& style, Vector2 box);

 private:
  // What is drawn of a line: characters, sprites and ellipses, with their pens in the space of the box.
  struct Piece {
    std::span<const FontGlyph> glyphs;
    const TextSprite* sprite;
    uint32_t look;
    float x, width, baseline;
  };

  void Place(std::string_view text, const TextStyle& style, const Rect& box, TextLayout& layout);
  void DrawPieces(const TextStyle& style, bool outlines, TextLayout& layout);
  void DrawStrokes(const TextStyle& style, bool outlines, TextLayout& layout);
  void OrderItems(const TextLines::Line& line);
  TextQuad SpriteQuad(const Piece& piece, const TextLook& look) const;
  float OnPixel(float x) const;

  GlyphCache _glyphs;
  TextReader _text;
  TextLines _lines;
  std::vector<Piece> _pieces;
  std::vector<uint32_t> _order;  // a line's items from left to right
  float _pixelsPerUnit = 1;
};

}  // namespace tidewheel
