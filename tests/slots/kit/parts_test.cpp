/*
 * Loads small components from JSON onto a test stage and checks what can be seen of them: animated
 * materials, movers that start late, swipes told as angles, and notices found by key. Each test
 * builds its objects with Load, moves the loop's clock or sends pointer input, and then reads the
 * objects back by name. The fixture registers the component types in its constructor, so that the
 * JSON of every test can name them.
 */
#include "engine/props/prop_types.h"
#include "engine/ui/graphics/raw_image.h"
#include "slots/kit/kit_types.h"
#include "slots/kit/material_motion.h"
#include "slots/kit/message_notifier.h"
#include "slots/kit/small_parts.h"
#include "tests/engine/controls/controls.h"
#include "tests/net/logged.h"
#include "widgets/message_resolver.h"

namespace tidewheel::legacy {
namespace {

class KitPartsTest : public ControlsTest {
 protected:
  KitPartsTest() {
    AddKitTypes(types);
    AddPropTypes(types);
    types.Add<widgets::TextMessageResolver>();
  }
};

TEST_F(KitPartsTest, LayersOfAMaterialAddUp) {
  Load(
      R"({"name":"Water","RawImage":{},"legacy.ShiftUV":{"U_Offset":0.25},"legacy.MaterialMotion":{"mLayers":[
    {"mShaderProperty":"tint","mGradient":["#ff0000"]},
    {"mShaderProperty":"picture","mMotionProperty":"TexEnv","mAnimCurveX":[[0,0.75]],"mAnimCurveY":[[0,-0.75]]},
    {"mShaderProperty":"glow","mMotionProperty":"Float","mMaterialID":5,"mSpeed":0.5},
    {"mShaderProperty":"picture","mMotionProperty":"TexEnv","mTextureMotionType":"scale","mAnimCurveX":[[0,3]],"mAnimCurveY":[[0,2]]},
    {"mShaderProperty":"picture","mMotionProperty":"TexEnv","mAnimCurveX":[[0,0.5]],"mAnimCurveY":[[0,-0.75]]},
    {"mShaderProperty":"tint","mGradient":["#0000ff"]}]}})");
  // This is a copy, so the layers write into a material of this graphic alone and the renderer's
  // own "flowing" keeps its values.
  auto material = std::make_shared<Material>(*stage.GetRenderer().GetMaterial("flowing"));
  Get<Graphic>("Water").SetMaterial(material);
  loop.Advance(3);
  using Numbers = std::array<float, 4>;
  // The red and the blue layer share the property and count half each, which gives 0.5, 0, 0.5.
  EXPECT_EQ(material->Get("tint"), (Numbers{0.5f, 0, 0.5f, 1}));
  // The two offset layers sum to 1.25 and -1.5. Whole repeats of the texture are dropped and the
  // sign is kept, which leaves 0.25 and -0.5. The layer of type "scale" has a property of its own
  // and stays out of this sum.
  EXPECT_EQ(material->Get("pictureOffset"), (Numbers{0.25f, -0.5f}));
  EXPECT_EQ(material->Get("pictureScale"), (Numbers{3, 2}));
  EXPECT_NEAR(material->Get("glow")[0], 0.5, 0.02);
  EXPECT_EQ(Get<RawImage>("Water").GetArea(), (Rect{0.25f, 0, 1, 1}));

  net::Logged logged;
  Get<MaterialMotion>("Water").AddLayer({.mShaderProperty = "nothing"});
  loop.Advance(1);
  // The layer runs for a whole second, yet a property that can't be found is reported once and not
  // again in each frame.
  EXPECT_EQ(logged.errors, 1);
}

TEST_F(KitPartsTest, MoversSetOutLateAndAreSetUpright) {
  Load(R"({"name":"Path","WaypointPath":{},"children":[{"at":[0,0]},{"at":[0,50]}]},
          {"name":"Bird","at":[9,9],"PathMover":{"path":"Path","facesAhead":true},"legacy.PathMoverDelay":{"_pathMovers":["."]}})");
  loop.Advance(0.95);
  EXPECT_EQ(Find("Bird").LocalPosition(), Vector3(9, 9));
  loop.Advance(1.2);
  EXPECT_NEAR(Find("Bird").LocalPosition().y, 50, 0.01);
  // The path leads straight up from (0, 0) to (0, 50), so a mover that faces ahead is turned by 90
  // degrees when it arrives. Half a second later it has to be level again.
  EXPECT_NEAR(Find("Bird").LocalAngles().z, 90, 0.1);
  loop.Advance(0.5);
  EXPECT_NEAR(Find("Bird").Right().x, 1, 0.001);
}

TEST_F(KitPartsTest, ASwipeIsToldAsAnAngle) {
  Load(Box("Pad", {0, 0, 320, 180}, R"(,"Image":{},"legacy.SwipeRecognizer":{})"));
  std::vector<long> angles;
  Subscription told = Get<SwipeRecognizer>("Pad").OnSwipe.Subscribe(
      [&](float angle) { angles.push_back(std::lround(angle)); });
  for (Vector2 way : {Vector2{80, 0}, {0, -80}, {-80, 0}}) {
    Vector2 from{160, 90};
    Press(from);
    Move(from + way * 0.5f);
    Move(from + way);
    Release(from + way);
  }
  // Angles count from the direction (0, -1): that way is 0, towards positive x is 90 and towards
  // negative x is -90.
  EXPECT_THAT(angles, testing::ElementsAre(90, 0, -90));
}

TEST_F(KitPartsTest, TheNoticeThatCameLastIsFound) {
  app.Bind<WidgetLocator>();
  auto notice = [](const char* name) {
    return fmt::format(R"({{"name":"{}","Text":{{}},"widgets.TextMessageResolver":{{}},
        "legacy.MessageNotifierView":{{"_container":"Label","_message":"Label","_key":"more"}},
        "children":[{{"name":"Label","active":false,"Text":{{}}}}]}})",
                       name);
  };
  // Both notices have the key "more". With the first destroyed, the key must lead to the second,
  // and once that is gone too, Resolve has to throw and not return a dead object.
  Load(notice("First") + "," + notice("Second"));
  auto& widgets = app.Get<WidgetLocator>();
  Find("First").DestroyNow();
  widgets.Resolve<MessageNotifier>("more").SetMessage("+5");
  widgets.Resolve<MessageNotifier>("more").Show();
  EXPECT_EQ(Get<Text>("Second").GetText() + Get<Text>("Label").GetText(), "+5+5");
  Find("Second").DestroyNow();
  EXPECT_THROW(widgets.Resolve<MessageNotifier>("more"), std::out_of_range);
}

}  // namespace

}  // namespace tidewheel::legacy
