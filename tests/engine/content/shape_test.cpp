/*
 * Paints shapes into pixels and looks at single ones. One test checks that the border a
 * DrawnPicture gives is wide enough for stretching, the other that a star is filled at its points
 * and empty between them.
 */
#include "engine/content/shape.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

namespace tidewheel {
namespace {

// Four bytes to a pixel, row by row: in a picture 200 wide, x 3 and y 2 start at byte 1612. Both
// must lie within the picture.
const uint8_t* At(const Pixels& picture, int x, int y) { return &picture.rgba[(y * picture.width + x) * 4]; }

// Scenes stretch them: all that isn't the same along a side must lie within the border.
TEST(Shapes, OnlyWhatLiesWithinTheBorderHasAForm) {
  auto plain = [](Color color) { return Gradient{{color}}; };
  Shape button, panel, pill;
  button.radius = 14, button.lip = 5, button.rim = {3, plain({1, 1, 1})}, button.shadow.size = 9;
  panel.inset = {4, 5, 6, 7}, panel.radius = 8, panel.rim = {2, plain({1, 0, 0, 0.5f})}, panel.glow.size = 6;
  panel.fill = plain({0.2f, 0, 0.4f, 0.5f}), panel.hollow = 9;
  pill.radius = 999, pill.fill = plain({0, 1, 0});
  for (const std::vector<Shape>& shapes : {std::vector{button}, {panel}, {button, panel}, {pill}}) {
    DrawnPicture drawn{{110, 90}, shapes};
    Pixels picture = drawn.Paint();
    Sprite::Border border = drawn.Border();
    int left = static_cast<int>(border.left), right = picture.width - static_cast<int>(border.right);
    int top = static_cast<int>(border.top), bottom = picture.height - static_cast<int>(border.bottom);
    ASSERT_TRUE(left < right && top < bottom);
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        // A pixel between the borders is compared with the first one there in its row or column,
        // or both; one in a corner is compared with itself.
        int sameX = x < left || x >= right ? x : left, sameY = y < top || y >= bottom ? y : top;
        for (int c = 0; c < 4; ++c)
          ASSERT_NEAR(At(picture, x, y)[c], At(picture, sameX, sameY)[c], 1) << x << ' ' << y;
      }
    }
  }
}

TEST(Shapes, AStarHasItsPoints) {
  Shape star;
  star.points = 5, star.fill = {{{1, 1, 1}}};
  Pixels picture = DrawnPicture{{100, 100}, {star}}.Paint();
  for (int tenth = 0; tenth < 10; ++tenth) {
    double angle = tenth * std::numbers::pi / 5;
    // A unit is two pixels here, so the centre is at 100, 100. At a distance of 75 the even tenths
    // lie in a point, such as 100, 25, and the odd ones in a gap, such as 144, 39.
    int x = static_cast<int>(100 + 75 * std::sin(angle)), y = static_cast<int>(100 - 75 * std::cos(angle));
    EXPECT_EQ(At(picture, x, y)[3], tenth % 2 ? 0 : 255) << tenth;
  }
}

}  // namespace
}  // namespace tidewheel
