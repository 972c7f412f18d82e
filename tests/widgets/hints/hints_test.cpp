/*
 * Checks short messages over simulated time: a text that fades, tool tips, a badge for unread
 * items and the note after copying. The fixture binds the templates first, so that the factories
 * have something to copy when a test asks for a hint. The tests then advance the loop to moments
 * before and after a hint goes, and read its alpha, its text or whether it still exists.
 */
#include "core/scene/running_number.h"
#include "core/screen/layer_sorter.h"
#include "tests/widgets/widgets.h"
#include "widgets/buttons/copy_button.h"
#include "widgets/hints/fade_text.h"
#include "widgets/hints/tool_tip.h"
#include "widgets/hints/unread_hint.h"

namespace tidewheel::widgets {
namespace {

using testing::ElementsAre;

class HintsTest : public WidgetsTest {
 protected:
  HintsTest() {
    for (const char* key : {"tool_tip", "tool_tip_left_up", "copy_hint"}) {
      templates.push_back(catalog.GetTemplate(std::string("widgets/") + key));
    }
    app.BindInstance(*templates[0]).For<ToolTip::Factory>();
    app.BindInstance(*templates[1]).For<ToolTip::Factory>();
    app.BindInstance(*templates[2]).For<CopyHintDialog::Factory>();
    app.Bind<ToolTip::Factory>();
    app.Bind<CopyHintDialog::Factory>();
  }
  float Alpha(const char* name) { return Find(name).Get<AlphaGroup>()->GetAlpha(); }

  // Keeps the templates, which are handed to the container as plain objects, alive for the whole
  // test.
  std::vector<std::shared_ptr<Object>> templates;
};

TEST_F(HintsTest, FadingTextTakesTurns) {
  Load(Box("Hint", {0, 0, 100, 20}, R"(,"Text":{},"widgets.FadeText":{"_hintText":"."})"));
  auto& hint = Get<FadeText>("Hint");
  std::vector<std::string> gone;
  // Makes a callback that records its name. The name is captured by value, because the callback
  // outlives this call.
  auto note = [&](const char* which) { return [&, which] { gone.push_back(which); }; };
  EXPECT_EQ(Alpha("Hint"), 0);
  hint.Show("one", 2, note("one"));
  loop.Advance(0.5);
  EXPECT_EQ(Alpha("Hint"), 1);
  // Comes 0.5 s into the 2 s of the first text. No frame runs before the next check, so Show
  // itself has to call the first text's callback.
  hint.Show("two", 2, note("two"));
  EXPECT_THAT(gone, ElementsAre("one"));
  // After its 2 s the second text is still fully visible: the fade comes on top of them, and is
  // over 0.7 s later.
  loop.Advance(2);
  EXPECT_EQ(Get<Text>("Hint").GetText(), "two");
  EXPECT_EQ(Alpha("Hint"), 1);
  loop.Advance(0.7);
  EXPECT_EQ(Alpha("Hint"), 0);
  EXPECT_THAT(gone, ElementsAre("one", "two"));
}

TEST_F(HintsTest, ToolTipPointsShowsAndGoes) {
  Load(Box("Window", {0, 0, 100, 20}, R"(,"Canvas":{})"));
  // The window is pushed before the tip is made, so that the tip has something to be placed above.
  // It is also the one canvas left in the count at the end.
  core::Utils::LayerSorter().Push(Find("Window"));
  auto& tips = app.Get<ToolTip::Factory>();
  Ref<ToolTip> tip = tips.Create(TipType::LeftUp);
  bool isDone = false;
  tip->Render("Too small", {1, 0.5f, 3}, 1.5, [&] { isDone = true; });
  EXPECT_GT(tip->GetObject().Get<Canvas>()->GetOrder(), Find("Window").Get<Canvas>()->GetOrder());
  EXPECT_EQ(Find("Panel").Position().XY(), Vector2(1, 0.5f));
  EXPECT_EQ(Get<Text>("Message").GetText(), "Too small");
  loop.Advance(1.45);
  EXPECT_EQ(Alpha("Panel"), 1);
  // Now at 1.9 s, the tip is past its 1.5 s but has not yet ended. At 2.1 s it has called back and
  // its object is gone.
  loop.Advance(0.45);
  EXPECT_FALSE(isDone);
  loop.Advance(0.2);
  EXPECT_TRUE(isDone);
  EXPECT_FALSE(tip);
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 1);
  EXPECT_THROW(tips.Create(TipType::RightDown), std::invalid_argument);
}

TEST_F(HintsTest, ToolTipPointsAtWhatACameraShows) {
  Load(Box("Button", {200, 100, 20, 20}) + R"(,{"name":"Eye","Camera":{"halfHeight":9}})");
  Find("Canvas").Get<Canvas>()->SetCamera(Find("Eye").Get<Camera>());
  loop.Frame(0.01);
  app.Get<ToolTip::Factory>().Create(TipType::LeftUp).Render("Here", Find("Button"), 1);
  // Compares places on the screen, each through the view that shows the object: the button's
  // canvas now has a camera, so plain positions need not agree.
  auto seen = [this](const char* name) { return stage.ViewOf(Find(name)).ToScreen(Find(name).Position()); };
  EXPECT_NEAR(seen("Panel").x, seen("Button").x, 1);
  EXPECT_NEAR(seen("Panel").y, seen("Button").y, 1);
}

TEST_F(HintsTest, BadgeShowsWhatIsUnread) {
  Load(R"({"name":"Badge","Text":{},"widgets.UnreadHint":{"type":"Number","text":"."}})");
  Object& badge = Find("Badge");
  // 99 is still written out, while 100 becomes 99+. Zero hides the badge, so its text is not
  // compared, and the row after it shows that the badge comes back.
  struct {
    int count;
    bool isShown;
    const char* text;
  } cases[] = {{3, true, "3"}, {0, false, nullptr}, {99, true, "99"}, {100, true, "99+"}};
  for (auto& c : cases) {
    badge.Get<UnreadHint>()->SetUnreadCount(c.count);
    EXPECT_EQ(badge.IsActive(), c.isShown) << c.count;
    if (c.text) EXPECT_EQ(badge.Get<Text>()->GetText(), c.text);
  }
}

TEST_F(HintsTest, CopiesTheLatestTextAndSaysSo) {
  Load(Box("Copy", {0, 0, 100, 20}, R"(,"Image":{},"Button":{},"widgets.CopyButton":{"button":"."})"));
  auto& copy = Get<CopyButton>("Copy");
  copy.SetCopyText("first");
  copy.SetCopyText("second");
  // Counted before the tap, so that the last check can tell that the hint has left nothing behind
  // after 1 s.
  size_t objects = world.ObjectCount();
  Tap("Copy");
  EXPECT_EQ(display.GetClipboard(), "second");
  loop.Advance(0.4);
  ASSERT_TRUE(world.FindByName("CopyHint"));
  EXPECT_EQ(Alpha("CopyHint"), 1);
  loop.Advance(0.6);
  EXPECT_EQ(world.ObjectCount(), objects);
}

}  // namespace
}  // namespace tidewheel::widgets
