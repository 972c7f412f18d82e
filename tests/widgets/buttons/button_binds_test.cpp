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
  music.SetInteractable(false);
  Tap("Row");
  EXPECT_TRUE(music.IsOn());
}

TEST_F(ButtonBindsTest, AButtonCallsTheFunctionThatItNames) {
  static int calls;
  calls = 0;
  StaticMethodButtonBind::Offer("Counter", "Add", [] { ++calls; });
  const std::string bind =
      R"(,"Image":{},"Button":{},"widgets.StaticMethodButtonBind":{"classType":"Counter","MethodName":)";
  Load(Box("Known", {0, 0, 50, 20}, bind + R"("Add"})") + "," +
       Box("Unknown", {0, 100, 50, 20}, bind + R"("Clear"})"));
  Tap("Known");
  Tap("Unknown");
  EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace tidewheel::widgets
