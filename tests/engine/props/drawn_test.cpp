/*
 * Draws props into a small grid of letters and compares it row by row. A scene is loaded from
 * JSON, changed through its objects or materials, and shown again, so each picture reflects the
 * state at that moment. Covered are a mesh that follows its bones, materials that shift or frame a
 * picture, and a ball with a picture on it.
 */
#include "engine/draw/renderer.h"
#include "engine/props/material_values.h"
#include "engine/props/prop_types.h"
#include "engine/ui/graphics/image.h"
#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

TEST_F(StageTest, APictureOnBonesIsCutByAMaskAndTakesNoTaps) {
  AddPropTypes(types);
  Load(CanvasWith(
      R"({"name":"Window","size":[4,4],"Mask":{},"children":[{"name":"Bone"},{"name":"Skin","size":[4,2],
                      "UISpriteMeshRenderer":{"sprite":"AB/CD","takesPointer":true,"bones":[{"object":"Bone"}]}}]})"));
  EXPECT_EQ(Shown(), (Rows{"........", "..AABB..", "..CCDD..", "........"}));
  // The mesh follows its bone one to the right and one up, though its own object stays. The window
  // covers the middle four columns, so the last column of the picture is cut off.
  Find("Bone").SetLocalPosition({1, 1});
  EXPECT_EQ(Shown(), (Rows{"...AAB..", "...CCD..", "........", "........"}));
  EXPECT_FALSE(Get<Graphic>("Skin").Hit({0, 0}));
}

TEST_F(StageTest, AMaterialMovesAndOutlinesItsPicture) {
  Load(CanvasWith(R"({"name":"Left","at":[-2,0],"size":[4,4],"Image":{"sprite":"AB/CD"}},
                     {"name":"Right","at":[2,0],"size":[4,4],"Image":{"sprite":"AB/CD"}})"));
  Get<Image>("Left").SetMaterial(stage.GetRenderer().GetMaterial("flowing"));
  Get<Image>("Right").SetMaterial(stage.GetRenderer().GetMaterial("outline"));
  auto flowing = OwnMaterial(Get<Image>("Left")), outline = OwnMaterial(Get<Image>("Right"));
  // Scaled by 2, the picture repeats twice across, and an offset of half its width makes it start
  // with B: "BABA".
  SetTextureOffset(*flowing, "picture", {0.5f, 0});
  SetTextureScale(*flowing, "picture", {2, 1});
  outline->Set("_Size", 2);
  // The red part is the letter's code over 255, by which the outline shows up as "o".
  outline->Set("_Color", Color{'o' / 255.f, 0, 0});
  EXPECT_EQ(Shown(), (Rows{"BABAoooo", "BABAoABo", "DCDCoCDo", "DCDCoooo"}));
}

// Its picture is light on the upper left, and the ball so large that only its middle is seen.
TEST_F(StageTest, ABallShowsItsPictureOnBothSides) {
  AddPropTypes(types);
  Load(CanvasWith(R"({"name":"Ball","size":[12,12],"BallImage":{"color":"#000000","sprite":"~ /  "}})"));
  // The four rows are expected in pairs: the top two as upper, the bottom two as lower.
  struct {
    Vector3 angles;
    const char *upper, *lower;
  } cases[] = {
      {{-90, 90, 0}, "####....", "........"},  // towards the viewer
      {{-90, -90, 0}, "####....", "........"},
      {{0, 90, 0}, "....####", "........"},  // a quarter to the right
      {{90, 90, 0}, "........", "....####"},
      {{0, 0, 90}, "........", "........"},  // seen from its edge, where the picture ends
  };
  for (auto& c : cases) {
    Find("Ball").SetLocalAngles(c.angles);
    Rows rows = Shown();
    // The letters depend on the shading, so they are reduced to light and dark. The codes of "~"
    // and of a blank, 126 and 32, lie on either side of 50.
    for (std::string& row : rows)
      std::ranges::transform(row, row.begin(), [](char at) { return at > 50 ? '#' : '.'; });
    EXPECT_EQ(rows, (Rows{c.upper, c.upper, c.lower, c.lower})) << &c - cases;
  }
}

}  // namespace
}  // namespace tidewheel
