#include "engine/controls/switch.h"
#include "engine/ui/graphics/image.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

class ToggleTest : public ControlsTest {
 protected:
  // Three of them in a row, of which "B" is on.
  void Show(const std::string& group) {
    std::string toggles = Box("Group", {0, 0, 0, 0}, ",\"ToggleGroup\":" + group);
    for (char name : {'A', 'B', 'C'}) {
      float x = static_cast<float>(name - 'A') * 50;
      toggles +=
          "," + Box(std::string(1, name), {x, 0, 40, 40},
                    fmt::format(R"(,"Image":{{}},"Toggle":{{"group":"Group","isOn":{}}})", name == 'B'));
    }
    Load(toggles);
    told.clear();
    for (const char* name : {"A", "B", "C"}) {
      Get<Toggle>(name)
          .ValueChanged()
          .Subscribe([this, name](bool isOn) { told += name + std::string(isOn ? "+" : "-"); })
          .EndWith(all);
    }
  }
  std::string State() {
    std::string on;
    for (const char* name : {"A", "B", "C"}) on += Get<Toggle>(name).IsOn() ? name : "";
    return on;
  }

  Subscriptions all;
  std::string told;
};

TEST_F(ToggleTest, OneOfAGroupIsOn) {
  struct {
    const char* what;
    bool allowNone;
    std::function<void()> act;
    const char *state, *told;
  } cases[] = {
      {"another one is tapped", false, [&] { Tap("C"); }, "C", "B-C+"},
      {"the same one", false, [&] { Tap("B"); }, "B", ""},
      {"the same one, where none is allowed", true, [&] { Tap("B"); }, "", "B-"},
      {"code does what a tap does", false, [&] { Get<Toggle>("A").SetIsOn(true); }, "A", "B-A+"},
      {"and can't switch off the last one either", false, [&] { Get<Toggle>("B").SetIsOn(false); }, "B", ""},
      {"a status is set silently", false, [&] { Get<Toggle>("A").SetStatus(true); }, "A", ""},
      {"a closed one is tapped", false, [&] { Get<Toggle>("C").SetInteractable(false), Tap("C"); }, "B", ""},
      {"the group is asked while they change", false,
       [&] {
         Get<Toggle>("B")
             .ValueChanged()
             .Subscribe([&](bool) { told += Get<ToggleGroup>("Group").Current()->GetObject().Name(); })
             .EndWith(all);
         Tap("C");
       },
       "C", "B-CC+"},
  };
  for (auto& c : cases) {
    all.Clear();
    Show(fmt::format(R"({{"allowNone":{}}})", c.allowNone));
    c.act();
    EXPECT_EQ(State(), c.state) << c.what;
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(ToggleTest, ASwitchSlidesItsKnob) {
  Load(Box("Sound", {0, 0, 60, 30},
           R"(,"Image":{},"Switch":{"knob":"Knob","background":".","onLook":"On"})" +
               Children(R"({"name":"On","active":false},{"name":"Knob","size":[30,30],"Image":{}})")));
  EXPECT_EQ(Middle("Knob"), Vector2(15, 15));
  Color off = Get<Image>("Sound").GetColor();
  Tap("Sound");
  float between = Middle("Knob").x;
  loop.Advance(0.3);
  EXPECT_LT(between, 45);
  EXPECT_EQ(Middle("Knob"), Vector2(45, 15));
  EXPECT_NE(Get<Image>("Sound").GetColor(), off);
  EXPECT_TRUE(Find("Sound").FindChild("On")->IsActive());
  Get<Switch>("Sound").SetStatus(false);
  EXPECT_EQ(Middle("Knob"), Vector2(15, 15)) << "it needn't slide";
}

}  // namespace
}  // namespace tidewheel
