#include "engine/controls/button.h"

#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

class ButtonTest : public ControlsTest {
 protected:
  ButtonTest() { Show(); }
  void Show() {
    Load(Box("Group", {0, 0, 100, 100},
             R"(,"AlphaGroup":{})" + Children(Box("Buy", {0, 0, 100, 100}, R"(,"Image":{},"Button":{})"))));
    button = Get<Button>("Buy");
    told.clear();
    button->Clicked().Subscribe([this] { told += "click "; }).EndWith(all);
    button->Pressed().Subscribe([this] { told += "press "; }).EndWith(all);
    button->Released().Subscribe([this] { told += "release "; }).EndWith(all);
  }
  // How bright the white button is in its middle and near its edge.
  using Look = std::pair<int, int>;
  Look Seen() {
    stage.Draw();
    Pixels picture = display.Read();
    auto at = [&](int x, int y) { return picture.rgba[((180 - y) * 320 + x) * 4]; };
    return {at(50, 50), at(2, 50)};
  }

  Ref<Button> button;
  Subscriptions all;
  std::string told;
};

TEST_F(ButtonTest, ClicksForThoseWhoMay) {
  struct {
    const char* what;
    std::function<void()> act;
    const char* told;
  } cases[] = {
      {"a tap", [&] { Tap("Buy"); }, "press release click "},
      {"each finger's",
       [&] {
         Press({9, 9}, 0), Press({9, 9}, 1), Release({9, 9}, 0), Release({9, 9}, 1);
       },
       "press press click release click "},
      {"closed", [&] { button->SetInteractable(false), Tap("Buy"); }, ""},
      {"closed with its group", [&] { Get<AlphaGroup>("Group").SetInteractable(false), Tap("Buy"); }, ""},
      {"closed while pressed",
       [&] {
         Press({9, 9}), button->SetInteractable(false), Release({9, 9});
       },
       "press release "},
      {"hidden while pressed",
       [&] {
         Press({9, 9}), Find("Group").SetActive(false), loop.Frame(0.01), Release({9, 9});
       },
       "press release "},
      {"destroyed by its own click",
       [&] {
         button->Clicked().Subscribe([this] { button->GetObject().DestroyNow(); }).EndWith(all);
         Tap("Buy"), Tap({50, 50});
       },
       "press release click "},
  };
  for (auto& c : cases) {
    all.Clear();
    Show();
    c.act();
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(ButtonTest, CanBeAwaited) {
  auto choose = [this]() -> Task<> {
    co_await button->Clicked().First();
    told += "chosen";
  };
  choose().Forget();
  Tap("Buy");
  Tap("Buy");
  EXPECT_EQ(told, "press release click chosenpress release click ");
}

TEST_F(ButtonTest, AnswersTheFinger) {
  EXPECT_EQ(Seen(), Look(255, 255));
  Press({50, 50});
  loop.Advance(0.1);
  Look pressed = Seen();
  EXPECT_EQ(pressed, Look(204, 0)) << "darker, and smaller";
  Move({150, 50});
  loop.Advance(0.5);
  EXPECT_EQ(Seen(), Look(255, 255)) << "the finger has left it";
  Move({50, 50});
  loop.Advance(0.1);
  EXPECT_EQ(Seen(), pressed);
  Release({50, 50});
  loop.Advance(0.5);
  EXPECT_EQ(Seen(), Look(255, 255));

  // A tap within one frame is seen, and time may stand still meanwhile.
  Time::SetScale(0);
  input.Handle({.type = Type::PointerDown, .position = {50, 50}});
  input.Handle({.type = Type::PointerUp, .position = {50, 50}});
  int darkest = 255;
  for (int i = 0; i < 8; ++i) {
    loop.Frame(0.016);
    darkest = std::min(darkest, Seen().first);
  }
  EXPECT_LT(darkest, 215);
}

TEST_F(ButtonTest, ShowsWhetherItCanBeUsed) {
  AlphaGroup& group = Get<AlphaGroup>("Group");
  group.SetInteractable(false);
  Look dimmed = Seen();
  EXPECT_EQ(dimmed, Look(140, 140));
  group.SetInteractable(true);
  EXPECT_EQ(Seen(), Look(255, 255));
  button->SetInteractable(false);
  EXPECT_EQ(Seen(), dimmed);
  button->GetObject().SetActive(false);
  button->SetInteractable(true);
  button->GetObject().SetActive(true);
  EXPECT_EQ(Seen(), Look(255, 255));
}

}  // namespace
}  // namespace tidewheel
