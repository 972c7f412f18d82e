#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

// What the game copies: the gallery shows some of it together.
TEST_F(WidgetsTest, TheirTemplatesAreWhole) {
  catalog.LoadSceneAsync("widgets/gallery").Forget();
  std::vector<std::shared_ptr<Object>> others;
  for (const char* key :
       {"copy_hint", "tool_tip_bottom_middle_left", "tool_tip_bottom_middle_right", "tool_tip_left_down",
        "tool_tip_left_up", "tool_tip_right_down", "tool_tip_right_up", "window"}) {
    others.push_back(catalog.GetTemplate(std::string("widgets/") + key));
    world.Copy(*others.back());
  }
  loop.Advance(11.5);
  for (const ContentFault& fault : catalog.Faults().Current()) ADD_FAILURE() << fault.Text();
  EXPECT_EQ(Find("CountDown").FindChild("Left")->Get<Text>()->GetText(), "1");
}

}  // namespace
}  // namespace tidewheel::widgets
