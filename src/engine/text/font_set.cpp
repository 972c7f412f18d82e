#include "engine/text/font_set.h"

#include "engine/text/emoji_font.h"
#include "engine/text/font_face.h"

#include <SDL2/SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr uint32_t kFirstSequence = 0x110000;  // behind the last code point
constexpr int kSimplified = 2, kTraditional = 3;

Face Weight(Face face, bool bold) { return Face(int(face) + bold); }
std::string TextOf(const Character& character) {
  std::string result;
  for (int i = 0; i < character.count; i++) AppendUtf8(result, character.codes[i]);
  return result;
}
bool IsDigit(uint32_t code) { return code >= '0' && code <= '9'; }

}  // namespace

FontSet::FontSet(const std::vector<std::string>& folders) : _files(FindFontFiles(folders)) {
  if (TTF_Init()) throw std::runtime_error(std::string("can't start the font library: ") + TTF_GetError());
  for (auto& weight : _ascii) weight.fill({.advance = -1});
}

FontSet::~FontSet() {
  _faces = {};
  _emoji.reset();
  TTF_Quit();
}

void FontSet::SetLanguage(std::string_view language) {
  bool traditional = language == "zh-HK" || language == "zh-TW" || language.starts_with("zh-Hant");
  int chinese = traditional ? kTraditional : kSimplified;
  if (chinese == _chinese) return;
  _chinese = chinese;
  _version++;
  _faces[int(Face::Chinese)].reset();
  _faces[int(Face::ChineseBold)].reset();
}

Pixels FontSet::EmojiPicture(std::string_view emoji) {
  if (emoji.empty()) return {};
  Character character = ReadCharacter(emoji);
  bool plain = character.count == 1 && character.codes[0] < 0x80;  // digits are there for the keycaps
  if (!character.count || plain || character.bytes != emoji.size()) return {};
  std::string text = TextOf(character);
  if (!Emoji().Has(character.codes[0]) || !Emoji().HasWhole(text)) return {};
  return Emoji().Picture(text);
}

FontSet::Found FontSet::Find(std::string_view text, bool bold) {
  uint8_t first = text[0];
  if (first < 0x80 && (text.size() == 1 || uint8_t(text[1]) < 0x80)) {
    FontGlyph& glyph = _ascii[bold][first];
    if (glyph.advance < 0) glyph = first < ' ' && first != '\t' ? FontGlyph() : Single(first, false, bold);
    return {glyph, 1};
  }
  Character character = ReadCharacter(text);
  if (character.count > 1) {
    const FontGlyph& whole = Sequence(character, bold);
    if (whole.face != Face::None) return {whole, character.bytes};
    character = ReadCharacter(text, false);
  }
  if (!character.count) return {{}, character.bytes};
  return {Single(character.codes[0], character.emoji, bold), character.bytes};
}

float FontSet::Kerning(const FontGlyph& left, const FontGlyph& right) {
  if (left.face != right.face || left.face > Face::LatinBold || left.code >= 128 || right.code >= 128 ||
      IsDigit(left.code) || IsDigit(right.code)) {
    return 0;
  }
  std::vector<float>& known = _kerning[int(left.face)];
  if (known.empty()) known.assign(128 * 128, NAN);
  float& kerning = known[left.code * 128 + right.code];
  if (std::isnan(kerning)) kerning = Open(left.face).Kerning(left.code, right.code);
  return kerning;
}

DrawnCharacter FontSet::Draw(const FontGlyph& glyph, int size, int outline, bool slanted) {
  std::string text;
  if (glyph.code < kFirstSequence)
    AppendUtf8(text, glyph.code);
  else
    text = _sequenceTexts[glyph.code - kFirstSequence];
  if (glyph.face == Face::Emoji) return Emoji().Draw(text, size);
  return Open(glyph.face).Draw(text, size, outline, slanted);
}

FontFace& FontSet::Open(Face face) {
  static constexpr std::string FontFiles::*kFiles[] = {&FontFiles::latin, &FontFiles::latinBold,
                                                       &FontFiles::chinese, &FontFiles::chineseBold};
  auto& open = _faces[int(face)];
  if (!open)
    open = std::make_unique<FontFace>(_files.*kFiles[int(face)], face < Face::Chinese ? 0 : _chinese);
  return *open;
}

EmojiFont& FontSet::Emoji() {
  if (!_emoji) _emoji = std::make_unique<EmojiFont>(_files.emoji);
  return *_emoji;
}

const FontGlyph& FontSet::Single(char32_t code, bool picture, bool bold) {
  auto [known, isNew] = _singles.try_emplace(code << 2 | picture << 1 | uint32_t(bold));
  FontGlyph& glyph = known->second;
  if (!isNew) return glyph;

  Face latin = Weight(Face::Latin, bold), chinese = Weight(Face::Chinese, bold);
  if (code == '\t') code = ' ';
  glyph.code = code;
  glyph.breaking = LineBreakingOf(code);
  if (picture && Emoji().Has(code))
    glyph.face = Face::Emoji;
  else if (Open(latin).Has(code))
    glyph.face = latin;
  else if (Open(chinese).Has(code))
    glyph.face = chinese;
  else
    glyph.face = Emoji().Has(code) ? Face::Emoji : latin;  // which draws its sign for what is missing

  if (glyph.face == Face::Emoji) glyph.breaking.wide = true;
  glyph.advance = glyph.face == Face::Emoji ? EmojiFont::kAdvance : Open(glyph.face).Advance(code);
  return glyph;
}

const FontGlyph& FontSet::Sequence(const Character& character, bool bold) {
  std::string text = TextOf(character);
  auto [known, isNew] = _sequences.try_emplace(text + char(bold));
  FontGlyph& glyph = known->second;
  if (!isNew) return glyph;

  if (character.emoji) {
    if (!Emoji().Has(character.codes[0]) || !Emoji().HasWhole(text)) return glyph;
    glyph.face = Face::Emoji;
    glyph.advance = EmojiFont::kAdvance;
    glyph.breaking.wide = true;
  } else {
    // A letter with its marks, from the first face that has them all.
    auto hasAll = [&](Face face) {
      return std::all_of(character.codes.begin(), character.codes.begin() + character.count,
                         [&](char32_t code) { return Open(face).Has(code); });
    };
    Face latin = Weight(Face::Latin, bold), chinese = Weight(Face::Chinese, bold);
    if (hasAll(latin))
      glyph.face = latin;
    else if (hasAll(chinese))
      glyph.face = chinese;
    else
      return glyph;
    glyph.advance = Open(glyph.face).Advance(character.codes[0]);
    glyph.breaking = LineBreakingOf(character.codes[0]);
  }
  glyph.code = kFirstSequence + uint32_t(_sequenceTexts.size());
  _sequenceTexts.push_back(std::move(text));
  return glyph;
}

}  // namespace tidewheel
