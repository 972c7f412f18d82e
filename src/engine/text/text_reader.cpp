/*
 * Turns a text with tags into items for setting, in two passes. The first takes out tags and
 * unwanted characters and writes plain text, noting the looks, the bold stretches and the parts
 * that lead back to the source. The second has the plain text shaped and gives each character its
 * look, its width and its offset in the source. The shaped result belongs to the fonts and lasts
 * only until they shape another text.
 */
#include "engine/text/text_reader.h"

#include "engine/text/characters.h"

#include <glib.h>

#include <algorithm>

namespace tidewheel {
namespace {

constexpr size_t kDeepest = 32;
constexpr int kMostRead = 10'000;  // letters and tags: no screen shows more
constexpr int kMostMarks = 4;      // on one letter; some people pile up dozens
constexpr char32_t kJoiner = 0x200D;
// Stands for a sprite in the plain text. It is nobody's, and lines end beside it as beside a letter.
constexpr char32_t kSpriteCode = 0x10FFFD;
constexpr std::string_view kSprite = "\U0010FFFD";

void Apply(const TextTag& tag, const TextStyle& style, TextLook& look) {
  switch (tag.kind) {
    case TextTag::Color:
      // Opacity is multiplied by the style's, so that a faded text fades as a whole: 0.5 in a
      // style of 0.8 gives 0.4. A colour without its own keeps the one in force.
      look.color = tag.color.WithAlpha(tag.hasAlpha ? tag.color.a * style.color.a : look.color.a);
      break;
    case TextTag::Alpha:
      look.color.a = tag.color.a * style.color.a;
      break;
    case TextTag::Size:
      // Percent refer to the style, not to the tag around: 50 within 200 is half the style's size.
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

// Signs that turn the direction of all that follows: a name with one would turn the line around it.
bool TurnsText(char32_t code) {
  return (code >= 0x202A && code <= 0x202E) || (code >= 0x2066 && code <= 0x2069);
}

}  // namespace

void TextReader::Read(std::string_view text, const TextStyle& style) {
  ReadTags(text, style);
  // Places for breaks cost time and are asked for only when lines wrap.
  _shaped = &_fonts.Shape(_plain, _bold, style.wrap);
  _items.clear();
  uint32_t sprites = 0;
  auto part = _parts.begin();
  for (const FontCharacter& character : _shaped->characters) {
    while (part + 1 != _parts.end() && part[1].plain <= character.offset) ++part;
    std::string_view rest = std::string_view(_plain).substr(character.offset);
    // Within a part, plain text and source run side by side. When a tag of three bytes stands
    // between two letters, the second has plain offset 1 and source offset 4, and its part begins
    // with just these two.
    TextItem item{
        .offset = part->text + character.offset - part->plain, .look = part->look, .character = character};
    if (rest[0] == '\n') {
      item.kind = TextItem::LineEnd;
      item.character.advance = 0;
    } else if (rest.starts_with(kSprite)) {
      item.kind = TextItem::Sprite;
      // For a sprite this is no glyph but its index in the list of sprites, which holds them in
      // the order of their signs.
      item.character.first = sprites;
      item.character.advance = _sprites[sprites++].size.x;
    } else if (!character.count && !character.advance) {
      continue;
    }
    item.advance = item.character.advance * _looks[item.look].size;
    _items.push_back(item);
  }
}

void TextReader::ReadTags(std::string_view text, const TextStyle& style) {
  _plain.clear();
  _parts.clear();
  _bold.clear();
  _sprites.clear();
  _open.clear();
  _looks.assign(1, {.color = style.color, .size = style.size, .bold = style.bold});
  int marks = 0, read = 0;
  for (size_t at = 0; at < text.size(); read++) {
    // Tags count too, so a text of nothing but tags also comes to an end. The sign is added only
    // when something is left unread.
    if (read == kMostRead) {
      Add(U'…', uint32_t(at));
      break;
    }
    if (style.tags && text[at] == '<') {
      // A tag that can't be read or applied isn't skipped: its bracket is taken as a letter below,
      // and the rest follows.
      std::optional<TextTag> tag = ReadTag(text.substr(at));
      if (tag && Apply(*tag, uint32_t(at), style)) {
        at += tag->length;
        continue;
      }
    }
    uint32_t offset = uint32_t(at);
    char32_t code = ReadUtf8(text, at);
    if (code == '\t') code = ' ';
    // A joiner neither counts nor starts the count anew, or marks could be piled up without end by
    // putting joiners between them.
    marks = g_unichar_ismark(code) ? marks + 1 : code == kJoiner ? marks : 0;
    // The sprite's sign is dropped when the text itself contains it, as it would claim a sprite
    // that isn't in the list.
    if (marks <= kMostMarks && (code >= ' ' || code == '\n') && code != kSpriteCode && !TurnsText(code))
      Add(code, offset);
  }
}

void TextReader::Add(char32_t code, uint32_t offset) {
  uint32_t look = uint32_t(_looks.size()) - 1, plain = uint32_t(_plain.size());
  // A new part begins where the look changes or where something was left out, as the distance to
  // the source is then another.
  if (_parts.empty() || _parts.back().look != look ||
      _parts.back().text + plain - _parts.back().plain != offset)
    _parts.push_back({plain, offset, look});
  // An odd number of entries means that bold is on. One is added only where that changes, and
  // before the letter, so that it names the letter's first byte.
  if (_looks.back().bold != (_bold.size() % 2 == 1)) _bold.push_back(plain);
  AppendUtf8(_plain, code);
}

// False when the tag means nothing here, and is to be shown as it stands.
bool TextReader::Apply(const TextTag& tag, uint32_t offset, const TextStyle& style) {
  if (tag.kind == TextTag::Sprite) {
    std::optional<TextSprite> sprite =
        style.sprites ? style.sprites->Find(tag.number, tag.name) : std::nullopt;
    if (!sprite) return false;
    _sprites.push_back(*sprite);
    Add(kSpriteCode, offset);
    return true;
  }
  TextLook look = _looks.back();
  if (tag.closes) {
    auto opening =
        std::find_if(_open.rbegin(), _open.rend(), [&](auto& open) { return open.kind == tag.kind; });
    if (opening == _open.rend()) return false;
    // A reverse iterator's base lies one behind its element, so it is moved on by one to erase the
    // tag itself.
    _open.erase(std::next(opening).base());
    // Builds the look anew from the style and the tags still open, so they may close in any order:
    // bold opened, italic opened, bold closed leaves italic.
    look = _looks.front();
    for (const TextTag& open : _open) tidewheel::Apply(open, style, look);
  } else {
    if (_open.size() == kDeepest) return false;
    _open.push_back(tag);
    tidewheel::Apply(tag, style, look);
  }
  // Looks are added, never changed, as parts refer to them by index.
  _looks.push_back(look);
  return true;
}

}  // namespace tidewheel
