/*
 * Compares whole pictures of one Text, byte by byte, and checks the size it asks for. PictureOf
 * sets the text, runs two frames and reads back the screen's pixels. The same component is used
 * throughout a test, so settings such as wrap and tags last until its end.
 */
#include "engine/ui/graphics/text.h"

#include <gmock/gmock.h>

#include <set>

#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

class TextTest : public StageTest {
 protected:
  TextTest() {
    display.Resize(320, 180);
    Load(
        R"({"Canvas":{"referenceSize":[320,180]},"children":[{"name":"Text","size":[300,60],"Text":{"size":30}}]})");
  }
  std::vector<uint8_t> Picture() {
    loop.Frame(0.01);
    loop.Frame(0.01);
    return display.Read().rgba;
  }
  std::vector<uint8_t> PictureOf(const char* written) {
    text().SetText(written);
    return Picture();
  }
  Text& text() { return Get<Text>("Text"); }
};

TEST_F(TextTest, ShowsWhatIsWrittenInAllLanguages) {
  // The last one is in no font: it shows what a missing character looks like.
  const char* texts[] = {"", "Jackpot", "头奖", "頭獎", "🎰", "🎲", "\uE000"};
  // A set drops equal pictures, so it is as large as texts only if no two look alike.
  std::set<std::vector<uint8_t>> pictures;
  for (const char* written : texts) pictures.insert(PictureOf(written));
  EXPECT_EQ(pictures.size(), std::size(texts));
}

TEST_F(TextTest, StaysRightWhenCharactersAreDrawnAnew) {
  // From another place in the textures, a renderer may round otherwise.
  const auto asBefore = testing::Pointwise(testing::FloatNear(1), PictureOf("Win 1,234 🍒"));
  Fonts().SetLanguage("zh-HK");
  PictureOf("其他");  // takes their place in the textures
  EXPECT_THAT(PictureOf("Win 1,234 🍒"), asBefore);
  display.Resize(640, 360);
  Picture();
  display.Resize(320, 180);
  EXPECT_THAT(Picture(), asBefore);
}

TEST_F(TextTest, KnowsItsSizeAtOnce) {
  auto size = [&](const char* written) {
    text().SetText(written);
    return text().WantedSize();
  };
  // Without wrapping, the longer text is wider than its box of 300 and stays on one line.
  Vector2 one = size("Hello"), two = size("Hello Hello Hello Hello Hello Hello");
  EXPECT_GT(two.x, 300);
  EXPECT_EQ(two.y, one.y);
  text().wrap = true;
  Vector2 wrapped = text().WantedSize();
  EXPECT_LE(wrapped.x, 300);
  EXPECT_EQ(wrapped.y, one.y * 2);
  text().GetObject().SetSize({100, 60});
  EXPECT_GT(text().WantedSize().y, wrapped.y);
}

TEST_F(TextTest, ShowsIconsByNumberAndName) {
  auto icons = std::make_shared<SpriteAtlas>();
  for (const char* emoji : {"🍒", "🔔"}) icons->sprites.push_back(stage.EmojiSprite(emoji));
  text().SetIcons(icons);
  auto bell = PictureOf("<sprite=1>");
  EXPECT_NE(bell, PictureOf("<sprite=0>"));
  EXPECT_EQ(bell, PictureOf("<sprite name=\"🔔\">"));
  // Without tags, the same text is no longer turned into an icon.
  text().tags = false;
  EXPECT_NE(bell, PictureOf("<sprite=1>"));
}

}  // namespace
}  // namespace tidewheel
