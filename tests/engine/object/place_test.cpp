/*
 * Checks where objects end up when their parent, their axes or their anchored boxes change. The
 * fixture gives each test a fresh loop, container and world, and the objects are made in that
 * world. The expected numbers follow from the places of the parents, and vectors are compared by
 * their distance.
 */
#include <gtest/gtest.h>

#include "engine/object/world.h"

namespace tidewheel {
namespace {

void ExpectNear(Vector3 a, Vector3 b, const char* what) {
  // One distance covers all three axes, and a NaN fails as well, since no comparison with it is
  // true.
  EXPECT_LT((a - b).Length(), 1e-3f) << what << ": " << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x
                                     << ' ' << b.y << ' ' << b.z;
}

class Places : public testing::Test {
 protected:
  Loop loop;
  Container app;
  World world{loop, app};
};

TEST_F(Places, ANewParentKeepsTheWorldPlaceOrTheLocalOne) {
  Object &hall = world.Make("Hall"), &machine = world.Make("Machine"), &coin = world.Make("Coin", &machine);
  hall.SetLocalPosition({10, 0, 5});
  hall.SetLocalAngles({0, 0, 90});
  hall.SetLocalScale({2, 2, 2});
  machine.SetLocalPosition({-3, 4});
  coin.SetLocalPosition({1, 2, 3});
  coin.SetLocalAngles({0, 0, 30});
  ExpectNear(coin.Position(), {-2, 6, 3}, "before");

  coin.SetParent(&hall);
  ExpectNear(coin.Position(), {-2, 6, 3}, "kept in the world");
  ExpectNear(coin.Angles(), {0, 0, 30}, "turn");
  ExpectNear(coin.WorldScale(), {1, 1, 1}, "scale");
  // Seen from the hall at (10, 0, 5) the coin is at (-12, 6, -2). Turned back by 90 degrees that
  // is (6, 12, -2), and half of it, for the hall's scale of 2, is (3, 6, -1).
  ExpectNear(coin.LocalPosition(), {3, 6, -1}, "in the hall");
  coin.SetParent(&machine, Object::Keep::LocalPlace);
  ExpectNear(coin.Position(), {0, 10, -1}, "kept in the parent");

  // Shrunk to nothing and back.
  machine.SetLocalScale({});
  ExpectNear(coin.Position(), machine.Position(), "no room");
  // Nothing can be divided by a scale of zero, so these two moves must not leave the coin without
  // a size for good.
  coin.SetParent(&hall);
  coin.SetParent(&machine);
  machine.SetLocalScale({1, 1, 1});
  EXPECT_GT(coin.WorldScale().x, 0);
}

TEST_F(Places, AnAxisPointsWhereItIsSet) {
  Object &fish = world.Make("Fish"), &parent = world.Make("Shoal");
  parent.SetLocalAngles({0, 0, 45});
  fish.SetParent(&parent);
  const Vector3 directions[] = {{1, 0, 0}, {0, 3, 0}, {-1, 0, 0}, {0, -1, 0}, {1, -2, 0}, {1, 2, 3}};
  for (Vector3 direction : directions) {
    Vector3 unit = direction * (1 / direction.Length());
    fish.SetRight(direction);
    ExpectNear(fish.Right(), unit, "right");
    // From the second pass on the fish comes in tilted by the last SetForward, and that tilt must
    // not survive.
    if (direction.z == 0) ExpectNear(fish.Forward(), {0, 0, 1}, "it stays flat");
    fish.SetUp(direction);
    ExpectNear(fish.Up(), unit, "up");
    fish.SetForward(direction);
    ExpectNear(fish.Forward(), unit, "forward");
  }
}

TEST_F(Places, BoxesFollowTheirAnchors) {
  Object &screen = world.Make("Screen"), &bar = world.Make("Bar", &screen), &coin = world.Make("Coin", &bar);
  screen.SetBox({.size = {1280, 720}});
  // Along the upper edge, 10 from each side and 80 high.
  bar.SetBox(
      {.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .position = {0, -5}, .size = {-20, 80}});
  coin.SetBox({.anchorMin = {1, 0.5f},
               .anchorMax = {1, 0.5f},
               .pivot = {1, 0.5f},
               .position = {-4, 0},
               .size = {30, 30}});
  EXPECT_EQ(bar.Size(), Vector2(1260, 80));
  // The pivot lies on the bar's upper edge, at 360 - 5. The coin is 40 below it and 4 inside the
  // right end, at 630 - 4.
  ExpectNear(bar.Position(), {0, 355}, "bar");
  ExpectNear(coin.Position(), {626, 315}, "coin");

  uint32_t version = coin.PlaceVersion();
  EXPECT_EQ(coin.PlaceVersion(), version);
  screen.SetSize({720, 1280});
  EXPECT_NE(coin.PlaceVersion(), version);
  EXPECT_EQ(bar.Size(), Vector2(700, 80));
  ExpectNear(coin.Position(), {346, 595}, "coin on a high screen");
  coin.SetLocalPosition({0, -40, -7});
  EXPECT_EQ(coin.AnchoredPosition(), Vector2(-350, 0));
  bar.SetSize({100, 80});
  // The anchors span the screen's width of 720, so a bar 100 wide has 100 - 720 as its box size.
  EXPECT_EQ(bar.GetBox().size, Vector2(-620, 80));
  ExpectNear(coin.LocalPosition(), {-300, -40, -7}, "coin in a small bar");
}

}  // namespace
}  // namespace tidewheel
