/*
 * Lays out texts and checks their lines, quads and character places. The fixture has one layout,
 * which each Set overwrites; Shown turns it back into a string and has to be given the text that
 * was set last. The fonts are shared, but each test has its own typesetter, so the tests of the
 * atlas don't see glyphs left by others. Expected widths are mostly measured from other texts
 * instead of written down, which keeps the cases independent of the fonts' exact measures.
 */
#include "engine/text/typesetter.h"

#include "engine/text/characters.h"
#include "engine/text/text_tags.h"
#include "tests/engine/text/fonts.h"

#include <gmock/gmock.h>

#include <random>

namespace tidewheel {
namespace {

using testing::ElementsAre;

// Knows two sprites: number 3, and the name "+", which gets id 7 if it comes with a negative
// number. Both are 1.5 times as wide as high, which the test of tags relies on. Anything else
// isn't found, and its tag then stays visible as text.
class Coins : public TextSprites {
 public:
  std::optional<TextSprite> Find(int number, std::string_view name) const override {
    if (number == 3 || name == "+") return TextSprite{number < 0 ? 7 : number, {1.5f, 1}};
    return std::nullopt;
  }
};

class TypesetterTest : public testing::Test {
 protected:
  const TextLayout& Set(std::string_view text, const TextStyle& style = {}, const Rect& box = {}) {
    typesetter.Set(text, style, box, layout);
    return layout;
  }
  float Width(std::string_view text) { return Set(text).size.x; }

  // The characters of the last text as they stand in its lines.
  std::string Shown(std::string_view text) {
    std::string result;
    for (const TextLine& line : layout.lines) {
      // Bars stand between lines, while newlines are left out below: "one\n\ntwo\n" becomes
      // "one||two|", with an empty line at the end.
      if (&line != &layout.lines[0]) result += '|';
      for (uint32_t i = line.first; i < line.first + line.count; i++) {
        uint32_t offset = layout.characters[i].offset;
        // Goes past the continuation bytes of UTF-8, so 幸 yields three bytes. Of a character made
        // of several code points only the first is shown.
        size_t next = offset + 1;
        while (next < text.size() && (text[next] & 0xC0) == 0x80) next++;
        if (text[offset] != '\n') result += text.substr(offset, next - offset);
      }
    }
    return result;
  }

  Coins coins;
  Typesetter typesetter{Fonts()};
  TextLayout layout;
};

TEST_F(TypesetterTest, BreaksLines) {
  struct {
    const char* text;
    const char* width;  // as wide as this text
    // Spaces at the end of a line may hang over its width. A word longer than the line is split
    // between letters. A number stays whole, a closing comma can't begin a line and takes the
    // character before it along, and an opening bracket can't end one.
    const char* lines;
  } cases[] = {
      {"Hello big world", "Hello big", "Hello big |world"},
      {"Hello big   world", "Hello big", "Hello big   |world"},
      {"one\n\ntwo\n", "one two", "one||two|"},
      {"Unbelievable win", "Unbel", "Unbel|ievabl|e win"},
      {"一二三四五六", "一二三四", "一二三四|五六"},
      {"一二三四，五六", "一二三四", "一二三|四，五六"},
      {"一二三（四）", "一二三四", "一二三|（四）"},
      {"幸运转盘 free spins", "幸运转盘 free", "幸运转盘 free |spins"},
      {"赢得12,345金币", "赢得12,3", "赢得|12,345|金币"},
      {"", "一", ""},
  };
  for (auto& c : cases) {
    // Measured first, because measuring lays out its own text in the same layout.
    float width = Width(c.width);
    Set(c.text, {.wrap = true}, {0, 0, width, 0});
    EXPECT_EQ(Shown(c.text), c.lines);
    EXPECT_LE(layout.size.x, width + 0.01f) << c.text;
  }
}

TEST_F(TypesetterTest, CutsWhatIsLongerThanAnyScreen) {
  // The second part shows no characters at all, so there the million bytes are nothing but tags to
  // read.
  for (const std::string part : {"a ", "<b></b>"}) {
    std::string text;
    while (text.size() < 1'000'000) text += part;
    Set(text, {.wrap = true}, {0, 0, 500, 0});
    EXPECT_LE(layout.characters.size(), 10'001u) << part;
  }
}

TEST_F(TypesetterTest, ShowsBrokenTagsAsTheyStand) {
  struct {
    const char* text;
    // Tags may close in crossed order or stay open. Unknown names, capitals, closing tags without
    // an opening one and values that make no sense remain as text.
    const char* shown;
  } cases[] = {
      {"<b>a</b><i>b</i><u>c</u><s>d</s>", "abcd"},
      {"<color=#FF0000>a<color=lime>b</color></color>c", "abc"},
      {"<size=30>a</size><size=50%>b</size><alpha=#80>c</alpha>", "abc"},
      {"<b><color=red>crossed</b> over</color>", "crossed over"},
      {"<b>open", "open"},
      {"a < b > c <zap> </b> <B>", "a < b > c <zap> </b> <B>"},
      {"<color=#12>a<color=pinkish>b<size=-3>c<size=inf>d<b=1>",
       "<color=#12>a<color=pinkish>b<size=-3>c<size=inf>d<b=1>"},
      {"<sprite=99><sprite index=-1><color", "<sprite=99><sprite index=-1><color"},
  };
  for (auto& c : cases) {
    Set(c.text, {.sprites = &coins});
    EXPECT_EQ(Shown(c.text), c.shown);
  }
}

TEST_F(TypesetterTest, TagsChangeTheLook) {
  TextStyle style{.size = 20, .color = {1, 1, 1, 0.5f}, .sprites = &coins};
  Set("I<color=#FF000080>I<color=blue>I</color></color><alpha=#33>I</alpha><size=200%>I</size><s>I</s>",
      style);
  // Six letters and the stroke through the last one, which comes after its letter.
  ASSERT_EQ(layout.quads.size(), 7u);
  EXPECT_EQ(layout.quads[0].color, style.color);
  // The tag's alpha is multiplied by the style's: 0x80 is about 0.5, times 0.5 gives 0.25.
  // Likewise 0x33 is 0.2 and gives 0.1 below.
  EXPECT_NEAR(layout.quads[1].color.a, 0.25f, 0.01f) << "a label that fades takes its colours along";
  EXPECT_EQ(layout.quads[2].color.b, 1);
  EXPECT_NEAR(layout.quads[3].color.a, 0.1f, 0.01f);
  EXPECT_NEAR(layout.quads[4].place.height, 2 * layout.quads[0].place.height, 1);
  const Rect &letter = layout.quads[5].place, &stroke = layout.quads[6].place;
  EXPECT_TRUE(letter.Contains(stroke.Center()));
  EXPECT_GT(stroke.width, letter.width);

  Set("<sprite=3><sprite=+><sprite name=\"+\"><sprite index=3>", style);
  std::vector<int> ids;
  for (const TextQuad& quad : layout.quads) {
    EXPECT_EQ(quad.page, TextQuad::kSprite);
    // Each sprite is 1.5 times the size of 20, so 30 wide, and they stand side by side without
    // gaps.
    EXPECT_EQ(quad.place.x, 30 * float(ids.size()));
    ids.push_back(quad.sprite);
  }
  EXPECT_THAT(ids, ElementsAre(3, 7, 7, 3));
}

TEST_F(TypesetterTest, WhatPeopleWriteIsNeverATag) {
  for (const char* name : {"<b>Bob</b>", "<<color=red>x", "a<", "</color>", "骑士<size=90>", "<sprite=3>"}) {
    Set(name, {.tags = false, .sprites = &coins});
    EXPECT_EQ(Shown(name), name);
    // A copy, since the next Set overwrites the layout.
    Vector2 size = layout.size;
    size_t quads = layout.quads.size();

    // Escaped and put between real tags, the name must look the same as with tags turned off. A
    // name such as "a<" is the hard one: its last character meets the "<" of the closing tag.
    std::string escaped = "<color=red>" + EscapeTags(name) + "</color>";
    Set(escaped, {.sprites = &coins});
    EXPECT_EQ(layout.size, size) << name;
    EXPECT_EQ(layout.quads.size(), quads) << name;
  }
}

TEST_F(TypesetterTest, CutsOffWhatHasNoRoom) {
  // The box is just wide enough for "Jackpot w". An ellipsis needs room of its own, so the cut
  // text loses the w and the space before it, while a text that fits exactly stays whole, even
  // with spaces hanging over. The first line is kept even if the box is only half as high.
  float line = Set("x").size.y, width = Width("Jackpot w");
  struct {
    const char* text;
    TextOverflow overflow;
    bool wrap;
    float height;
    const char* shown;
  } cases[] = {
      {"Jackpot winner", TextOverflow::Show, false, line, "Jackpot winner"},
      {"Jackpot winner", TextOverflow::Cut, false, line, "Jackpot w"},
      {"Jackpot winner", TextOverflow::Ellipsis, false, line, "Jackpot"},
      {"Jackpot w", TextOverflow::Ellipsis, false, line, "Jackpot w"},
      {"Jackpot w  ", TextOverflow::Ellipsis, false, line, "Jackpot w  "},
      {"Jackpot winner of the day", TextOverflow::Cut, true, 2 * line, "Jackpot |winner of "},
      {"Jackpot winner of the day", TextOverflow::Ellipsis, true, 2 * line, "Jackpot |winner"},
      {"Jackpot winner", TextOverflow::Ellipsis, true, line / 2, "Jackpot"},
  };
  for (auto& c : cases) {
    Set(c.text, {.wrap = c.wrap, .overflow = c.overflow}, {0, 0, width, c.height});
    EXPECT_EQ(Shown(c.text), c.shown);
    // Shown adds a bar between lines, so an uncut text of two lines is one byte longer than its
    // source. "Jackpot |winner of " has 19 bytes, fewer than 25 + 2 - 1, so it counts as cut.
    EXPECT_EQ(layout.isCut, Shown(c.text).size() < std::string_view(c.text).size() + layout.lines.size() - 1);
    if (layout.isCut) EXPECT_LE(layout.size.x, width + 0.01f);
  }
}

TEST_F(TypesetterTest, GivesEachCharacterItsPlace) {
  Rect box{-50, -20, 100, 40};
  Set("", {.size = 20, .alignX = TextAlignX::Center, .alignY = TextAlignY::Middle}, box);
  // A line of size 20 is 24 high and is centred around 0 even without any characters.
  EXPECT_EQ(layout.end.place, (Rect{0, -12, 0, 24})) << "a caret in an empty text";

  std::string text = "AV🍒\n幸 ";
  Set(text, {.size = 20, .alignX = TextAlignX::Right, .alignY = TextAlignY::Bottom}, box);
  ASSERT_EQ(layout.characters.size(), 6u);
  std::vector<uint32_t> offsets;
  for (size_t i = 0; i < 6; i++) {
    const Rect& place = layout.characters[i].place;
    offsets.push_back(layout.characters[i].offset);
    // Here y grows upwards: the second line stands on the bottom of the box at -20, the first one
    // 24 above it at 4.
    EXPECT_NEAR(place.y, i < 4 ? 4 : -20, 0.01f);
    // Neighbours touch without gaps. The newline at 3 is left out because the next character is in
    // another line, and the last space ends at the right edge of the box, 50.
    if (i != 3) EXPECT_FLOAT_EQ(place.x + place.width, i < 5 ? layout.characters[i + 1].place.x : 50);
  }
  // The emoji takes bytes 2 to 5 and 幸 takes 7 to 9.
  EXPECT_THAT(offsets, ElementsAre(0, 1, 2, 6, 7, 10));
  EXPECT_EQ(layout.end.offset, text.size());
  EXPECT_FLOAT_EQ(layout.end.place.x, 50);
}

TEST_F(TypesetterTest, ArabicRunsFromRightToLeftWithinItsLine) {
  // The place of a letter that runs from right to left begins at its right edge and has a negative
  // width, so x is the beginning in reading order for both directions.
  auto beginning = [&](size_t character) { return layout.characters[character].place.x; };
  auto end = [&](size_t character) {
    return beginning(character) + layout.characters[character].place.width;
  };
  for (const char* text : {"a محمد 12 b", "a \u202Eمحمد 12 b"}) {  // a name can't turn what stands around it
    Set(text);
    // Characters 2 to 5 are the Arabic letters, 7 and 8 the digits, 10 is the b. The override in
    // the second text doesn't count as one, so the same indices serve both.
    ASSERT_EQ(layout.characters.size(), 11u);
    for (size_t i = 2; i < 5; i++) EXPECT_FLOAT_EQ(end(i), beginning(i + 1));
    EXPECT_GT(beginning(2), end(5));
    EXPECT_LT(beginning(7), beginning(8)) << "numbers don't turn";
    EXPECT_LT(beginning(0), end(5));
    EXPECT_GT(beginning(10), beginning(2));
  }
}

TEST_F(TypesetterTest, FindsTheLargestSizeThatFits) {
  for (const char* text :
       {"888", "Congratulations to the winner", "恭喜您获得超级大奖，奖金已存入您的账户"}) {
    for (bool wrap : {false, true}) {
      Rect box{0, 0, 200, 90};
      TextStyle style{.wrap = wrap, .smallest = 5, .largest = 60};
      Set(text, style, box);
      EXPECT_LE(layout.size.x, 200.01f) << text;
      EXPECT_LE(layout.size.y, 90.01f) << text;
      float size = layout.textSize;
      EXPECT_GT(size, 5);
      // The largest size allowed; there is nothing above it to try.
      if (size == 60) continue;
      // With equal limits the size is fixed, so one step more has to burst the box. Wrapped texts
      // aren't held to this.
      style.smallest = style.largest = size + 1;
      Set(text, style, box);
      bool isTooLarge = layout.size.x > 200 || layout.size.y > 90;
      EXPECT_TRUE(isTooLarge || wrap) << text << " could be larger than " << size;
    }
  }
}

TEST_F(TypesetterTest, OutlinesLieBehindAllLetters) {
  Set("Win🍒", {.size = 40, .outline = 3, .outlineColor = {0, 0, 1, 1}});
  ASSERT_EQ(layout.quads.size(), 7u) << "three outlines, three letters and the picture";
  for (int i = 0; i < 3; i++) {
    // Outlines come first, in the order of their letters, so letter i is three quads further on.
    // The picture has no outline and is last.
    const TextQuad &outline = layout.quads[i], &letter = layout.quads[i + 3];
    EXPECT_EQ(outline.color, (Color{0, 0, 1, 1}));
    EXPECT_NEAR(outline.place.x, letter.place.x - 3, 1);
    // Three more on each side make six.
    EXPECT_NEAR(outline.place.width, letter.place.width + 6, 1);
    EXPECT_NEAR(outline.place.y, letter.place.y - 3, 1);
    EXPECT_NEAR(outline.place.height, letter.place.height + 6, 1);
  }
}

TEST_F(TypesetterTest, APulsingCounterNeedsFewPictures) {
  for (int i = 0; i < 3000; i++) {
    // The size swings between 15 and 45 in tiny steps. With separate pictures for each step, the
    // glyphs would soon need more than one page.
    Set(std::to_string(1'000'000 + i * 37), {.size = 30 + 15 * std::sin(float(i) / 50), .outline = 2});
  }
  EXPECT_EQ(typesetter.Atlas().Pages().size(), 1u);
}

TEST_F(TypesetterTest, TellsWhatHasChangedOnAPage) {
  Set("Old");
  uint32_t version = typesetter.Atlas().Pages()[0].version;
  // Marks the page's changes as fetched, so that only later additions count as changed.
  typesetter.Atlas().Taken(0);
  Set("Old");
  EXPECT_EQ(typesetter.Atlas().Pages()[0].version, version);
  Set("New");
  const GlyphAtlas::Page& page = typesetter.Atlas().Pages()[0];
  EXPECT_NE(page.version, version);
  EXPECT_LT(page.changed.width, 200);
  // "New" shares no letter with "Old", so each of its glyphs must lie in the changed part.
  for (const TextQuad& quad : layout.quads) EXPECT_TRUE(page.changed.Contains(quad.source.Center()));
}

TEST_F(TypesetterTest, ClearsTheAtlasOnlyBetweenFrames) {
  std::string text;
  // Adds one new large character each round until the atlas has ten pages, all within one frame.
  for (char32_t code = 0x4E00; typesetter.Atlas().Pages().size() < 10; code++) {
    AppendUtf8(text, code);
    Set(text, {.size = 256});
  }
  EXPECT_TRUE(typesetter.IsCurrent(layout));
  // The clearing comes with the beginning of some frame, not necessarily the next; the limit of
  // 1000 keeps a failure from looping forever.
  for (int i = 0; i < 1000 && typesetter.IsCurrent(layout); i++) typesetter.BeginFrame();
  EXPECT_FALSE(typesetter.IsCurrent(layout));
  EXPECT_EQ(typesetter.Atlas().Pages().size(), 1u);
  Set("幸");
  EXPECT_TRUE(typesetter.IsCurrent(layout));
}

TEST_F(TypesetterTest, MakesRoomForAnotherSceneOnlyWhenItIsShortOfIt) {
  // A layout is current as long as the atlas its quads point into hasn't been cleared, so this
  // tells whether MakeRoom led to a clearing.
  auto isKept = [&] {
    typesetter.MakeRoom();
    typesetter.BeginFrame();
    return typesetter.IsCurrent(layout);
  };
  Set("Spin");
  EXPECT_TRUE(isKept());
  Set("一二三四五六七八九十百千万亿金币", {.size = 256});
  // A new frame alone keeps even sixteen large characters; only the request for room makes them
  // go.
  typesetter.BeginFrame();
  EXPECT_TRUE(typesetter.IsCurrent(layout));
  EXPECT_FALSE(isKept());
}

TEST_F(TypesetterTest, SurvivesAnything) {
  // A fixed seed, so that a failing text comes up again in the next run.
  std::mt19937 random(5);
  const char* parts[] = {"<b>",         "</b>",     "<size=1e30>", "<size=0.0001>",
                         "<color=red>", "</color>", "<",           ">",
                         "\n",          " ",        "\t",          "幸",
                         "，",          "🍒",       "\u200D",      "\uFE0F",
                         "🇨",           "\u0301",   "\xF0\x9F",    "\xFF",
                         "a",           "12",       "<sprite=3>",  "لا",
                         "ق",           "\u202E",   "ส",           "ี",
                         "हि",          "न्",        "\u0600"};
  for (int i = 0; i < 500; i++) {
    std::string text;
    for (int n = random() % 20; n > 0; n--) text += parts[random() % std::size(parts)];
    // The smallest size is at most 19 and so stays below the largest. Size, box and outline may
    // all be zero.
    TextStyle style{.size = float(random() % 40),
                    .alignX = TextAlignX(random() % 3),
                    .wrap = random() % 2 == 0,
                    .outline = float(random() % 3),
                    .overflow = TextOverflow(random() % 3),
                    .smallest = float(random() % 20),
                    .largest = 20,
                    .sprites = &coins};
    Set(text, style, {0, 0, float(random() % 90), float(random() % 90)});
    // The sum is infinite or not a number as soon as either part is, so one check covers both.
    for (const TextQuad& quad : layout.quads)
      ASSERT_TRUE(std::isfinite(quad.place.x + quad.place.width)) << text;
  }
}

}  // namespace
}  // namespace tidewheel
