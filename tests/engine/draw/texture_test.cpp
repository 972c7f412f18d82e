/*
 * Uploads small pictures as textures and checks them by reading the texture back or by drawing it
 * on the 6 by 4 screen. All tests but the last use Screen under the name Textures, so TearDown
 * also fails them when an OpenGL error is left over, even after a size was refused with an
 * exception.
 */
#include "screen.h"

namespace tidewheel {
namespace {

using Textures = Screen;

TEST_F(Textures, TakeOverOnlyTheChangedPart) {
  Texture texture(Letters({"abcd", "efgh", "ijkl"}));
  // The area counts its rows from the top: {1, 1, 2, 2} changes FG and JK in the second and third
  // rows.
  texture.Update(Letters({"ABCD", "EFGH", "IJKL"}), {1, 1, 2, 2});
  EXPECT_EQ(Read(texture.Read()), Rows({"abcd", "eFGh", "iJKl"}));
}

TEST_F(Textures, KeepTheirColoursAndTransparency) {
  Pixels picture{3, 1, {200, 100, 50, 255, 200, 100, 50, 128, 200, 100, 50, 0}};
  Pixels read = Texture(picture).Read();
  // At alpha 0 the colour is not kept, and elsewhere a channel may come back off by 1.
  uint8_t expected[] = {200, 100, 50, 255, 200, 100, 50, 128, 0, 0, 0, 0};
  for (size_t i = 0; i < read.rgba.size(); i++) EXPECT_NEAR(read.rgba[i], expected[i], 1) << i;
}

TEST_F(Textures, FilterAndWrap) {
  // Columns of red 0 and 200, sixteen times as many as are shown: only a texture with smaller copies shows
  // their mean.
  Pixels stripes{96, 64, {}};
  for (int i = 0; i < 96 * 64; i++)
    stripes.rgba.insert(stripes.rgba.end(), {uint8_t(i % 2 * 200), 0, 0, 255});
  Texture shrinkable(stripes, TextureFilter::Shrinkable);
  AddBox({0, 0, 6, 4}, {}, {.texture = &shrinkable});
  Vertex* vertex = renderer.AddQuads(1, {.texture = &shrinkable});
  for (Vector2 corner : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}})
    *vertex++ = {corner * Vector2{6, 4}, corner, {}};
  EXPECT_NEAR(Draw().rgba[0], 100, 2);

  Texture repeated(Letters({"ab"}), TextureFilter::Nearest, TextureWrap::Repeat);
  // The texture's x runs up to 3, so two letters repeat three times over six pixels.
  vertex = renderer.AddQuads(1, {.texture = &repeated});
  for (Vector2 corner : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
    *vertex++ = {corner * Vector2{6, 4}, {corner.x * 3, corner.y}, {}};
  }
  EXPECT_EQ(Read(Draw()), Rows(4, "ababab"));
}

TEST_F(Textures, AreMadeWhenFirstDrawn) {
  int made = 0;
  Texture drawn(
      3, 1, [&] { return ++made, Letters({"aaa"}); }, TextureFilter::Nearest);
  Texture damaged(3, 1, [&]() -> Pixels { throw std::runtime_error("cut short"); });
  Texture never(3, 1, [&] { return ++made, Letters({"aaa"}); });
  EXPECT_EQ(made, 0);
  for (int frame = 0; frame < 2; ++frame) {
    // The box that fails covers the whole screen and comes first: the upper rows stay black, and
    // the box after it is still drawn.
    AddBox({0, 0, 6, 4}, {}, {.texture = &damaged});
    AddBox({0, 0, 6, 2}, {}, {.texture = &drawn});
    EXPECT_EQ(Read(Draw()), Rows({"......", "......", "aaaaaa", "aaaaaa"}));
  }
  // One call over two frames: the finished texture is kept, and the one that is not drawn is not
  // made.
  EXPECT_EQ(made, 1);
}

TEST_F(Textures, ImpossibleSizesAreErrors) {
  EXPECT_THROW(Texture(Pixels{}), std::runtime_error);
  EXPECT_THROW(RenderTarget(100'000, 10), std::runtime_error);
  EXPECT_THROW(RenderTarget(10, 0), std::runtime_error);
}

// There is nothing to compare: the test passes if both destructors get by without a display. The
// fixture's own display would outlive the textures.
TEST(Texture, MayOutliveTheDisplay) {
  std::shared_ptr<Texture> texture, target;
  {
    Display display({.window = false});
    texture = std::make_shared<Texture>(Letters({"a"}));
    target = std::make_shared<RenderTarget>(4, 4);
  }
  texture.reset();
  target.reset();
}

}  // namespace
}  // namespace tidewheel
