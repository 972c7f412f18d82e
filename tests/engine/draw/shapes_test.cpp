/*
 * Draws sprite shapes on a screen of a few pixels and compares the result with rows of letters,
 * one letter per pixel. A shape function fills `quads` from the sprite and a place; Shown submits
 * those quads with the sprite's texture, draws a frame and reads it back. The tables go through
 * many cases with one fixture, so they rely on the shape functions replacing what the case before
 * left in `quads`.
 */
#include "screen.h"

namespace tidewheel {
namespace {

using Method = SpriteFill::Method;

class Shapes : public Screen {
 protected:
  Shapes() {
    // The # rim lies outside the sprite's area, so a sample that strays past the edge shows up as
    // # in the rows.
    sprite.texture = std::make_shared<Texture>(Letters({"#####", "#abc#", "#def#", "#ghi#", "#####"}),
                                               TextureFilter::Nearest);
    sprite.area = {1, 1, 3, 3};
    sprite.border = {1, 1, 1, 1};
  }

  Rows Shown() {
    renderer.AddQuads(quads, {}, {}, {.texture = sprite.texture.get()});
    return Read(Draw());
  }

  Sprite sprite;
};

TEST_F(Shapes, SimpleSlicedAndTiled) {
  auto simple = [&](Rect place) { SimpleShape(quads, sprite, place); };
  auto sliced = [&](Rect place) { SlicedShape(quads, sprite, place, 1); };
  auto frame = [&](Rect place) { SlicedShape(quads, sprite, place, 1, false); };
  // Tiles start at the lower left: 4 rows over a sprite 3 high give one whole tile and the row ghi
  // of the next one above it.
  auto tiled = [&](Rect place) { TiledShape(quads, sprite, place, 1); };
  auto tiledTwice = [&](Rect place) { TiledShape(quads, sprite, place, 2); };
  struct {
    std::function<void(Rect)> shape;
    Rect place;
    Rows rows;
  } cases[] = {
      {simple, {1, 0, 3, 3}, {"......", ".abc..", ".def..", ".ghi.."}},
      {simple, {0, 0, 6, 3}, {"......", "aabbcc", "ddeeff", "gghhii"}},
      {sliced, {0, 0, 6, 4}, {"abbbbc", "deeeef", "deeeef", "ghhhhi"}},
      {frame, {0, 0, 6, 4}, {"abbbbc", "d....f", "d....f", "ghhhhi"}},
      {sliced, {2, 1, 2, 2}, {"......", "..ac..", "..gi..", "......"}},
      {tiled, {0, 0, 6, 4}, {"ghighi", "abcabc", "defdef", "ghighi"}},
      {tiled, {1, 0, 4, 2}, {"......", "......", ".defd.", ".ghig."}},
      {tiledTwice, {0, 0, 6, 4}, {"ddeeff", "ddeeff", "gghhii", "gghhii"}},
  };
  for (auto& c : cases) {
    c.shape(c.place);
    EXPECT_EQ(Shown(), c.rows) << &c - cases;
  }
}

TEST_F(Shapes, WhatIsSmallerThanItsSpriteHasNoLineAcross) {
  for (float height = 0.3f; height < 3; height += 0.1f) {
    SlicedShape(quads, sprite, {0, 7 * height, 6, height}, 1);
    // Six quads are three columns in two rows. At a height of 2.5 the borders of 1 would leave 0.5
    // between them, yet no middle row may appear.
    EXPECT_EQ(quads.size(), 6u) << height;
  }
}

TEST_F(Shapes, TilingAScreenWithAPixelStaysSmall) {
  sprite.area = {1, 1, 1, 1};
  TiledShape(quads, sprite, {0, 0, 1280, 720}, 1);
  // One quad per pixel would be 1280 * 720 = 921,600.
  EXPECT_LE(quads.size(), 11'000u);
  EXPECT_EQ(Shown(), Rows(4, "aaaaaa"));
}

TEST_F(Shapes, Filled) {
  display.Resize(4, 4);
  struct {
    // The pair is the point where the fill starts or about which it turns, as a share of the place
    // from its lower left. A radial amount is a share of the method's own angle: 0.55 of 90
    // degrees is 49.5, just past the pixel centres at 45. An amount of 7 fills like 1.
    SpriteFill fill;
    Rows rows;
  } cases[] = {
      {{Method::Horizontal, {0, 0.5f}, true, 0.5f}, {"ab..", "ef..", "ij..", "mn.."}},
      {{Method::Horizontal, {1, 0.5f}, true, 0.25f}, {"...d", "...h", "...l", "...p"}},
      {{Method::Vertical, {0.5f, 0}, true, 0.5f}, {"....", "....", "ijkl", "mnop"}},
      {{Method::Vertical, {0.5f, 1}, true, 0.25f}, {"abcd", "....", "....", "...."}},
      // A little more than half of a quarter turn shows the diagonal, too.
      {{Method::Radial90, {0, 0}, true, 0.55f}, {"abcd", "efg.", "ij..", "m..."}},
      {{Method::Radial90, {0, 0}, false, 0.55f}, {"...d", "..gh", ".jkl", "mnop"}},
      {{Method::Radial90, {1, 1}, true, 0.55f}, {"...d", "..gh", ".jkl", "mnop"}},
      {{Method::Radial180, {0.5f, 0}, true, 0.5f}, {"ab..", "ef..", "ij..", "mn.."}},
      {{Method::Radial180, {0, 0.5f}, true, 0.5f}, {"abcd", "efgh", "....", "...."}},
      {{Method::Radial360, {0.5f, 1}, true, 0.25f}, {"..cd", "..gh", "....", "...."}},
      {{Method::Radial360, {0.5f, 1}, false, 0.75f}, {"ab..", "ef..", "ijkl", "mnop"}},
      {{Method::Radial360, {0.5f, 0}, true, 1}, {"abcd", "efgh", "ijkl", "mnop"}},
      {{Method::Radial360, {0.5f, 0}, true, 0}, Rows(4, "....")},
      {{Method::Horizontal, {0, 0.5f}, true, 7}, {"abcd", "efgh", "ijkl", "mnop"}},
  };
  sprite =
      Sprite(std::make_shared<Texture>(Letters({"abcd", "efgh", "ijkl", "mnop"}), TextureFilter::Nearest));
  for (auto& c : cases) {
    FilledShape(quads, sprite, {0, 0, 4, 4}, c.fill);
    EXPECT_EQ(Shown(), c.rows) << static_cast<int>(c.fill.method) << ' ' << c.fill.amount;
  }
}

}  // namespace
}  // namespace tidewheel
