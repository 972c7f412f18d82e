/*
 * Loads scenes in which a button is linked to its effect by name, taps it and looks for the
 * effect: a toggle that flips, or a sound that is played.
 */
#include "widgets/buttons/button_binds.h"

#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using ButtonBindsTest = WidgetsTest;

TEST_F(ButtonBindsTest, AButtonFlipsAToggleThatCanBeUsed) {
  Load(Box("Music", {0, 100, 50, 20}, R"(,"Toggle":{})") + "," +
       Box("Row", {0, 0, 50, 20},
           R"(,"Image":{},"Button":{},"widgets.ButtonToToggle":{"btn":".","tg":"Music"})"));
  Frames(1);
  Toggle& music = *Find("Music").Get<Toggle>();
  for (bool isOn : {true, false, true}) {
    Tap("Row");
    EXPECT_EQ(music.IsOn(), isOn);
  }
  // The last tap left the toggle on, so a flip in spite of the lock would show as off.
  music.SetInteractable(false);
  Tap("Row");
  EXPECT_TRUE(music.IsOn());
}

TEST_F(ButtonBindsTest, AButtonCallsTheFunctionThatItNames) {
  audio.AddGroup({.name = "button_clicked", .files = {""}});
  const std::string bind =
      R"(,"Image":{},"Button":{},"widgets.StaticMethodButtonBind":{"classType":"TapWithSound","MethodName":)";
  Load(Box("Known", {0, 0, 50, 20}, bind + R"("Execute"})") + "," +
       Box("Unknown", {0, 100, 50, 20}, bind + R"("Clear"})"));
  // The unknown name goes first, so that the count of zero speaks for it alone.
  Tap("Unknown");
  EXPECT_EQ(speaker.played.size(), 0);
  Tap("Known");
  EXPECT_EQ(speaker.played.size(), 1);
}

}  // namespace
}  // namespace tidewheel::widgets
