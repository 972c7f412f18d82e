/*
 * Shapes strings into glyphs, draws them with the installed fonts and checks what comes out. Most
 * tests share the set from Fonts(), which must therefore stay as it is. The two that change the
 * language or fontconfig's current configuration make a set of their own.
 */
#include "engine/text/font_set.h"

#include "engine/text/characters.h"
#include "tests/engine/text/fonts.h"

#include <fontconfig/fontconfig.h>
#include <gmock/gmock.h>

#include <set>

namespace tidewheel {
namespace {

ShapedText Shape(const std::string& text) { return Fonts().Shape(text); }

DrawnGlyph Draw(const FontGlyph& glyph) { return Fonts().Draw(glyph, 40, 0, false); }

TEST(FontSet, DrawsEachCharacterWithTheFontThatHasIt) {
  struct {
    const char* text;
    const char* characters;  // L for a letter, P for a picture
  } cases[] = {
      {"Lucky 幸运 幸運 🍒x3", "LLLLLLLLLLLLPLL"},
      {"Привет, señor", "LLLLLLLLLLLLL"},
      {"♥ ♥\uFE0F ⭐", "LLPLP"},  // a selector asks for the picture
      {"👨‍👩‍👧 🇨🇳🇭🇰 👍🏿 1️⃣ 🏴󠁧󠁢󠁥󠁮󠁧󠁿 ❤️‍🔥",
       "PLPPLPLPLPLP"},  // each of them is one
      {"E\u0301a\u0323\u0302", "LL"},
  };
  for (auto& c : cases) {
    ShapedText shaped = Shape(c.text);
    std::string characters;
    for (const FontCharacter& character : shaped.characters) {
      // An assertion, since a character without glyphs would make the lookup below read a glyph of
      // another one or beyond the end.
      ASSERT_GT(character.count, 0u) << c.text;
      const FontGlyph& glyph = shaped.glyphs[character.first];
      EXPECT_NE(glyph.code, 0u) << "no font has it: " << c.text;
      characters += glyph.isPicture ? 'P' : 'L';
    }
    EXPECT_EQ(characters, c.characters) << c.text;
  }
}

TEST(FontSet, CountsCharactersAsReadersDo) {
  using namespace std::literals;
  struct {
    std::string_view text;
    // Byte offsets just past each character. The thumb with its skin tone is two code points of 4
    // bytes, so it ends at 8; the family is three of 4 and two joiners of 3, so it ends at 26.
    // Bytes that aren't valid UTF-8 count one by one.
    std::vector<size_t> ends;
  } cases[] = {{"", {}},
               {"a幸", {1, 4}},
               {"e\u0301x", {3, 4}},
               {"👍🏿👨‍👩‍👧", {8, 26}},
               {"a\0b"sv, {1, 2, 3}},
               {"\xFF\xE5\xB9", {1, 2, 3}}};
  for (auto& c : cases) EXPECT_EQ(CharacterEnds(c.text), c.ends) << c.text;
}

TEST(FontSet, JoinsTheLettersOfScriptsThatDoSo) {
  for (const char* text : {"محمد", "สวัสดี", "हिन्दी"}) {
    ShapedText shaped = Shape(text);
    ASSERT_FALSE(shaped.glyphs.empty());
    for (const FontGlyph& glyph : shaped.glyphs) EXPECT_NE(glyph.code, 0u) << text;
  }
  ShapedText joined = Shape("مم"), alone = Shape("م");
  EXPECT_EQ(joined.characters[0].level, 1);
  // A joined letter looks different from one that stands alone, and the two ends of a joined pair
  // differ as well.
  EXPECT_NE(joined.glyphs[0].code, alone.glyphs[0].code);
  EXPECT_NE(joined.glyphs[0].code, joined.glyphs[1].code);
}

TEST(FontSet, WritesChineseAsTheLanguageDoes) {
  // A set keeps equal drawings once, so three entries mean that no two languages share a form.
  std::set<std::vector<uint8_t>> forms;
  for (const char* language : {"zh-CN", "zh-TW", "zh-HK"}) {
    FontSet fonts;
    fonts.SetLanguage(language);
    forms.insert(fonts.Draw(fonts.Shape("骨").glyphs[0], 40, 0, false).pixels.rgba);
  }
  EXPECT_EQ(forms.size(), 3u);
}

TEST(FontSet, AccentsStandOnTheirLetter) {
  auto top = [](const char* text) { return Draw(Shape(text).glyphs[0]).top; };
  // Heights count downwards from the baseline: a letter standing on it has its bottom at 0, and
  // whatever reaches higher has a smaller top.
  auto bottom = [](const char* text) {
    DrawnGlyph drawn = Draw(Shape(text).glyphs[0]);
    return drawn.top + drawn.pixels.height;
  };
  for (const char* text : {"E", "É", "E\u0301"}) EXPECT_EQ(bottom(text), 0) << text;
  EXPECT_LT(top("É"), top("E") - 4);
  EXPECT_EQ(top("É"), top("E\u0301"));
}

TEST(FontSet, EmojiAsPictures) {
  Pixels cherries = Fonts().EmojiPicture("🍒");
  EXPECT_EQ(cherries.width, 136);
  EXPECT_EQ(cherries.height, 128);
  using namespace std::literals;
  // Only a text that is exactly one emoji has a picture. Two of them, a trailing space or zero
  // byte, or a sequence cut short give an empty one.
  for (const std::string& text : {""s, "A"s, "7"s, "幸"s, "🍒🍒"s, "🍒 "s, "🍒\0"s, "\xF0\x9F\x8D"s}) {
    EXPECT_EQ(Fonts().EmojiPicture(text).width, 0) << text;
  }

  // Smooth edges keep the colour, else each picture has a dark rim.
  Pixels disc = Fonts().EmojiPicture("🔴");
  int edge = 0;
  for (size_t i = 0; i < disc.rgba.size(); i += 4) {
    // Looks only at half-transparent pixels, those of the rim; the disc is red, so their red must
    // stay high.
    if (disc.rgba[i + 3] < 50 || disc.rgba[i + 3] > 200) continue;
    edge++;
    EXPECT_GT(disc.rgba[i], 150);
  }
  EXPECT_GT(edge, 100);
}

TEST(FontSet, NamesThePackageOfAMissingFont) {
  // Holds the current configuration by a reference of its own, so that it outlives being replaced
  // and can be put back.
  FcConfig* system = FcConfigReference(nullptr);
  FcConfig* empty = FcConfigCreate();
  FcConfigSetCurrent(empty);
  try {
    FontSet fonts;
    ADD_FAILURE() << "there are no fonts, but it didn't fail";
  } catch (const std::exception& failure) {
    EXPECT_THAT(failure.what(), testing::HasSubstr("Noto Color Emoji (package fonts-noto-color-emoji)"));
  }
  FcConfigSetCurrent(system);
  FcConfigDestroy(empty);
  FcConfigDestroy(system);
}

}  // namespace
}  // namespace tidewheel
