/*
 * Checks the level bar over time: a gain slides the bar and puts the percentage in place of the
 * level for a while. Each test sends fractions through the Notify call of the level service and
 * looks at the slider and both labels at chosen moments.
 */
#include "engine/controls/slider.h"
#include "tests/account/views.h"

namespace tidewheel::account {
namespace {

class CurrentUserLevelExpViewTest : public ViewsTest {
 protected:
  CurrentUserLevelExpViewTest() {
    Run(R"({"type":"sync_level_values","level":7,"exp":125,"level_config":[{"level_up_exp":1000}]})");
    Load(Box("Bar", {0, 0, 100, 20},
             R"(,"Slider":{},"account.CurrentUserLevelExpView":
                {"expProgress":".","expProgressText":"Exp","level":"Level"})" +
                 Children(Label("Exp") + "," + Label("Level"))));
    loop.Advance(1);
  }
  float Shown() { return Get<Slider>("Bar").GetValue(); }
  // The one that can be read.
  std::string Reads() {
    std::string read;
    for (const char* name : {"Level", "Exp"}) {
      // Only a label at full alpha counts, so one in the middle of a fade reads as nothing.
      if (Get<Text>(name).GetAlpha() == 1) read += TextOf(name);
    }
    return read;
  }
};

TEST_F(CurrentUserLevelExpViewTest, AGainMovesTheBarAndFlashesThePercentage) {
  EXPECT_EQ(Shown(), 0.125f);
  EXPECT_EQ(TextOf("Exp"), "12.5%");
  EXPECT_EQ(Reads(), "7");
  levelExp->NotifyExpPercentageChangeTo(0.625);
  loop.Advance(0.5);
  // Only bounds, as the bar is still on its way from 0.125 to 0.625.
  EXPECT_GT(Shown(), 0.2);
  EXPECT_LT(Shown(), 0.62);
  EXPECT_EQ(Reads(), "7");
  loop.Advance(1);
  EXPECT_EQ(Shown(), 0.625);
  EXPECT_EQ(Reads(), "62.5%");
  loop.Advance(1.3);
  EXPECT_EQ(Reads(), "7");
}

// As after a new level: full, empty, and on to what is left.
TEST_F(CurrentUserLevelExpViewTest, StartsAnewInTheMiddleOfAGain) {
  levelExp->NotifyExpPercentageChangeTo(1);
  loop.Advance(2.5);
  EXPECT_EQ(Reads(), "100%");
  // Going to 0 isn't animated: the bar is empty and the level readable again at once.
  levelExp->NotifyExpPercentageChangeTo(0);
  EXPECT_EQ(Shown(), 0);
  EXPECT_EQ(Reads(), "7");
  levelExp->NotifyExpPercentageChangeTo(0.12345);
  loop.Advance(0.6);
  // The text is rounded to two decimals, while the bar ends at the exact fraction.
  EXPECT_EQ(Reads(), "12.35%");
  loop.Advance(2);
  EXPECT_EQ(Shown(), 0.12345f);
  EXPECT_EQ(Reads(), "7");
}

}  // namespace
}  // namespace tidewheel::account
