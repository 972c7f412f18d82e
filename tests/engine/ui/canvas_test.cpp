/*
 * Checks how a canvas gets its size from the screen or from its camera, and how places and the
 * pointer map through its view. The tests load scenes from JSON or build them by hand, run a frame
 * so that changes take effect, then compare places in pixels. The last one checks which shapes
 * Screen lets the game see.
 */
#include "engine/ui/canvas.h"

#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using CanvasTest = StageTest;

TEST_F(CanvasTest, TakesTheShapeOfTheScreen) {
  // The reference fits in whole and the other side gains: at 720 × 1280, a width of 1280 is scaled
  // by 0.5625, so the height is 1280 / 0.5625, about 2275.56.
  struct {
    int width, height;  // of the screen
    Vector2 reference, size;
  } cases[] = {
      {1280, 720, {1280, 720}, {1280, 720}}, {2560, 1440, {1280, 720}, {1280, 720}},
      {1600, 720, {1280, 720}, {1600, 720}}, {1280, 800, {1280, 720}, {1280, 800}},
      {720, 1280, {720, 1280}, {720, 1280}}, {720, 1280, {1280, 720}, {1280, 2275.5556f}},
  };
  Object& object = world.Make("Canvas");
  Canvas& canvas = object.Add<Canvas>();
  EXPECT_EQ(object.Size(), Vector2(1440, 720)) << "the size is known at once";
  for (auto& c : cases) {
    display.Resize(c.width, c.height);
    canvas.SetReferenceSize(c.reference);
    loop.Frame(0.01);
    EXPECT_EQ(object.Size(), c.size) << c.width << "x" << c.height;
    // Its upper right corner is that of the screen.
    Vector3 corner = canvas.GetView().ToScreen(object.PointToWorld(c.size * 0.5f));
    EXPECT_NEAR(corner.x, c.width, 0.01);
    EXPECT_NEAR(corner.y, c.height, 0.01);
  }
}

TEST_F(CanvasTest, FollowsItsCamera) {
  Load(R"({"name":"Camera","Camera":{"part":[0.5,0,0.5,1]}},
          {"at":[0,0,7],"Canvas":{"camera":"Camera","referenceSize":[4,4]},"children":[{"name":"A","at":[1,1]}]})");
  Object& camera = Find("Camera");
  // The camera is moved, turned and zoomed after loading, so the result holds only if the canvas
  // follows it. A lies (1, 1) from the middle of the camera's part, which is at pixel (6, 2),
  // hence (7, 3).
  camera.SetPosition({5, -3, -10});
  camera.SetLocalAngles({0, 0, 30});
  camera.Get<Camera>()->SetHalfHeight(5);
  loop.Frame(0.01);
  EXPECT_FLOAT_EQ(Find("A").Position().z, 7);
  // It covers the right half of a screen of 8 × 4 pixels, a unit for each.
  View view = stage.ViewOf(Find("A"));
  Vector3 seen = view.ToScreen(Find("A").Position());
  EXPECT_NEAR(seen.x, 7, 1e-4);
  EXPECT_NEAR(seen.y, 3, 1e-4);
  Vector3 back = view.ToWorld(seen);
  EXPECT_NEAR((back - Find("A").Position()).Length(), 0, 1e-4);
}

TEST_F(CanvasTest, AnEyeSeesWhatIsNearerLarger) {
  auto seen = [this](const char* placed) {
    Scene& scene = Load(fmt::format(R"({{"name":"Camera","at":[0,0,3],"Camera":{{"halfHeight":2,"eye":4}}}},
        {{"at":[0,0,3],"Canvas":{{"camera":"Camera","referenceSize":[8,4]}},
         "children":[{{"name":"A","size":[4,2],{},"Image":{{"color":"#410000"}}}}]}})",
                                    placed));
    Rows rows = Shown();
    // The pointer finds it just where it is seen.
    for (int y = 0; y < 4; ++y) {
      for (int x = 0; x < 8; ++x) {
        // Rows count from the top, but the screen's y from the bottom; the halves aim at the
        // middle of a pixel.
        bool isThere = !stage.ObjectsAt({x + 0.5f, 3.5f - y}).empty();
        EXPECT_EQ(isThere, rows[y][x] == 'A') << placed << ": " << x << ' ' << y;
      }
    }
    world.Unload(scene);
    return rows;
  };
  // An eye at a distance of 4 shows what is moved by z at a scale of 4 / (4 + z): 1 here, 2 at z =
  // -2 and 0.5 at z = 4, where x = 4 is seen at 2.
  EXPECT_EQ(seen(R"("at":[0,0,0])"), Rows({"........", "..AAAA..", "..AAAA..", "........"}));
  EXPECT_EQ(seen(R"("at":[0,0,-2])"), Rows({"AAAAAAAA", "AAAAAAAA", "AAAAAAAA", "AAAAAAAA"}));
  EXPECT_EQ(seen(R"("at":[4,0,4],"scale":[1,1.2,1])"),
            Rows({"........", ".....AA.", ".....AA.", "........"}));
  EXPECT_EQ(seen(R"("at":[0,0,-5])"), Rows({"........", "........", "........", "........"}));  // behind it
  // Leaning back, its upper edge is the shorter one.
  EXPECT_EQ(seen(R"("scale":[1.2,1.6,1],"turn":[60,0,0])"),
            Rows({"........", "..AAAA..", ".AAAAAA.", "........"}));
}

TEST_F(CanvasTest, TheScreenTurnsToWhatIsAllowed) {
  Screen& screen = stage.GetScreen();
  std::vector<bool> told;
  Subscription listening =
      screen.IsLandscape().Values().Subscribe([&](bool landscape) { told.push_back(landscape); });
  screen.Allow(true, true);
  screen.Allow(false, true);
  EXPECT_EQ(screen.Size().Current(), Vector2(4, 8));
  // The player pulls the window into another shape, which may be one that the game can't take.
  auto pull = [&](int width, int height) {
    display.Resize(width, height);
    loop.Frame(0.01);
    return screen.Size().Current();
  };
  // Only upright shapes are allowed here, so the sides are swapped.
  EXPECT_EQ(pull(9, 5), Vector2(5, 9));
  screen.Allow(true, true);
  EXPECT_EQ(pull(8, 4), Vector2(8, 4));
  screen.Allow(false, false);
  // With neither allowed, it stays as it last was, landscape.
  EXPECT_EQ(pull(3, 6), Vector2(6, 3));
  EXPECT_THAT(told, ElementsAre(true, false, true));
}

}  // namespace
}  // namespace tidewheel
