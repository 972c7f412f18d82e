/*
 * Runs widgets that several titles share inside the whole game, either on a page of the kit's
 * gallery or in a visited title. Each test opens its scene, starts an animation with a tap or a
 * call, and reads objects by path after a stretch of game time. The waits add up within a test, so
 * changing one moves every later look at the animation.
 */
#include "slots/framework/common_popups.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/wheels/wheel_bonus_controller.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

class SharedPartsTest : public SampleTitleTest {};

TEST_F(SharedPartsTest, AWheelCollectsBackOverTheStartOfItsListAndItsCounterGoesHome) {
  OpenGallery("TitleParts");
  auto& wheel = *Find("TitleParts/Wheel")->Get<WheelBonusController>();
  Object& counter = *Find("TitleParts/Counter");
  const Vector3 home = counter.LocalPosition();
  Tap("TitleParts/Lay");
  Tween spin = wheel.Spin(Json::Parse(R"({"index":1,"type":"collect_back","result":3})"));
  Pass(4);
  EXPECT_EQ(counter.LocalPosition(), home) << "the first spin has begun during the banner";
  ASSERT_TRUE(Until([&] { return !spin.IsActive(); }));
  // Going back three from index 1 has to pass the start of the list, so the index comes out high
  // instead of negative.
  EXPECT_EQ(wheel.CurrentIndex(), 28);
  EXPECT_TRUE(wheel.ViewOf(28)->FindChild("Cover")->IsActive());
  wheel.Spin(Json::Parse(R"({"index":0,"type":"credit","result":0})"));
  Pass(11);
  EXPECT_EQ(wheel.CurrentIndex(), 5) << "the first copy behind where it had landed";

  auto& panel = *counter.Get<ZandrellesRemainTimesPanel>();
  // The comma puts the wait inside the loop, so each count stands for 1.1 seconds before the next.
  for (int times : {1, 2}) panel.Show(times, 3), Pass(1.1);
  panel.Hide();
  Pass(0.6);
  EXPECT_EQ(counter.LocalPosition(), home);

  wheel.Render(Json::Parse(R"({"initial":[{"type":"credit","bg":"gold","credit":1000000000},
      {"type":"add_spins","bg":"plus","add_spins":12}],"start":{"index":0}})"));
  for (auto [cell, text] : {std::pair(0, "1K"), {1, "+12"}}) {  // that have no picture of their own
    const Object& view = *wheel.ViewOf(cell);
    EXPECT_TRUE(view.Get<Image>()->GetSprite());
    EXPECT_TRUE(view.FindChild("Credit")->IsActive());
    EXPECT_EQ(view.FindChild("Credit")->Get<Text>()->GetText(), text);
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(SharedPartsTest, APanelCountsAndGoesAndAFadeThatIsCutShortIsTakenBack) {
  OpenGallery("TitleParts");
  Tap("TitleParts/ShowBig");
  Pass(1.5);
  // The amount is still counting at 1.5 seconds and has to be there by 3.5.
  EXPECT_NE(TextOf("Total/Amount"), "123,456");
  Pass(2);
  EXPECT_EQ(TextOf("Total/Amount"), "123,456");
  EXPECT_NEAR(SecondsOf([&] { return Goes("Total"); }), 0.5, 0.1);

  const Image& picture = *Find("PrairieCollectEffect/Symbol/A")->Get<Image>();
  Tap("PrairieCollectEffect/Play");
  Pass(0.7);
  EXPECT_LT(picture.GetAlpha(), 0.8);
  Find("PrairieCollectEffect/Symbol")->Get<Symbol>()->RenderEffect("reset");
  // If the reset left the fade running, it would go on lowering the alpha during this second.
  Pass(1);
  EXPECT_EQ(picture.GetAlpha(), 1);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(SharedPartsTest, SymbolsPlayOneAfterTheOther) {
  Visit("zava");
  auto glows = [&](int reel) {
    return Machine().GetSymbol(reel, 0)->GetObject().FindChild("Look/Glow")->IsActive();
  };
  RenderOneByOne(Machine(), Json::Parse("[[3,0],[1,0]]"), "winning");
  // The step between two symbols is bracketed: at 1.4 seconds reel 1 is still dark, at 1.6 it
  // glows.
  Pass(1.4);
  EXPECT_TRUE(glows(3) && !glows(1));
  Pass(0.2);
  EXPECT_TRUE(glows(1));
}

TEST_F(SharedPartsTest, CommonScreensShowTheGameWhereItHasAPicture) {
  for (const bool hasPicture : {true, false}) {
    // Visit has to come after this write, so that the title is entered with content that names no
    // picture. The true round runs first because the file stays changed.
    if (!hasPicture) WriteContent("games/zava/game.json", R"({"title": {"En": "Zava"}})");
    Visit("zava");
    Get<slots::FreeSpinBeginCommonUI::Factory>().Create("5").Forget();
    ASSERT_TRUE(Comes("FreeSpinBegin"));
    Pass(0.5);
    const Object* picture = Find("FreeSpinBegin/Emblem/Picture");
    ASSERT_EQ(picture != nullptr, hasPicture);
    if (picture) EXPECT_TRUE(picture->Get<Image>()->GetSprite());
  }
}

}  // namespace

}  // namespace tidewheel::legacy
