/*
 * Loads the gallery scene and checks it as a whole: templates copied into it can run, and taps on
 * its buttons and toggles leave a trace. Appearance turns a tree of objects into one string, so a
 * change shows as a difference between the strings before and after a tap. A new sound can count
 * as a trace too.
 */
#include <fmt/core.h>

#include "core/sound/sound_components.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

std::string Appearance(const Object& object) {
  if (!object.IsActive()) return "";
  auto* canvas = object.Get<Canvas>();
  std::string all = fmt::format("{} {} {} ", object.Name(), object.Index(), canvas ? canvas->GetOrder() : 0);
  if (auto* image = object.Get<Image>())
    all += fmt::format("{} {} {:.2f} ", image->GetSprite().name, object.Size().x, image->GetColor().r);
  if (auto* text = object.Get<Text>()) all += text->GetText();
  // Only shown or hidden is noted, so a fade that is still under way does not count as a change.
  if (auto* group = object.Get<AlphaGroup>()) all += group->GetAlpha() > 0 ? "shown" : "hidden";
  for (const Object* child : object.Children()) all += Appearance(*child);
  return all;
}

class WidgetGalleryTest : public WidgetsTest {
 protected:
  WidgetGalleryTest() { catalog.LoadSceneAsync("widgets/gallery").Forget(); }
  // Runs after the body of the test, so a fault met while loading or during the test makes it
  // fail.
  ~WidgetGalleryTest() override {
    for (const ContentFault& fault : catalog.Faults().Current()) ADD_FAILURE() << fault.Text();
  }
};

// What the game copies: the gallery shows some of it together.
TEST_F(WidgetGalleryTest, TheirTemplatesAreWhole) {
  std::vector<std::shared_ptr<Object>> others;
  for (const char* key :
       {"copy_hint", "remain_time", "tool_tip_bottom_middle_left", "tool_tip_bottom_middle_right",
        "tool_tip_left_down", "tool_tip_left_up", "tool_tip_right_down", "tool_tip_right_up", "window"}) {
    others.push_back(catalog.GetTemplate(std::string("widgets/") + key));
    world.Copy(*others.back());
  }
  loop.Advance(11.5);
  EXPECT_EQ(Find("CountDown").FindChild("Left")->Get<Text>()->GetText(), "1");
}

TEST_F(WidgetGalleryTest, WhatIsTappedIsSeenOrHeard) {
  loop.Advance(0.5);
  int tapped = 0;
  for (const Object* cell : Find("Cells").Children()) {
    for (Ref<Control> each : cell->GetAllInChildren<Control>()) {
      auto* toggle = dynamic_cast<Toggle*>(each.Get());
      if (!each->IsInteractable() || !(toggle || dynamic_cast<Button*>(each.Get()))) continue;
      // The toggle that is already on in its group may stay as it is when tapped.
      if (toggle && toggle->GetGroup() && toggle->IsOn()) continue;
      // The path is read now, because the tap may destroy the control.
      const std::string before = Appearance(*cell), name = each->GetObject().Path();
      const size_t sounds = speaker.played.size();
      dynamic_cast<IPointerClick&>(*each).PointerClicked({});
      loop.Advance(0.2);
      // A control with TapWithSound has to change its cell's look, as its sound does not count
      // here. The reference is tested first, for the control may be gone.
      const bool isHeard =
          each && !each->GetObject().Get<core::TapWithSound>() && speaker.played.size() > sounds;
      EXPECT_TRUE(isHeard || Appearance(*cell) != before) << name;
      ++tapped;
    }
  }
  // Keeps the test from passing when the loops find next to nothing to tap.
  EXPECT_GT(tapped, 15);
}

}  // namespace
}  // namespace tidewheel::widgets
