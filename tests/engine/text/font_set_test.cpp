#include "engine/text/font_set.h"

#include "tests/engine/text/fonts.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>

namespace tidewheel {
namespace {

// One letter for each character: the face that it comes from, or '-' for what is invisible.
std::string Faces(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    FontSet::Found found = Fonts().Find(text, false);
    result += "LlCcE-"[int(found.glyph.face)];
    text.remove_prefix(found.bytes);
  }
  return result;
}

TEST(FontSet, TakesEachCharacterFromTheFontThatHasIt) {
  struct {
    const char* text;
    const char* faces;
  } cases[] = {
      {"Lucky 幸运 幸運 🍒x3", "LLLLLLCCLCCLELL"},
      {"Привет, señor", "LLLLLLLLLLLLL"},
      {"♥ ♥\uFE0F ❤ ⭐", "CLELELE"},  // a selector asks for the picture
      {"👨‍👩‍👧 🇨🇳🇭🇰 👍🏿 1️⃣ 🏴󠁧󠁢󠁥󠁮󠁧󠁿 ❤️‍🔥",
       "ELEELELELELE"},       // each of them is one glyph
      {"👨‍🍒", "EE"},  // joined, but no font has it as one
      {"🇨", "E"},
      {"E\u0301a\u0323\u0302", "LL"},
      {"\u202Ea\u200D\uFEFF", "-L"},
  };
  for (auto& c : cases) EXPECT_EQ(Faces(c.text), c.faces) << c.text;
}

TEST(FontSet, ReadsInvalidTextToItsEnd) {
  for (const char* text : {"\xFF\xC0\x80", "\xE5\xB9", "a\xF0\x9F\x8D", "\xED\xA0\x80", "\xC1\xBF"}) {
    EXPECT_EQ(Faces(text).size(), std::string_view(text).size()) << "a sign for each wrong byte";
  }
  EXPECT_EQ(Faces("\xE5\xB9\xB8\x80x"), "CLL");

  std::string marks = "a";
  for (int i = 0; i < 10'000; i++) marks += "\u0301\u200D";
  EXPECT_EQ(Faces(marks + "b"), "LL");
}

TEST(FontSet, AccentsStandOnTheirLetter) {
  auto top = [](const char* text) { return Fonts().Draw(Fonts().Find(text, false).glyph, 40, 0, false).top; };
  auto bottom = [](const char* text) {
    DrawnCharacter drawn = Fonts().Draw(Fonts().Find(text, false).glyph, 40, 0, false);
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
  for (const char* text : {"", "A", "7", "幸", "🍒🍒", "🍒 "}) {
    EXPECT_EQ(Fonts().EmojiPicture(text).width, 0) << text;
  }

  // Smooth edges keep the colour, else each picture has a dark rim.
  Pixels disc = Fonts().EmojiPicture("🔴");
  int edge = 0;
  for (size_t i = 0; i < disc.rgba.size(); i += 4) {
    if (disc.rgba[i + 3] < 50 || disc.rgba[i + 3] > 200) continue;
    edge++;
    EXPECT_GT(disc.rgba[i], 150);
  }
  EXPECT_GT(edge, 100);
}

TEST(FontSet, NamesThePackageOfAMissingFont) {
  std::string before = std::getenv("XDG_DATA_DIRS") ? std::getenv("XDG_DATA_DIRS") : "";
  setenv("XDG_DATA_DIRS", "/nowhere", 1);
  try {
    FontSet fonts({"/nowhere either"});
    ADD_FAILURE() << "there are no fonts, but it didn't fail";
  } catch (const std::exception& failure) {
    EXPECT_THAT(failure.what(), testing::HasSubstr("NotoColorEmoji.ttf (package fonts-noto-color-emoji)"));
  }
  setenv("XDG_DATA_DIRS", before.c_str(), 1);
}

}  // namespace
}  // namespace tidewheel
