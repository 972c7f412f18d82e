/*
 * Checks panels whose controls are described anew by a function on each pass. Drawn calls the
 * test's function with a new PanelUi, so what has to last between passes, such as a switch or a
 * number, lives in the test and is captured by reference. Show puts such a panel into the world
 * and lets the loop run until its controls can be tapped by name.
 */
#include "engine/panels/panel_ui.h"

#include "engine/ui/graphics/text.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

class Drawn : public Component {
 public:
  std::function<void(PanelUi&)> draw;

 private:
  void Panel() override {
    PanelUi ui(*this);
    draw(ui);
  }
  BOOST_DESCRIBE_CLASS(Drawn, (Component), (), (), ())
};

class PanelUiTest : public ControlsTest {
 protected:
  Object& Show(std::function<void(PanelUi&)> draw) {
    if (world.Scenes().empty()) world.AddScene("Scene");
    Object& owner = world.Make("Owner");
    owner.Add<Drawn>().draw = std::move(draw);
    loop.Advance(0.05);
    return owner;
  }
  void Write(std::string_view field, const std::string& text) {
    Tap(field);
    // One event for each char, so the text must be plain ASCII; a longer character would be torn
    // apart.
    for (char each : text) Do({.type = Type::TextTyped, .text = {each}});
    Do({.type = Type::KeyDown, .key = KeyCode::Enter});
  }
  Rect Shown(std::string_view name) { return stage.ViewOf(Find(name)).ToScreen(Find(name)); }

  std::unique_ptr<Loop::Step> panels = RunPanelsIn(loop);
};

TEST_F(PanelUiTest, AClickIsToldOnceToItsOwnPanelAndNothingStaysBehind) {
  int first = 0, second = 0;
  bool isOn = false;
  size_t objects = world.ObjectCount();
  Object& one = Show([&](PanelUi& ui) {
    ui.Toggle(isOn, "more", {.name = "More"});
    if (isOn) first += ui.Button("first", {.name = "First"});
  });
  Object& other = Show([&](PanelUi& ui) { second += ui.Button("second", {.name = "Second"}); });
  Tap("More");
  Tap("Second");
  Tap("Second");
  Tap("First");
  loop.Advance(0.1);
  // The loop ran on after the last tap, so a click that was told again in a later pass would be
  // counted here.
  EXPECT_EQ(std::pair(first, second), std::pair(1, 2));
  EXPECT_LT(Middle("Second").y, Middle("First").y);

  Tap("More");
  EXPECT_FALSE(world.FindByName("First"));
  one.DestroyNow();
  other.SetActive(false);
  loop.Advance(0.05);
  // What is left is the second owner, which is only hidden. The first is destroyed, and the
  // controls of both are gone.
  EXPECT_EQ(world.ObjectCount(), objects + 1);
}

TEST_F(PanelUiTest, NumberFieldsRefuseWhatTheirTypeCannotHold) {
  uint8_t byte = 4;
  int odds = 50;
  float interval = 1;
  Show([&](PanelUi& ui) {
    ui.Number(byte, {.name = "Byte"});
    ui.Number(odds, {.name = "Odds"}, 0);
    ui.Number(interval, {.name = "Interval"});
  });
  struct {
    // A byte holds 0 to 255, so -12 is refused and 200 stays. Odds is given a 0 to fall back on,
    // which a lone minus leads to instead of the -12 before it.
    const char *field, *written, *shown;
  } cases[] = {{"Byte", "200", "200"}, {"Byte", "-12", "200"}, {"Byte", "x", "200"},
               {"Odds", "-12", "-12"}, {"Odds", "-", "0"},     {"Interval", "0.25", "0.25"}};
  for (auto& c : cases) {
    Write(c.field, c.written);
    EXPECT_EQ(Find(c.field).GetInChildren<Text>()->GetText(), c.shown) << c.written;
  }
  EXPECT_EQ(std::tuple(byte, odds, interval), std::tuple(200, 0, 0.25f));
}

TEST_F(PanelUiTest, WindowsAndScrollBarsFollowTheFinger) {
  Rect window{400, 20, 120, 50};
  float line = 0;
  Show([&](PanelUi& ui) {
    ui.Window(window, "Fish", [&] { ui.TextArea("12"); });
    ui.ScrollBar(line, 1, 0, 6, {.at = Rect{100, 0, 40, 400}});
  });
  EXPECT_NEAR(Shown("ScrollBar").x, 25, 0.1);  // this screen is a quarter of the usual one
  auto drag = [&](Vector2 from, Vector2 way) {
    Press(from);
    for (float part : {0.5f, 1.f}) Move(from + way * part);
    Release(from + way);
  };
  drag(Middle("TextArea"), {50, -40});
  // 50 on the screen are 200 in the panel: 400 + 200. Upwards is positive on the screen but
  // negative in the panel, so y is 20 + 160.
  EXPECT_NEAR(window.x, 600, 1);
  EXPECT_NEAR(window.y, 180, 1);
  drag(Middle("Mark"), {0, -150});
  // The drag is longer than the bar. The line stops at 5, where the one visible line is the last
  // of 6.
  EXPECT_EQ(line, 5);
}

}  // namespace
}  // namespace tidewheel
