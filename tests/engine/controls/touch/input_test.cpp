#include "engine/controls/touch/input.h"

#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

// Components that note down what they are told, with the names of their objects.
std::string told;
void Note(const Component& who, std::string_view what) {
  if (!told.empty()) told += ", ";
  told += who.GetObject().Name() + " " + std::string(what);
}

class Presses : public Component, public IPointerPress {
  void PointerPressed(const PointerEvent&) override { Note(*this, "pressed"); }
  void PointerReleased(const PointerEvent&) override { Note(*this, "released"); }
  BOOST_DESCRIBE_CLASS(Presses, (Component), (), (), ())
};
class Clicks : public Component, public IPointerClick {
  void PointerClicked(const PointerEvent& event) override {
    Note(*this, event.clicks == 1 ? "clicked" : "clicked again");
  }
  BOOST_DESCRIBE_CLASS(Clicks, (Component), (), (), ())
};
class Drags : public Component, public IPointerDrag {
  bool Touched(const PointerEvent&) override { return isRolling; }
  bool WantsDrag(const PointerEvent& event) override {
    return !onlySideways ||
           std::abs(event.screen.x - event.pressed.x) > std::abs(event.screen.y - event.pressed.y);
  }
  void DragBegun(const PointerEvent&) override { Note(*this, "begun"); }
  void Dragged(const PointerEvent& event) override { Note(*this, fmt::format("by {}", event.moved.x)); }
  void DragEnded(const PointerEvent&) override { Note(*this, "ended"); }
  bool onlySideways = false, isRolling = false;
  BOOST_DESCRIBE_CLASS(Drags, (Component), (), (), (onlySideways, isRolling))
};
class Drops : public Component, public IPointerDrop {
  void Dropped(const PointerEvent&, Object& dragged) override { Note(*this, "got " + dragged.Name()); }
  BOOST_DESCRIBE_CLASS(Drops, (Component), (), (), ())
};
class Hovers : public Component, public IPointerHover {
  void PointerEntered(const PointerEvent&) override { Note(*this, "entered"); }
  void PointerLeft(const PointerEvent&) override { Note(*this, "left"); }
  BOOST_DESCRIBE_CLASS(Hovers, (Component), (), (), ())
};

std::string With(const std::string& components, const std::string& children = "") {
  return ",\"Image\":{}," + components + (children.empty() ? "" : Children(children));
}

class InputTest : public ControlsTest {
 protected:
  InputTest() { types.Add<Presses, Clicks, Drags, Drops, Hovers>(); }
};

TEST_F(InputTest, TellsWhatIsTouched) {
  std::string button = R"("Presses":{},"Clicks":{})";
  struct {
    const char* what;
    std::string scene;
    std::vector<Vector2> path;  // of the finger: down at the first, up at the last
    const char* told;
  } cases[] = {
      {"a press goes up to the first that reacts, and to nobody behind",
       Box("A", {0, 0, 99, 99}, With(button)) + "," +
           Box("B", {0, 0, 99, 99}, With(button, Box("Label", {0, 0, 99, 99}))),
       {{9, 9}},
       "B pressed, B released, B clicked"},
      {"what reacts to presses keeps the clicks from those above it",
       Box("A", {0, 0, 99, 99}, With(button, Box("B", {0, 0, 99, 99}, With(R"("Presses":{})")))),
       {{9, 9}},
       "B pressed, B released"},
      {"the release goes to what was pressed, and is no click elsewhere",
       Box("A", {0, 0, 99, 99}, With(button)) + "," + Box("B", {100, 0, 99, 99}, With(button)),
       {{9, 9}, {109, 9}},
       "A pressed, A released"},
      {"a thumb that rolls over a button clicks it",
       Box("A", {0, 0, 99, 99}, With(button)),
       {{9, 9}, {70, 9}},
       "A pressed, A released, A clicked"},
      {"nor does a little move begin a drag",
       Box("A", {0, 0, 99, 99}, With(R"("Drags":{})", Box("B", {0, 0, 99, 99}, With(button)))),
       {{9, 9}, {11, 9}},
       "B pressed, B released, B clicked"},
      {"a drag takes the finger from the button that it began on",
       Box("A", {0, 0, 99, 99}, With(R"("Drags":{})", Box("B", {0, 0, 99, 99}, With(button)))),
       {{9, 9}, {19, 9}, {29, 9}},
       "B pressed, B released, A begun, A by 10, A by 10, A ended"},
      {"who doesn't want it leaves it to those above",
       Box("A", {0, 0, 99, 99},
           With(R"("Drags":{})", Box("B", {0, 0, 99, 99}, With(R"("Drags":{"onlySideways":true})")))),
       {{9, 9}, {9, 29}},
       "A begun, A by 0, A ended"},
      {"a finger that stops what rolls presses nothing",
       Box("A", {0, 0, 99, 99},
           With(R"("Drags":{"isRolling":true})", Box("B", {0, 0, 99, 99}, With(button)))),
       {{9, 9}},
       ""},
      {"a drop goes to what lies under the dragged object",
       Box("A", {0, 0, 99, 99}, With(R"("Drops":{})")) + "," +
           Box("B", {0, 0, 99, 99}, With(R"("Drags":{})", Box("Label", {0, 0, 99, 99}))),
       {{9, 9}, {29, 9}},
       "B begun, B by 20, A got B, B ended"},
      {"a finger hovers while it is down, over all that lies around its target",
       Box("A", {0, 0, 99, 99}, With(R"("Hovers":{})", Box("B", {0, 0, 20, 20}, With(R"("Hovers":{})")))),
       {{9, 9}, {60, 9}},
       "B entered, A entered, B left, A left"},
  };
  for (auto& c : cases) {
    Load(c.scene);
    told.clear();
    Press(c.path.front());
    for (Vector2 at : c.path) Move(at);
    Release(c.path.back());
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(InputTest, WhatIsPressedMayGo) {
  struct {
    const char* what;
    std::function<void(Object&)> change;
    const char* told;
  } cases[] = {
      {"hidden", [](Object& a) { a.SetActive(false); }, "A pressed, A released"},
      {"hidden with its parent", [](Object& a) { a.Parent()->SetActive(false); }, "A pressed, A released"},
      {"destroyed", [](Object& a) { a.DestroyNow(); }, "A pressed"},
      {"switched off", [](Object& a) { a.Get<Clicks>()->SetOn(false); }, "A pressed, A released"},
      {"covered", [](Object& a) { a.Parent()->FindChild("Cover")->SetActive(true); },
       "A pressed, A released"},
      {"moved away",
       [](Object& a) {
         a.SetAnchoredPosition({150, 50});
       },
       "A pressed, A released, A clicked"},
      {"shrunk",
       [](Object& a) {
         a.SetLocalScale({0.5f, 0.5f, 1});
       },
       "A pressed, A released, A clicked"},
  };
  for (auto& c : cases) {
    Load(Box("A", {0, 0, 99, 99}, With(R"("Presses":{},"Clicks":{})")) + "," +
         Box("Cover", {0, 0, 320, 180}, With(R"("active":false)")));
    told.clear();
    Press({90, 90});
    c.change(Find("A"));
    loop.Frame(0.01);
    Release({91, 90});
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(InputTest, FingersAreApart) {
  Load(Box("A", {0, 0, 99, 99}, With(R"("Clicks":{})")) + "," +
       Box("B", {100, 0, 99, 99}, With(R"("Clicks":{})")));
  told.clear();
  Press({9, 9}, 0);
  Press({109, 9}, 1);
  EXPECT_TRUE(input.IsDown());
  Release({9, 9}, 0);
  EXPECT_FALSE(input.IsDown());
  Release({109, 9}, 1);
  Tap({109, 9});
  Tap({109, 9});
  loop.Advance(1);
  Tap({109, 9});
  EXPECT_EQ(told, "A clicked, B clicked, B clicked, B clicked again, B clicked");
}

TEST_F(InputTest, AQuickSecondTapReachesOnlyTheWindowOfTheFirst) {
  // A window is a copy of the canvas, with a button where the canvas has one.
  auto open = [this] {
    Object& window = world.Copy(Find("Canvas"));
    window.SetName("Window");
    window.FindChild("A")->SetName("W");
    return Ref<Object>(window);
  };
  auto showOnlyB = [this] {
    Object &canvas = Find("Canvas"), &b = *canvas.FindChild("B");
    canvas.FindChild("A")->SetActive(false);
    b.SetAnchoredPosition({100, 0});
    b.SetActive(true);
  };
  const Vector2 place{50, 50};
  struct {
    const char* what;
    std::function<void()> act;
    const char* told;
  } cases[] = {
      {"a window comes", [&] { Tap(place), open(), Tap(place), Tap(place); }, "A clicked"},
      {"his thumb comes down beside the first place",
       [&] {
         Tap(place), open(), Tap({58, 50});
       },
       "A clicked"},
      {"beside it lay another window already",
       [&] {
         open()->FindChild("W")->SetAnchoredPosition({100, 0});
         Tap({96, 50}), Tap({102, 50});
       },
       "A clicked, W clicked"},
      {"he has had time to see it", [&] { Tap(place), open(), loop.Advance(0.7), Tap(place); },
       "A clicked, W clicked"},
      {"he means something else on it",
       [&] {
         Tap(place), open(), Tap({90, 90});
       },
       "A clicked, W clicked"},
      {"a window goes",
       [&] {
         Ref<Object> window = open();
         Tap(place), window->Destroy(), loop.Frame(0.01), Tap(place);
       },
       "W clicked"},
      {"the next one comes in its place",
       [&] {
         Ref<Object> window = open();
         Tap(place), window->Destroy(), open(), loop.Frame(0.01), Tap(place);
       },
       "W clicked"},
      {"it comes and goes under a hammering finger",
       [&] {
         Tap(place);
         Ref<Object> window = open();
         Tap(place), window->Destroy(), loop.Frame(0.01), Tap(place);
       },
       "A clicked, A clicked"},
      {"another button of the same window, as Stop after Spin",
       [&] { Tap(place), Find("Canvas").FindChild("B")->SetActive(true), Tap(place); },
       "A clicked, B clicked"},
      {"one beside the first, which has gone",
       [&] {
         Tap({96, 50}), showOnlyB(), Tap({102, 50});
       },
       "A clicked, B clicked"},
      {"the same when a window has lain over it",
       [&] {
         Ref<Object> window = open();
         Tap({96, 50}), window->Destroy(), showOnlyB(), loop.Frame(0.01), Tap({102, 50});
       },
       "W clicked"},
      {"a window comes where nothing was",
       [&] {
         Tap({150, 50}), open()->FindChild("W")->SetAnchoredPosition({100, 0}), Tap({150, 50});
       },
       ""},
      {"he has held the first one",
       [&] { Press(place), loop.Advance(2), Release(place), open(), Tap(place); }, "A clicked"},
  };
  for (auto& c : cases) {
    Load(Box("A", {0, 0, 99, 99}, With(R"("Clicks":{})")) + "," +
         Box("B", {0, 0, 99, 99}, With(R"("Clicks":{},"active":false)")));
    told.clear();
    c.act();
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(InputTest, OfTwoFingersLiftedAtOnceOneClicksOnAWindow) {
  Load(Box("A", {0, 0, 99, 99}, With(R"("Clicks":{})")) + "," +
       Box("B", {100, 0, 99, 99}, With(R"("Clicks":{})")));
  for (bool atOnce : {true, false}) {
    told.clear();
    Press({9, 9}, 0);
    Press({109, 9}, 1);
    input.Handle({.type = Type::PointerUp, .position = {109, 9}, .finger = 1});
    if (!atOnce) loop.Frame(0.01);
    Release({9, 9}, 0);
    EXPECT_EQ(told, atOnce ? "B clicked" : "B clicked, A clicked");
    loop.Advance(1);
  }
}

TEST_F(InputTest, AMouseHoversWithoutBeingDown) {
  Load(Box("A", {0, 0, 99, 99}, With(R"("Hovers":{})")) + "," +
       Box("B", {0, 0, 99, 99}, With(R"("active":false)")));
  told.clear();
  Move({9, 9});
  Tap({9, 9});
  EXPECT_EQ(told, "A entered");
  Find("Canvas").FindChild("B")->SetActive(true);
  loop.Frame(0.01);
  EXPECT_EQ(told, "A entered, A left") << "something came between";
}

TEST_F(InputTest, FramesSeeWhatHappenedSinceTheOneBefore) {
  std::string seen;
  auto step = loop.Add(Phase::Update, [&] {
    seen += fmt::format("{}{}{}", input.WentDown() ? 'v' : '.', input.IsDown() ? 'D' : '.',
                        input.WentUp() ? '^' : '.');
    seen += fmt::format("{}{}{} ", input.WentDown(KeyCode::A) ? 'v' : '.',
                        input.IsHeld(KeyCode::A) ? 'A' : '.', input.WentUp(KeyCode::A) ? '^' : '.');
  });
  input.Handle({.type = Type::PointerDown});
  input.Handle({.type = Type::PointerUp});
  Do({.type = Type::KeyDown, .key = KeyCode::A});
  Do({.type = Type::KeyDown, .key = KeyCode::A, .repeated = true});
  Do({.type = Type::PointerDown});
  Do({.type = Type::FocusLost});
  loop.Frame(0.01);
  EXPECT_EQ(seen, "v.^vA. ....A. vD..A. ..^..^ ...... ");
}

}  // namespace
}  // namespace tidewheel
