/*
 * Draws small scenes on a screen of 8 × 4 pixels and compares them as text. Shown gives the rows
 * from the top, with a character for each pixel that follows its red value, so a colour of #2d0000
 * reads as '-' and fading a box changes its letter. Scenes are joined as JSON text from the
 * helpers for boxes, canvases, cameras and sprites. The tables unload each scene before the next,
 * so that nothing of it is left in the following picture.
 */
#include "engine/ui/cameras/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/raw_image.h"
#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using DrawingTest = StageTest;

TEST_F(DrawingTest, DrawsTheTreeInOrder) {
  // In the case of the groups, letters are faded as numbers: 'd' is 100, and half of that is 50, a
  // '2'. Character 127 is faded by 0.5 and by 0.75 to about 48, a '0', while 'h' ignores the 0.5
  // and stays. In the case of the own order, B has the order 1 and so lies over D, though D comes
  // later in the tree.
  struct {
    const char* what;
    std::string scene;
    Rows shown;
  } cases[] = {
      {"later ones lie over earlier ones, children over their parents",
       CanvasWith(Box('A', {0, 0, 4, 3}, Children(Box('B', {1, 1, 4, 1}))) + "," + Box('C', {3, 0, 2, 3})),
       {"........",  //
        "AAACC...",  //
        "ABBCC...",  //
        "AAACC..."}},
      {"a mask cuts what is below it, not itself nor what comes later",
       CanvasWith(Box('A', {0, 0, 4, 3}, R"(,"Mask":{})" + Children(Box('B', {1, 1, 4, 9}))) + "," +
                  Box('C', {5, 0, 2, 1})),
       {"........",  //
        "ABBB....",  //
        "ABBB....",  //
        "AAAA.CC."}},
      {"masks within masks cut together",
       CanvasWith(Box('A', {0, 0, 4, 3},
                      R"(,"Mask":{})" + Children(Box('B', {2, 1, 4, 9},
                                                     R"(,"Mask":{})" + Children(Box('C', {0, 1, 9, 9})))))),
       {"........",  //
        "AACC....",  //
        "AABB....",  //
        "AAAA...."}},
      {"a part with its own order is drawn by that, uncut by masks above; masks below it still cut",
       CanvasWith(Box('A', {0, 0, 4, 3},
                      R"(,"Mask":{})" + Children(Box('B', {2, 1, 4, 2},
                                                     R"(,"Canvas":{"ownOrder":true,"order":1},"Mask":{})" +
                                                         Children(Box('C', {1, 0, 9, 1}))))) +
                  "," + Box('D', {3, 0, 5, 4})),
       {"...DDDDD",  //
        "AABBBBDD",  //
        "AABCCCDD",  //
        "AAADDDDD"}},
      {"a sprite cuts by its shape, seen or not",
       CanvasWith(
           R"({"size":[4,2],"Image":{"sprite":"X  X/ XX "},"Mask":{"byShape":true,"showsShape":false},"children":[)" +
           Box('A', {0, 0, 9, 9}) + "]}"),
       {"........",  //
        "..A..A..",  //
        "...AA...",  //
        "........"}},
      {"a group fades all below it; another one in it adds to that, or ignores it",
       CanvasWith(R"({"size":[8,4],"AlphaGroup":{"alpha":0.5},"children":[)" + Box('d', {0, 1, 2, 1}) + "," +
                  Box('h', {2, 1, 2, 1}, R"(,"AlphaGroup":{"ignoresParents":true})") + "," +
                  Box('\x7f', {4, 1, 2, 1}, R"(,"AlphaGroup":{"alpha":0.75})") + "]}"),
       {"........",  //
        "........",  //
        "22hh00..",  //
        "........"}},
      {"layers come before orders, and orders before the tree",
       CanvasWith(Box('A', {0, 1, 2, 1}), R"(,"layer":"High")") + "," +
           CanvasWith(Box('B', {1, 1, 2, 1}), R"(,"order":2)") + "," +
           CanvasWith(Box('C', {0, 1, 8, 1}), R"(,"order":1)"),
       {"........",  //
        "........",  //
        "AABCCCCC",  //
        "........"}},
  };
  // Layers named later lie over earlier ones, so High hides Default whatever their orders are.
  stage.SetLayers({"Default", "High"});
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Scene& scene = Load(c.scene);
    EXPECT_EQ(Shown(), c.shown);
    world.Unload(scene);
  }
}

TEST_F(DrawingTest, APartOfACanvasGivesItsOrderUpAgain) {
  Load(CanvasWith(Box('A', {0, 0, 4, 4}, R"(,"Mask":{})" + Children(Box('B', {2, 1, 4, 1}))) + "," +
                  Box('C', {3, 0, 2, 4})));
  Canvas& own = Find("B").Add<Canvas>();
  // Drawn by its own order, B lies over C and reaches past A's mask, in pixels 2 to 5. Once that
  // is off, the mask ends it before pixel 4 and C covers pixel 3.
  own.SetOwnOrder(true);
  own.SetOrder(1);
  EXPECT_EQ(Shown()[2], "AABBBB..");
  own.SetOwnOrder(false);
  EXPECT_EQ(Shown()[2], "AABCC...");
}

std::string SpriteAt(Vector3 at, const char* picture, const char* more = "") {
  // Begins with a comma, so it has to follow another object. The scale of 100 makes a character of
  // the picture one unit wide.
  return fmt::format(R"(,{{"at":[{},{},{}],"scale":100,"SpriteRenderer":{{"sprite":"{}"{}}}}})", at.x, at.y,
                     at.z, picture, more);
}
// One unit of the world is a pixel.
std::string CameraWith(const char* fields, const char* more = "") {
  return fmt::format(R"({{"name":"Camera","Camera":{{"halfHeight":2{}}}{}}})", fields, more);
}

TEST_F(DrawingTest, AnAnswerToATouchIsForTheEyeOnly) {
  Load(
      CanvasWith(Box('P', {0, 0, 8, 4}, R"(,"AlphaGroup":{},"Mask":{})" + Children(Box('`', {4, 0, 9, 9})))));
  AlphaGroup& group = Get<AlphaGroup>("P");
  group.SetTint({0.5f, 1, 1});
  // Halves the 8 × 4 group about its middle to 4 × 2. The tint halves red: 'P' is 80 and becomes
  // 40, a '(', and the child's 96 becomes 48, a '0'.
  group.SetZoom(0.5f);
  EXPECT_THAT(Shown(), ElementsAre("........",  //
                                   "..((00..",  //
                                   "..((00..",  //
                                   "........"));
  EXPECT_EQ(stage.ObjectsAt({0.5f, 0.5f}), std::vector<Object*>{&Find("P")})
      << "it can be touched where it was";
}

TEST_F(DrawingTest, WhatMovesFastIsBlurredAlongItsWay) {
  Load(
      CanvasWith(Box('P', {0, 0, 8, 4}, R"(,"AlphaGroup":{},"Mask":{})" + Children(Box('d', {3, 0, 2, 1})))));
  // Leaves only the child to be seen, whose 2 pixels the blur of 4 then spreads over 6.
  Find("P").Get<Graphic>()->SetOn(false);
  Get<AlphaGroup>("P").SetBlur({4, 0});
  EXPECT_EQ(Shown()[3], ".(@@@@(.");
}

TEST_F(DrawingTest, CamerasShowTheWorld) {
  // In the first case, C lies over D although D is nearer, as C has the higher order, and E is
  // farthest but lies over both by its layer. In the third, the camera that doesn't clear has the
  // order 1 and so draws second, into the upper right quarter; there 4 units share 2 pixels, so
  // the sprite 8 units wide fills 4.
  struct {
    const char* what;
    std::string scene;
    Rows shown;
  } cases[] = {
      {"nearer ones lie in front; orders and layers come before that",
       CameraWith("") + SpriteAt({0, 1.5f, 1}, "AA") + SpriteAt({0, 1.5f, 2}, "BBBB") +
           SpriteAt({0, -1.5f, 2}, "CC", R"(,"order":1)") + SpriteAt({0, -1.5f, 1}, "DDDD") +
           SpriteAt({1, -1.5f, 9}, "EE", R"(,"layer":"High")"),
       {"..BAAB..",  //
        "........",  //
        "........",  //
        "..DCEE.."}},
      {"each shows the layers that it sees, in its part of the screen",
       CameraWith(R"(,"part":[0,0,0.5,1],"layers":["Default"])") + "," +
           CameraWith(R"(,"part":[0.5,0,0.5,1],"layers":["High"],"clearColor":"#2d0000")", R"(,"at":[0,1])") +
           SpriteAt({0, 0.5f, 0}, "AA") + SpriteAt({0, 0.5f, 0}, "BB", R"(,"layer":"High")"),
       {"....----",  //
        ".AA.----",  //
        "....-BB-",  //
        "....----"}},
      {"without clearing, one draws over another; canvases cover what their camera shows, or all",
       CameraWith(R"(,"order":1,"clears":false,"part":[0.5,0.5,0.5,0.5])") + "," + CameraWith("") +
           SpriteAt({0, -0.6f, 0}, "AAAAAAAA") +
           R"(,{"Canvas":{"camera":"Camera","referenceSize":[4,2]},"children":[)" + Box('B', {3, 1, 9, 9}) +
           "]}," + CanvasWith(Box('C', {0, 0, 1, 9})),
       {"C......B",  //
        "C...AAAA",  //
        "CAAAAAAA",  //
        "C......."}},
      {"sprites turn over about their pivot",
       CameraWith("") + SpriteAt({-2, 0, 0}, "AB/CD") + SpriteAt({0, 0, 0}, "AB/CD", R"(,"flipX":true)") +
           SpriteAt({2, 0, 0}, "AB/CD", R"(,"flipY":true)"),
       {"........",  //
        ".ABBACD.",  //
        ".CDDCAB.",  //
        "........"}},
  };
  stage.SetLayers({"Default", "High"});
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Scene& scene = Load(c.scene);
    EXPECT_EQ(Shown(), c.shown);
    world.Unload(scene);
  }
}

TEST_F(DrawingTest, ImagesTakeTheirBox) {
  struct {
    const char* fields;
    const char* row;
  } cases[] = {
      {R"("sprite":"ABCD")", "AABBCCDD"},
      {R"("sprite":"ABCD","kind":"Filled","fill":{"amount":0.5})", "AABB...."},
      {R"("sprite":"AB/CD","keepAspect":true)", "...CD..."},
      {R"("sprite":"ABC","kind":"Tiled")", "ABCABCAB"},
  };
  for (auto& c : cases) {
    Scene& scene = Load(CanvasWith(fmt::format(R"({{"size":[8,2],"Image":{{{}}}}})", c.fields)));
    // Row 2 is the lower half of the box. Keeping its aspect, the 2 × 2 sprite stays 2 × 2 in the
    // middle; tiles of 3 are cut off after 8 pixels.
    EXPECT_EQ(Shown()[2], c.row) << c.fields;
    world.Unload(scene);
  }
}

TEST_F(DrawingTest, ACameraDrawsAPictureThatTheScreenShows) {
  Load(CameraWith("") + SpriteAt({0, 0.5f, 0}, "AB") + "," +
       CanvasWith(R"({"name":"Picture","at":[2,0],"size":[4,2],"RawImage":{}})"));
  auto picture = std::make_shared<RenderTarget>(4, 2);
  Get<Camera>("Camera").SetTarget(picture);
  // On a target 2 pixels high, this makes a unit a pixel again, so AB fills pixels 1 and 2 of the
  // picture, which begins at pixel 4 of the screen.
  Get<Camera>("Camera").SetHalfHeight(1);
  Get<RawImage>("Picture").SetTexture(picture);
  EXPECT_THAT(Shown(), ElementsAre("........", ".....AB.", "........", "........"));
  // Begins a quarter of the width further right in the texture, so what it shows moves left by one
  // of its 4 pixels.
  Get<RawImage>("Picture").SetArea({0.25f, 0, 1, 1});
  EXPECT_THAT(Shown(), ElementsAre("........", "....AB..", "........", "........"));
}

}  // namespace
}  // namespace tidewheel
