#include "engine/controls/slider.h"

#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;

class SliderTest : public ControlsTest {
 protected:
  // A way of 200 units from (10, 20) to (210, 20), with a handle of 20. `around` is what it lies in.
  void Show(const std::string& fields, const std::string& around = "") {
    Load(Box("Outer", {0, 0, 320, 180},
             R"(,"Image":{})" + around +
                 Children(Box(
                     "Amount", {0, 10, 220, 20},
                     R"(,"Image":{},"Slider":{"fill":"Fill","handle":"Way/Handle")" + fields + "}" +
                         Children(Box("Fill", {10, 0, 0, 20}, R"(,"Image":{"takesPointer":false})") + "," +
                                  Box("Way", {10, 0, 200, 20},
                                      Children(R"({"name":"Handle","size":[20,20],"Image":{}})")))))));
    told.clear();
    slider = Get<Slider>("Amount");
    slider->ValueChanged().Subscribe([this](float value) { told.push_back(value); }).EndWith(all);
  }

  Ref<Slider> slider;
  Subscriptions all;
  std::vector<float> told;
};

TEST_F(SliderTest, KeepsToItsRange) {
  struct {
    const char* fields;
    std::vector<float> set, told;
  } cases[] = {
      {"", {0.5f, 0.5f, 2, 1, -1}, {0.5f, 1, 0}},
      {R"(,"min":-10,"max":10,"value":-10,"whole":true)", {-9.6f, 3.4f, 3, 3.6f, 99}, {3, 4, 10}},
      {R"(,"min":5,"max":5)", {5, 9}, {}},
      {R"(,"min":1,"max":0)", {0.5f}, {}},
      {"", {NAN}, {}},
  };
  for (auto& c : cases) {
    all.Clear();
    Show(c.fields);
    for (float value : c.set) slider->SetValue(value);
    EXPECT_EQ(told, c.told) << c.fields;
  }
  Show("");
  slider->SetSilently(0.8f);
  EXPECT_EQ(slider->GetValue(), 0.8f);
  slider->SetRange(0, 0.5f);
  EXPECT_THAT(told, ElementsAre(0.5f)) << "a narrower range may change the value";
}

TEST_F(SliderTest, FollowsTheFinger) {
  constexpr const char* list = R"(,"Swipe":{})";  // wants drags, as all that scrolls does
  struct {
    const char* what;
    const char *fields, *around;
    std::vector<Vector2> path;
    float value;
  } cases[] = {
      {"a touch of the way", "", "", {{60, 20}}, 0.25f},
      {"then a drag", "", "", {{60, 20}, {160, 20}}, 0.75f},
      {"the handle is taken where it is touched", "", "", {{15, 20}, {115, 20}}, 0.5f},
      {"and not moved by a tap", "", "", {{15, 20}}, 0},
      {"beyond its end", "", "", {{15, 20}, {300, 90}}, 1},
      {"from the right", R"(,"end":"Left")", "", {{60, 20}}, 0.75f},
      {"whole numbers", R"(,"max":3,"whole":true)", "", {{10, 20}, {100, 20}}, 1},
      {"closed", R"(,"interactable":false)", "", {{60, 20}, {160, 20}}, 0},
      {"a tap in a list", "", list, {{60, 20}}, 0.25f},
      {"a drag along it in a list", "", list, {{60, 20}, {160, 20}}, 0.75f},
      {"a drag across it scrolls the list", "", list, {{60, 20}, {65, 90}}, 0},
  };
  for (auto& c : cases) {
    Show(c.fields, c.around);
    Press(c.path.front());
    for (Vector2 at : c.path) Move(at);
    Release(c.path.back());
    EXPECT_NEAR(slider->GetValue(), c.value, 0.001f) << c.what;
  }
}

TEST_F(SliderTest, ShowsItsValue) {
  Show(R"(,"value":0.25)");
  EXPECT_EQ(Middle("Handle"), Vector2(60, 20));
  slider->SetValue(1);
  EXPECT_EQ(Middle("Handle"), Vector2(210, 20));
}

}  // namespace
}  // namespace tidewheel
