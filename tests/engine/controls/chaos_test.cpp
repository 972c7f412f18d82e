#include <random>

#include "engine/base/log.h"
#include "engine/controls/control.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

// Counts the fingers that press and drag it now.
class Counts : public Component, public IPointerPress, public IPointerDrag {
 public:
  int pressed = 0, dragged = 0;
  bool isSound = true;

 private:
  void PointerPressed(const PointerEvent&) override { ++pressed; }
  void PointerReleased(const PointerEvent&) override { isSound &= --pressed >= 0; }
  void DragBegun(const PointerEvent&) override { ++dragged; }
  void Dragged(const PointerEvent&) override { isSound &= dragged > 0; }
  void DragEnded(const PointerEvent&) override { isSound &= --dragged >= 0; }
  BOOST_DESCRIBE_CLASS(Counts, (Component), (), (), ())
};

class ChaosTest : public ControlsTest {
 protected:
  ChaosTest() { types.Add<Counts>(); }

  // One of each kind, in groups that take presses and drags, too.
  void Show() {
    const char* kinds[] = {R"("Counts":{})",
                           R"("Button":{},"Counts":{})",
                           R"("Toggle":{"group":"Group"})",
                           R"("Switch":{"knob":"T","group":"Group"})",
                           R"("Slider":{"handle":"T"})",
                           R"("InputField":{"label":"T"})",
                           R"("Dropdown":{"options":["a","b"],"label":"T","list":"L","item":"L/I"})",
                           R"("TabBar":{"button":"L/I","tabs":[{"name":"a","content":"T"},{"name":"b"}]})"};
    std::string parts = Children(
        R"({"name":"T","anchors":[[0,0],[1,1]],"Text":{}},
           {"name":"L","size":[50,0],"Image":{},"VerticalLayout":{"fitHeight":true},
            "children":[{"name":"I","size":[50,9],"Image":{},"Toggle":{}}]})");
    std::string scene = Box("Group", {0, 0, 0, 0}, R"(,"ToggleGroup":{})");
    float x = 0;
    for (const char* kind : kinds) {
      scene += "," +
               Box("Outer", {x, 0, 60, 180},
                   R"(,"Image":{},"AlphaGroup":{},"Counts":{})" +
                       Children(Box("Inner", {0, 50, 40, 80}, ",\"Image\":{}," + std::string(kind) + parts)));
      x += 35;
    }
    Load(scene);
  }

  void ChangeSomething() {
    std::vector<Object*> all = {&Find("Canvas")};
    for (size_t i = 0; i < all.size(); ++i)
      all.insert(all.end(), all[i]->Children().begin(), all[i]->Children().end());
    if (all.size() < 30 || Below(15) == 0) return Show();
    Object& object = *all[1 + Below(static_cast<int>(all.size()) - 1)];
    switch (Below(8)) {
      case 0:
        return object.DestroyNow();
      case 1:
        return object.SetParent(all[0]);
      case 2:
        return object.SetLocalScale({static_cast<float>(Below(3)), 1, 1});
      case 3:
        if (auto* control = object.Get<Control>()) control->SetInteractable(Below(2));
        return;
      case 4:
        if (auto* group = object.Get<AlphaGroup>()) group->SetInteractable(Below(2));
        return;
      case 5:
        if (!object.Components().empty()) object.Components().back()->SetOn(Below(2));
        return;
      default:
        return object.SetActive(Below(3));
    }
  }

  Vector2 Anywhere() { return {static_cast<float>(Below(320)), static_cast<float>(Below(180))}; }
  InputEvent Anything() {
    constexpr Type types[] = {Type::PointerDown, Type::PointerMove, Type::PointerMove, Type::PointerUp,
                              Type::Wheel,       Type::KeyDown,     Type::TextTyped,   Type::TextEdited};
    constexpr KeyCode keys[] = {KeyCode::Left, KeyCode::Up,    KeyCode::Backspace, KeyCode::A,
                                KeyCode::V,    KeyCode::Enter, KeyCode::Home};
    return {.type = types[Below(8)],
            .position = Anywhere(),
            .finger = Below(3),
            .key = keys[Below(7)],
            .shift = Below(2) > 0,
            .control = Below(2) > 0,
            .text = Below(2) ? "a" : ""};
  }

  int Below(int end) { return static_cast<int>(_random() % end); }

 private:
  std::mt19937 _random{7};
};

// Three fingers and a keyboard go over a panel that changes under them.
TEST_F(ChaosTest, AnythingHappensAtAnyTime) {
  std::string errors;
  auto before = SetLogListener([&](LogLevel level, std::string_view who, std::string_view text) {
    if (level == LogLevel::Error) errors += fmt::format("{}: {}\n", who, text);
  });
  Show();
  for (int i = 0; i < 4000; ++i) {
    input.Handle(Anything());
    if (Below(4) == 0) Tap(Anywhere());
    if (Below(8) == 0) ChangeSomething();
    if (Below(2) == 0) loop.Frame(0.02);
  }
  for (int finger : {0, 1, 2}) Release({}, finger);
  for (Counts* each : Find("Canvas").GetAllInChildren<Counts>(true)) {
    EXPECT_TRUE(each->isSound && each->pressed == 0 && each->dragged == 0) << each->LogName();
  }
  EXPECT_EQ(errors, "");
  SetLogListener(before);
}

}  // namespace
}  // namespace tidewheel
