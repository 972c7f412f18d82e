/*
 * Turns and resizes a simulated display and checks what depends on it: cameras, objects laid out
 * for landscape or portrait, captures and the frame rate setting. SetOrientation changes the
 * display within the call, while cameras and components are read after a frame. Cameras and world
 * objects are loaded as roots of a scene, the rest on the usual canvas.
 */
#include "core/screen/screen_manager.h"

#include "core/screen/fps_setting.h"
#include "core/screen/fps_view.h"
#include "core/screen/screen_capture.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

class ScreenManagerTest : public CoreTest {
 protected:
  // As scenes have it, without a canvas around.
  void LoadRoots(const std::string& objects) {
    std::vector<ContentFault> faults;
    folder.Write("content/roots.scene.json", "{\"children\":[" + objects + "]}");
    catalog.LoadSceneAloneAsync("roots").Forget();
    EXPECT_TRUE(catalog.Faults().Current().empty());
    loop.Frame(0.01);
  }
  void Resize(int width, int height) {
    display.Resize(width, height);
    // The frame lets what follows the display's size take in the new one before the test goes on.
    loop.Frame(0.01);
  }
};

TEST_F(ScreenManagerTest, CamerasShowTheWholeFrame) {
  LoadRoots(R"({"name":"Main","Camera":{},"core.CameraFovAdjuster":{}},
               {"name":"Effects","Camera":{},"core.CameraFovFollower":{"FovScale":0.5}})");
  // The frame to keep in sight is 12.8 by 7.2 units, or 7.2 by 12.8 in portrait. A screen that is
  // too narrow for it shows more height instead: 512 by 384 gives 6.4 * 384 / 512 = 4.8, and 540
  // by 1170 gives 3.6 * 1170 / 540 = 7.8. A wider one keeps the height, 3.6 or 6.4.
  struct {
    bool portrait;
    int width, height;
    float halfHeight;
  } cases[] = {{false, 1280, 720, 3.6f}, {false, 1170, 540, 3.6f}, {false, 512, 384, 4.8f},
               {true, 540, 960, 6.4f},   {true, 540, 1170, 7.8f},  {true, 768, 1024, 6.4f}};
  for (auto& c : cases) {
    Resize(c.width, c.height);
    Utils::ScreenManager().SetOrientation(!c.portrait, c.portrait);
    loop.Frame(0.01);
    EXPECT_NEAR(Get<Camera>("Main").GetHalfHeight(), c.halfHeight, 1e-4) << c.width;
    EXPECT_NEAR(Get<Camera>("Effects").GetHalfHeight(), c.halfHeight / 2, 1e-4) << c.width;
  }
}

TEST_F(ScreenManagerTest, WhatScenesAllow) {
  // The display starts at 320 by 180. Portrait swaps the sides, hence the width of 180, and the
  // rows after it find it lying again, also when neither way is allowed.
  struct {
    bool landscape, portrait, isPortrait;
    int width;
  } cases[] = {{false, true, true, 180},
               {true, true, false, 320},  // as it was before
               {false, false, false, 320},
               {true, true, false, 320}};
  for (auto& c : cases) {
    Utils::ScreenManager().SetOrientation(c.landscape, c.portrait);
    EXPECT_EQ(Utils::ScreenManager().IsPortrait(), c.isPortrait);
    EXPECT_EQ(display.Width(), c.width);
  }
  // The last one leaves it to the player.
  Resize(180, 320);
  EXPECT_TRUE(Utils::ScreenManager().IsPortrait());
  // A scene for landscape alone turns the display but doesn't overwrite the portrait way the
  // player had; the next scene that allows both returns to it.
  Utils::ScreenManager().SetOrientation(true, false);
  EXPECT_FALSE(Utils::ScreenManager().IsPortrait());
  Utils::ScreenManager().SetOrientation(true, true);
  EXPECT_TRUE(Utils::ScreenManager().IsPortrait());
  // What he has changed since stays.
  Utils::ScreenManager().SetOrientation(true, false);
  Resize(400, 300);
  Utils::ScreenManager().SetOrientation(true, true);
  EXPECT_EQ(display.Width(), 400);
}

TEST_F(ScreenManagerTest, ScenesForBothWays) {
  LoadRoots(R"(
      {"name":"Canvas","Canvas":{},"children":[
        {"name":"Lying"}, {"name":"Standing"},
        {"name":"Chooser","core.HVSetter_LocalRotaion":{},
         "core.HVSetter_Active":{"landscapeObjects":["Lying"],"portraitObjects":["Standing"]}},
        {"name":"Panel","anchors":[[0,0],[1,1]],"core.HVSetter_Parent_Rect_Anchor":{}}
      ]},
      {"name":"View","scale":2,"core.ViewReposition":{}},
      {"name":"Masks","core.ScreenHiderV3":{"_leftMask":"L","_rightMask":"R","_topMask":"T","_bottomMask":"B"},
       "children":[{"name":"L","size":[50,1]},{"name":"R","size":[50,1]},{"name":"T","size":[1,50]},
                   {"name":"B","size":[1,50]}]})");
  Object &lying = Find("Lying"), &panel = Find("Panel"), &view = Find("View"), &mask = Find("R");
  // Landscape comes twice so that turning back is tested too: positions and scales have to return
  // to their first values and not build up from turn to turn.
  for (bool isPortrait : {false, true, false}) {
    Utils::ScreenManager().SetOrientation(!isPortrait, isPortrait);
    loop.Frame(0.01);
    EXPECT_EQ(lying.IsActive(), !isPortrait);
    EXPECT_NEAR(Find("Chooser").LocalAngles().z, isPortrait ? 270 : 0, 1e-3);
    // It fills the canvas, also when it lies on its side.
    Rect seen = stage.ViewOf(panel).ToScreen(panel);
    EXPECT_NEAR(seen.width, display.Width(), 0.1);
    EXPECT_NEAR(seen.height, display.Height(), 0.1);
    // The panel stays wider than high in its own axes. In portrait it is turned, so its width runs
    // along the height of the screen.
    EXPECT_GT(panel.Size().x, panel.Size().y);
    EXPECT_NEAR(view.Position().x, isPortrait ? 30 : 0, 1e-3);
    EXPECT_NEAR(view.LocalScale().x, isPortrait ? 1.14 : 2, 1e-4);
    // The right mask stands at half the width of the frame, 1280 / 2 = 640 or 720 / 2 = 360, and
    // is as high as the frame.
    EXPECT_EQ(mask.LocalPosition(), Vector3(isPortrait ? 360 : 640, 0));
    EXPECT_EQ(mask.Size(), Vector2(50, isPortrait ? 1280 : 720));
  }
}

TEST_F(ScreenManagerTest, Captures) {
  Load(Box("Red", {100, 50, 20, 10}, R"(,"Image":{"color":"#ff0000"})"));
  auto countRed = [](const Pixels& picture) {
    int count = 0;
    // Four bytes make a pixel and the first is red, so any pixel with full red counts, whatever
    // its other channels are.
    for (size_t i = 0; i < picture.rgba.size(); i += 4) count += picture.rgba[i] == 255;
    return count;
  };
  Task<Pixels> part = CaptureByRectAsync({90, 45, 20, 10});
  loop.Frame(0.01);
  EXPECT_EQ(part.Value().width, 20);
  EXPECT_EQ(part.Value().height, 10);
  // The captured area covers x 90 to 110 and y 45 to 55, the box begins at 100 and 50, so they
  // share 10 by 5 pixels.
  EXPECT_EQ(countRed(part.Value()), 10 * 5);
  EXPECT_EQ(part.Value().rgba[3], 255);
  // What lies off the display is cut away: 10 of the 20 columns from 310 on fit into 320, and 5 of
  // the 10 rows from -5 on.
  Task<Pixels> beyond = CaptureByRectAsync({310, -5, 20, 10});
  loop.Frame(0.01);
  EXPECT_EQ(beyond.Value().width * beyond.Value().height, 10 * 5);

  LoadRoots(
      R"({"name":"Eye","Camera":{}}, {"name":"Coin","SpriteRenderer":{"sprite":"sprite_placeholder"}})");
  Pixels seen = CaptureCamera(Get<Camera>("Eye"), 72, 72);  // 10 pixels a unit
  EXPECT_EQ(seen.width, 72);
  // The picture is taken without leaving a target on the camera, which would otherwise go on
  // drawing there and not on the screen.
  EXPECT_EQ(Get<Camera>("Eye").GetTarget(), nullptr);
}

TEST_F(ScreenManagerTest, FrameRate) {
  Load(Box("Fps", {0, 0, 100, 10}, R"(,"Text":{},"core.FpsView":{})") + "," +
       Box("Switch", {0, 50, 9, 9}, R"(,"Switch":{})") + "," +
       Box("Choice", {0, 50, 9, 9}, R"(,"Dropdown":{"options":["30","60"]})") + "," +
       R"({"name":"Settings","core.FpsSettingView":{"sw":"Switch","targetFps":"Choice"}})");
  Text& shown = Get<Text>("Fps");
  loop.Advance(1);
  EXPECT_EQ(shown.GetText(), "");
  EXPECT_EQ(Get<Dropdown>("Choice").GetValue(), 1);

  Get<Switch>("Switch").SetIsOn(true);
  loop.Advance(1);
  EXPECT_EQ(shown.GetText(), "60 FPS");
  Get<Dropdown>("Choice").SetValue(0);
  EXPECT_EQ(Time::TargetFrameRate(), 30);
  // Back to 60, so that the 30 after Init can only come from the preferences and not from the
  // choice made above.
  Time::SetTargetFrameRate(60);

  // The next run.
  FpsSetting setting(preferences);
  setting.Init();
  EXPECT_EQ(Time::TargetFrameRate(), 30);
  EXPECT_TRUE(setting.IsEnable());
  setting.SetIsEnable(false);
  Utils::FpsSetting().SetIsEnable(false);
  EXPECT_EQ(shown.GetText(), "");
}

}  // namespace
}  // namespace tidewheel::core
