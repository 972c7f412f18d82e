/*
 * Checks components that move, turn, scroll or scale objects by themselves. The tests step a
 * simulated loop, so the expected places, angles and counts follow from a speed and the seconds
 * that have passed. Two of them also deal with the time scale, which can stop or hasten the game.
 */
#include "widgets/motion/motions.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/ui/graphics/image.h"
#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using MotionsTest = WidgetsTest;

TEST_F(MotionsTest, AreTheSameAtAnyFrameRate) {
  // Plays one second cut into the given number of frames. The seed is set again for each run, so
  // that both draw from the same random sequence.
  auto play = [&](int frames) {
    Random::Seed(7);
    Load(Box("Coin", {0, 0, 10, 10}, R"(,"widgets.RandomPosition":{"x":60})") + "," +
         Box("Wheel", {0, 0, 10, 10}, R"(,"widgets.AutoRotate":{"transforms":["."]})"));
    for (int i = 0; i < frames; ++i) loop.Frame(1. / frames);
    return std::pair(Find("Coin").Position().x, Find("Wheel").LocalAngles().z);
  };
  auto [slow, slowAngle] = play(20);
  auto [fast, fastAngle] = play(120);
  // The tolerance below is a fifth of this distance, so a coin that hardly moved would prove
  // nothing.
  EXPECT_GT(std::abs(slow), 0.1f);
  EXPECT_NEAR(slow, fast, std::abs(slow) / 5);
  EXPECT_NEAR(slowAngle, 120, 2);
  EXPECT_NEAR(fastAngle, 120, 2);
}

TEST_F(MotionsTest, WheelsTurnOnWhenOneOfThemHasGone) {
  Load(Box("Wheel", {0, 0, 10, 10}, R"(,"widgets.AutoRotate":{"transforms":["Other","."]})") + "," +
       Box("Other", {0, 0, 10, 10}));
  // The wheel's list still names this object, ahead of the wheel itself. The wheel must go on at
  // 120 degrees a second, 12 in the next 0.1 s.
  Find("Other").DestroyNow();
  float before = Find("Wheel").LocalAngles().z;
  loop.Frame(0.1);
  EXPECT_NEAR(Find("Wheel").LocalAngles().z, before + 12, 0.1);
}

TEST_F(MotionsTest, ScrollsToAndFro) {
  Load(Box("Area", {0, 0, 100, 100},
           R"(,"ScrollArea":{"content":"Rules"},"widgets.AutoScroller":{"scrollRect":".","speed":0.5})" +
               Children(Box("Rules", {0, 0, 100, 500}))));
  // At half the way a second, 2 s lead from one end to the other.
  for (float end : {1, 0, 1, 0}) {
    loop.Advance(2);
    EXPECT_NEAR(Get<ScrollArea>("Area").Fraction(), end, 0.05);
  }
}

TEST_F(MotionsTest, StandsOnItsCircle) {
  Load(Box(
      "Circle", {0, 0, 10, 10},
      R"(,"widgets.CirclePositionSetter":{"target":"Pearl","length":50})" + Children(R"({"name":"Pearl"})")));
  // A quarter of the circle, clockwise from the top, leads to (50, 0). The turn of -90 degrees
  // reads as 270.
  Get<CirclePositionSetter>("Circle").Set(0.25f);
  Object& pearl = Find("Pearl");
  EXPECT_NEAR(pearl.LocalPosition().x, 50, 0.01);
  EXPECT_NEAR(pearl.LocalPosition().y, 0, 0.01);
  EXPECT_NEAR(pearl.LocalAngles().z, 270, 0.01);
}

TEST_F(MotionsTest, CoinsComeAndGoInRealTime) {
  Load(Box("Rain", {0, 0, 10, 10},
           R"(,"widgets.CoinController":{"CoinSample":"Coin"})" +
               Children(R"({"name":"Coin","widgets.AutoKill":{"Period":2.9}})")));
  // With the scale at zero, coins can come and go only if they are timed in real time.
  Time::SetScale(0);
  loop.Advance(0.5);
  // About one coin comes each second and lives 2.9 s. At 3.59 s the first has gone and the fourth
  // has come, so the number stays at three.
  for (size_t expected : {1, 2, 3, 3, 3}) {
    // The sample is a child of the rain as well and is not counted.
    EXPECT_EQ(Find("Rain").Children().size() - 1, expected);
    loop.Advance(1.03);
  }
}

TEST_F(MotionsTest, DevelopersChangeTheSpeedOfTheGame) {
  Load(Box("Speed", {0, 0, 10, 10}, R"(,"widgets.GameSpeedControl":{})"));
  auto press = [&](KeyCode key) {
    Do({.type = Type::KeyDown, .key = key});
    Do({.type = Type::KeyUp, .key = key});
    return Time::Scale();
  };
  // The keys work only while the info log is on.
  SetLogInfo(false);
  EXPECT_EQ(press(KeyCode::F9), 1);
  SetLogInfo(true);
  // Each press doubles the speed, up to 8.
  for (double scale : {2, 4, 8, 8}) EXPECT_EQ(press(KeyCode::F9), scale);
  EXPECT_EQ(press(KeyCode::F7), 4);
  EXPECT_EQ(press(KeyCode::F8), 0);
  // The second press ends the pause at normal speed, not at the 4 from before it.
  EXPECT_EQ(press(KeyCode::F8), 1);
  SetLogInfo(false);
}

TEST_F(MotionsTest, AWindowSpringsOpen) {
  world.AddScene("Scene");
  catalog.InstantiateAsync("widgets/window").Forget();
  Object& panel = Find("Panel");
  auto& dimmer = Get<Image>("Dimmer");
  EXPECT_FLOAT_EQ(panel.LocalScale().x, 0.85f);
  EXPECT_EQ(dimmer.GetAlpha(), 0);
  // The panel grows past its full size before it settles, so the largest scale has to be kept from
  // frame to frame.
  float largest = 0;
  for (int i = 0; i < 30; ++i) {
    loop.Frame(1. / 60);
    largest = std::max(largest, panel.LocalScale().x);
  }
  EXPECT_GT(largest, 1);
  EXPECT_EQ(panel.LocalScale().x, 1);
  // 0xb3 is 179, so the dimmer ends at an alpha of about 0.7.
  EXPECT_FLOAT_EQ(dimmer.GetAlpha(), 0xb3 / 255.f);
}

}  // namespace
}  // namespace tidewheel::widgets
