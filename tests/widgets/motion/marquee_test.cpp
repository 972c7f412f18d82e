/*
 * Checks two ways to move a text through a window: a roller that goes to and fro between the ends
 * of a long text, and a banner that crosses the window again and again. X is the text's offset
 * from the centred position, and the expected places and times are worked out from the measured
 * width.
 */
#include "widgets/motion/marquee.h"

#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

class MarqueeTest : public WidgetsTest {
 protected:
  // A window of 100 units.
  template <class T>
  T& Show(const std::string& component) {
    Load(Box("Window", {0, 0, 100, 20},
             R"(,"widgets.)" + component + R"(":{"_text":"Text","_mask":"."})" +
                 Children(R"({"name":"Text","anchors":[[0,0],[1,1]],"size":[0,0],"Text":{"size":20}})")));
    return Get<T>("Window");
  }
  float X() { return Find("Text").AnchoredPosition().x; }
  float Width() { return Get<Text>("Text").WantedWidth(); }
};

TEST_F(MarqueeTest, RollerShowsBothEndsInTurn) {
  auto& roller = Show<TextRoller>("TextRoller");
  roller.Render("Hi");
  loop.Advance(3);
  EXPECT_EQ(X(), 0);

  roller.Render(std::string(60, 'm'));
  loop.Frame(0.01);
  // Half of what does not fit: a text of 600 units would stand at (600 - 100) / 2 = 250 to show
  // its beginning. The way to the other end is then 500, which takes 2 s at 250 units a second.
  float end = (Width() - 100) / 2;
  double crossing = end * 2 / 250;
  ASSERT_GT(crossing, 1);
  EXPECT_NEAR(X(), end, 0.5);
  loop.Advance(0.9);
  // The text rests about 1 s at first and 2 s after each crossing, so every check falls 0.1 s
  // before it leaves or after it arrives.
  for (float side : {1, -1, 1, -1}) {
    EXPECT_NEAR(X(), end * side, 0.5);
    loop.Advance(crossing + 0.2);
    EXPECT_NEAR(X(), -end * side, 0.5);
    loop.Advance(1.8);
  }
}

TEST_F(MarqueeTest, WhatIsRenderedWhileHiddenBeginsWhenItShows) {
  auto& roller = Show<TextRoller>("TextRoller");
  Find("Window").SetActive(false);
  roller.Render("first");
  roller.Render(std::string(60, 'm'));
  loop.Advance(5);
  roller.GetObject().SetActive(true);
  // The 5 s spent hidden do not count: the second text stands at its beginning.
  loop.Frame(0.01);
  EXPECT_NEAR(X(), (Width() - 100) / 2, 0.5);
  // A wider window has room for it.
  roller.GetObject().SetSize({Width() + 1, 20});
  loop.Advance(5);
  EXPECT_EQ(X(), 0);
}

TEST_F(MarqueeTest, BannerCrossesItsWidthInFiveSeconds) {
  auto& banner = Show<MoveBanner>("MoveBanner");
  loop.Advance(1);
  EXPECT_EQ(X(), 0) << "there are no news yet";
  banner.Render("News");
  loop.Frame(0.01);
  // Just out of sight, half the window and half the text from the middle: for a text of 40 units,
  // (100 + 40) / 2 = 70.
  float outside = (100 + Width()) / 2;
  EXPECT_EQ(X(), outside);
  for (int round = 0; round < 3; ++round) {
    // After a wait of 0.2 s it moves 20 units a second, so 2.5 s take it 50 units.
    loop.Advance(0.2 + 2.5);
    EXPECT_NEAR(X(), outside - 50, 1);
    loop.Advance((100 + Width()) / 20 - 2.5 + 1);
  }
  banner.Render("Better news");
  loop.Frame(0.01);
  EXPECT_EQ(X(), (100 + Width()) / 2);
}

}  // namespace
}  // namespace tidewheel::widgets
