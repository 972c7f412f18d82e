/*
 * Shows SVG pictures on a screen of 320 by 180 pixels and reads the colours of its middle row.
 * Load writes a scene around one image and loads it, and Row runs a frame, draws and turns chosen
 * pixels into letters; a sharp edge gives "rb" and a blurred one "?". Whatever is logged meanwhile
 * lands in errors, as a bad picture tells of itself only there.
 */
#include <sstream>

#include "engine/base/log.h"
#include "engine/content/check.h"
#include "engine/draw/pictures.h"
#include "engine/ui/graphics/image.h"
#include "tests/engine/content/stage.h"

namespace tidewheel {
namespace {

// Red on its left half, and blue on its right one.
constexpr const char* halves = R"svg(<rect width="20" height="20" fill="#f00"/>
    <g clip-path="url(#right)"><use href="#all" fill="#00f"/></g>
    <defs><rect id="all" width="40" height="20"/>
      <clipPath id="right"><rect x="20" width="20" height="20"/></clipPath></defs>)svg";

std::string SvgOf(const std::string& shapes, const std::string& size = R"(viewBox="0 0 40 20")") {
  return R"(<svg xmlns="http://www.w3.org/2000/svg" stroke-width="7" )" + size + ">" + shapes + "</svg>";
}

class SvgTest : public ContentTest {
 protected:
  // Frames alone draw nothing, so a picture is first drawn when a test calls Row.
  SvgTest() { stage.SetDrawsFrames(false); }
  // The listener writes to this object's errors, so it must not outlive it.
  ~SvgTest() override { SetLogListener(before); }

  // A scene whose picture is as wide as the screen, on which a unit is a quarter of a pixel.
  Task<Ref<Scene>> Load(const std::string& image) {
    std::string key = "scene" + std::to_string(++scenes);
    // The black image behind makes an empty picture read as "." whatever the screen held before.
    // The picture gets 320 by 160 pixels, the same 2 to 1 as the flag.
    folder.Write(key + ".scene.json", R"({"children": [{"Canvas": {}, "children": [
        {"size": [1280, 720], "Image": {"color": "#000000"}}, {"size": [1280, 640], "Image": )" +
                                          image + "}]}]}");
    return catalog.LoadSceneAloneAsync(key);
  }
  // Of the screen's middle row: r for red, b for blue, . for black, ? for anything else.
  std::string Row(std::initializer_list<int> columns) {
    loop.Frame(0);
    stage.Draw();
    Pixels screen = display.Read();
    std::string row;
    for (int x : columns) {
      const uint8_t* at = &screen.rgba[4 * (90 * screen.width + x)];
      // The limits leave room for rounding, but not for a mix of the two colours. Black must be
      // exact in red and blue.
      row += at[0] > 240 && at[2] < 15   ? 'r'
             : at[2] > 240 && at[0] < 15 ? 'b'
             : at[0] + at[2] == 0        ? '.'
                                         : '?';
    }
    return row;
  }

  std::vector<std::string> errors;
  // Comes after errors, which must exist once the listener is set.
  LogListener before = SetLogListener(
      [this](LogLevel, std::string_view, std::string_view text) { errors.emplace_back(text); });
  Catalog catalog{types, folder};
  int scenes = 0;
};

TEST_F(SvgTest, IsSharpHoweverLargeItIsShown) {
  folder.Write("flag.svg", SvgOf(halves));
  folder.Write("frame.svg", SvgOf(halves, R"(width="400px" height="200" viewBox="0 0 40 20")"));
  folder.Write("frame.sprite.json", R"({"border": [240, 0, 40, 0]})");
  folder.Write("flag.atlas.json", R"({"sprites": {"end": [10, 0, 30, 20]}})");

  Await(Load(R"({"sprite": "flag"})"));
  // Forty units over 320 pixels make eight to a unit, so the edge at 20 falls between pixels 159
  // and 160.
  EXPECT_EQ(Row({0, 159, 160, 319}), "rrbb");
  Await(Load(R"({"sprite": "frame", "kind": "Sliced"})"));
  // The left border of 240 keeps its size, which is 60 pixels. Red fills 200 of those 240, so it
  // ends at pixel 50.
  EXPECT_EQ(Row({0, 49, 50, 319}), "rrbb");
  Await(Load(R"({"sprite": "flag#end"})"));
  // The part starts at 10 and is 30 wide, so red has the first 10 of 30: up to about pixel 106.7.
  EXPECT_EQ(Row({0, 105, 108, 319}), "rrbb");
  EXPECT_EQ(catalog.Get<Sprite>("frame").Place().width, 4);
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(SvgTest, IsPaintedForTheCameraThatShowsItLargest) {
  folder.Write("flag.svg", SvgOf(halves));
  // The second camera sees 0.225 in height and so 0.4 in width, which is just the flag's 40 at a
  // hundred to a unit. The first shows it at another size, and the sharp edge proves that the
  // larger one counted.
  folder.Write("two.scene.json",
               R"({"children": [{"Camera": {}}, {"Camera": {"halfHeight": 0.1125, "order": 1}},
      {"SpriteRenderer": {"sprite": "flag"}}]})");
  Await(catalog.LoadSceneAloneAsync("two"));
  EXPECT_EQ(Row({0, 159, 160, 319}), "rrbb");
}

TEST_F(SvgTest, AheadASceneLoadsUntilItIsPaintedAndNoFrameWaits) {
  catalog.PaintAhead();
  folder.Write("flag.svg", SvgOf(halves));
  Task<Ref<Scene>> loading = Load(R"({"sprite": "flag"})");
  EXPECT_TRUE(loading.IsRunning());
  Await(loading);
  // Its own size is 40 by 20, so it is stretched eightfold and the edge is blurred.
  EXPECT_EQ(Row({0, 159, 160, 319}), "r??b") << "at once, as it was painted for its own size";
  // Asks for no pixels; it only draws, so that the size on the screen becomes known and the
  // sharper painting can start.
  for (int i = 0; i < 10; ++i) Row({});
  loop.RunUntil([&] { return !loop.IsHeld(); }, 1);
  EXPECT_EQ(Row({0, 159, 160, 319}), "rrbb");
}

TEST_F(SvgTest, WhatIsNeverDrawnIsNeverPainted) {
  // The group is never closed, but that comes out only when the picture is painted: loading logs
  // nothing, and the first Row logs one line.
  folder.Write("cut.svg", SvgOf("<g>"));
  Await(Load(R"({"sprite": "cut"})"));
  loop.Advance(1);
  EXPECT_THAT(errors, testing::IsEmpty());
  EXPECT_EQ(Row({160}), ".");
  EXPECT_THAT(errors, testing::SizeIs(1));
}

TEST_F(SvgTest, ABadOneGivesOneLineAndStaysEmpty) {
  catalog.PaintAhead();
  // A red pixel, which would show as "r" if the SVG could bring in another file.
  folder.Write("secret.png", EncodePng({1, 1, {255, 0, 0, 255}}));
  std::string secret = folder.path + "/secret.png";
  struct {
    std::string text, error;
  } cases[] = {
      {SvgOf(halves).substr(0, 120), "SVG picture: "},
      {"\x1f\x8b<svg>", "no SVG picture"},
      {SvgOf(halves, R"(width="100000" height="100000")"), "from 1 to 4096"},
      {SvgOf(halves, R"(width="100%")"), "needs a viewBox"},
      {SvgOf(R"(<image width="40" height="20" href="file://)" + secret + R"("/>)"), "another file"},
      {SvgOf("<style>@import 'https://example.com/a.css';</style>"), "another file"},
      {SvgOf(R"(<text y="20">A</text>)"), "no fonts"},
  };
  for (auto& c : cases) {
    errors.clear();
    // Load counts scenes up, so each case gets a file name of its own.
    std::string key = "bad" + std::to_string(scenes);
    folder.Write(key + ".svg", c.text);
    Await(Load(R"({"sprite": ")" + key + R"("})"));
    // Drawn ten times, yet the log must hold one line, so a failure is remembered and not told
    // again.
    for (int i = 0; i < 10; ++i) EXPECT_EQ(Row({160}), ".") << c.text;
    EXPECT_THAT(errors, testing::ElementsAre(
                            testing::AllOf(testing::HasSubstr(key + ".svg"), testing::HasSubstr(c.error))));
  }
}

TEST_F(SvgTest, TheCheckTellsWhatComesOutEmpty) {
  folder.Write("fine.svg", SvgOf(halves));
  // Starts at 50, beyond the 40 units that the viewBox shows.
  folder.Write("beside.svg", SvgOf(R"(<rect x="50" width="9" height="9"/>)"));
  folder.Write("shadow.svg", SvgOf(halves + std::string(R"(<filter id="f"><feDropShadow/></filter>)")));
  std::ostringstream out;
  // Gives the number of faults: one for each of the two bad pictures, none for the fine one.
  EXPECT_EQ(CheckContent(folder.path, types, false, out), 2);
  EXPECT_THAT(out.str(), testing::HasSubstr("beside.svg: the picture comes out empty"));
  EXPECT_THAT(out.str(), testing::HasSubstr("shadow.svg: what has a feDropShadow"));
}

}  // namespace
}  // namespace tidewheel
