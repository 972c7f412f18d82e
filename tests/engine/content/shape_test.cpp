#include "engine/content/shape.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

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
    DrawnPicture small{{110, 90}, shapes}, large{{150, 130}, shapes};
    // A pill's corners grow with its height.
    if (shapes[0].radius == 999) large.size.y = small.size.y;
    Pixels a = small.Paint(), b = large.Paint();
    Sprite::Border border = small.Border();
    int left = static_cast<int>(border.left), right = static_cast<int>(border.right);
    int top = static_cast<int>(border.top), bottom = static_cast<int>(border.bottom);
    ASSERT_LT(left + right, a.width);
    ASSERT_LE(top + bottom, a.height);
    for (int y = 0; y < a.height; ++y) {
      for (int x = 0; x < a.width; ++x) {
        if (x > left && x < a.width - right) x = a.width - right;
        if (y > top && y < a.height - bottom) y = a.height - bottom;
        int otherX = x <= left ? x : x + b.width - a.width, otherY = y <= top ? y : y + b.height - a.height;
        for (int c = 0; c < 4; ++c)
          ASSERT_NEAR(At(a, x, y)[c], At(b, otherX, otherY)[c], 1)
              << x << ' ' << y << " of " << shapes.size();
      }
    }
  }
}

}  // namespace
}  // namespace tidewheel
