#include "engine/text/text_reader.h"

#include <algorithm>

namespace tidewheel {
namespace {

constexpr size_t kDeepest = 32;

void Apply(const TextTag& tag, const TextStyle& style, TextLook& look) {
  switch (tag.kind) {
    case TextTag::Color:
      look.color = tag.color.WithAlpha(tag.hasAlpha ? tag.color.a * style.color.a : look.color.a);
      break;
    case TextTag::Alpha:
      look.color.a = tag.color.a * style.color.a;
      break;
    case TextTag::Size:
      look.size = tag.percent ? style.size * tag.size / 100 : tag.size;
      break;
    case TextTag::Bold:
      look.bold = true;
      break;
    case TextTag::Italic:
      look.italic = true;
      break;
    case TextTag::Underline:
      look.underline = true;
      break;
    case TextTag::Strike:
      look.strike = true;
      break;
    case TextTag::Sprite:
      break;
  }
}

bool CanBreak(const LineBreaking& before, const LineBreaking& after) {
  return before.space || ((before.wide || after.wide) && !before.noEnd && !after.noStart);
}

}  // namespace

void TextReader::Read(std::string_view text, const TextStyle& style) {
  _items.clear();
  _sprites.clear();
  _open.clear();
  _looks.assign(1, {.color = style.color, .size = style.size, .bold = style.bold});

  for (uint32_t at = 0; at < text.size();) {
    std::string_view rest = text.substr(at);
    if (style.tags && rest[0] == '<') {
      std::optional<TextTag> tag = ReadTag(rest);
      if (tag && Apply(*tag, at, style)) {
        at += uint32_t(tag->length);
        continue;
      }
    }
    if (rest[0] == '\n') {
      Add({.kind = TextItem::LineEnd, .offset = at++});
      continue;
    }
    FontSet::Found found = _fonts.Find(rest, _looks.back().bold);
    if (found.glyph.face != Face::None) Add({.offset = at, .glyph = found.glyph});
    at += found.bytes;
  }
}

// False when the tag means nothing here, and is to be shown as it stands.
bool TextReader::Apply(const TextTag& tag, uint32_t offset, const TextStyle& style) {
  if (tag.kind == TextTag::Sprite) {
    std::optional<TextSprite> sprite =
        style.sprites ? style.sprites->Find(tag.number, tag.name) : std::nullopt;
    if (!sprite) return false;
    FontGlyph place{.code = uint32_t(_sprites.size()), .advance = sprite->size.x};
    _sprites.push_back(*sprite);
    Add({.kind = TextItem::Sprite, .offset = offset, .glyph = place});
    return true;
  }
  TextLook look = _looks.back();
  if (tag.closes) {
    auto opening =
        std::find_if(_open.rbegin(), _open.rend(), [&](auto& open) { return open.kind == tag.kind; });
    if (opening == _open.rend()) return false;
    _open.erase(std::next(opening).base());
    look = _looks.front();
    for (const TextTag& open : _open) tidewheel::Apply(open, style, look);
  } else {
    if (_open.size() == kDeepest) return false;
    _open.push_back(tag);
    tidewheel::Apply(tag, style, look);
  }
  _looks.push_back(look);
  return true;
}

void TextReader::Add(TextItem item) {
  item.look = uint32_t(_looks.size()) - 1;
  float size = _looks.back().size;
  item.advance = item.glyph.advance * size;
  if (!_items.empty() && item.kind != TextItem::LineEnd) {
    TextItem& before = _items.back();
    item.breakBefore = CanBreak(before.glyph.breaking, item.glyph.breaking);
    if (before.look == item.look) before.advance += _fonts.Kerning(before.glyph, item.glyph) * size;
  }
  _items.push_back(item);
}

}  // namespace tidewheel
