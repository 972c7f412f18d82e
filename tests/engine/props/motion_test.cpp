/*
 * Runs a prize wheel, a path mover and a bending mesh over time and checks where they end and what
 * they report on the way. The events are collected as digits in a text, so their order and number
 * are compared in one go. Time passes only through the frames and advances of the test, which must
 * be long enough for a motion to end.
 */
#include "engine/props/path_mover.h"
#include "engine/props/prize_wheel.h"
#include "engine/props/prop_types.h"
#include "engine/props/sprite_mesh.h"
#include "engine/tween/tweens.h"
#include "tests/engine/animate/clips.h"

namespace tidewheel {
namespace {

class PropsTest : public ClipsTest {
 protected:
  PropsTest() { AddPropTypes(types); }
  Tweens tweens{loop};
};

TEST_F(PropsTest, AWheelLandsOnItsPrize) {
  Load(
      R"({"name":"Wheel","PrizeWheel":{"board":"Board","selector":"Pointer","selectorAngle":90,"radius":100,"turns":2},
           "children":[{"name":"Pointer"},{"name":"Board","children":[{"name":"Face"},
             {"PrizeWheelElement":{"weight":0}},{"PrizeWheelElement":{"weight":0}},{"PrizeWheelElement":{"weight":0}},
             {"PrizeWheelElement":{}},{"PrizeWheelElement":{"weight":0}}]}]})");
  auto& wheel = *Find("Wheel").Get<PrizeWheel>();
  std::string told;
  wheel.SpinStarted().Subscribe([&] { told = "off "; }).EndWith(wheel);
  wheel.KnotPassed().Subscribe([&](int knot) { told += std::to_string(knot); }).EndWith(wheel);
  wheel.SpinFinished().Subscribe([&](int prize) { told += fmt::format(" at {}", prize); }).EndWith(wheel);
  // Each spin starts where the last one ended. From 0 to 2 clockwise are 3 knots and two turns of
  // 5, which makes 13; from 2 to 2 just the 10. Without a prize the weights choose, and 3 alone
  // can win.
  struct {
    bool isClockwise;
    std::optional<int> prize;
    const char* told;
  } cases[] = {{true, 2, "off 4321043210432 at 2"},
               {true, 2, "off 1043210432 at 2"},
               {false, 0, "off 2340123401234 at 0"},
               {false, {}, "off 0123401234012 at 3"}};
  for (auto& c : cases) {
    wheel.SetClockwise(c.isClockwise);
    Tween spin = wheel.Spin(c.prize);
    Frames(10);
    // A wheel that is turning hands back the running spin, and the prize asked for here is
    // ignored.
    EXPECT_EQ(wheel.Spin(1), spin);
    Frames(55);
    EXPECT_EQ(told, c.told);
    // The selector's angle of 90 points to the right, so the winner lies at the radius, (100, 0).
    EXPECT_NEAR((wheel.Element(wheel.Selected()).Position() - Vector3(100, 0)).Length(), 0, 0.01) << c.told;
    EXPECT_NEAR(Find("Pointer").Right().x, 1, 0.0001);
  }
  EXPECT_THROW(wheel.Spin(5), std::out_of_range);
}

TEST_F(PropsTest, AMoverPassesEachWaypointAlsoOneThatHasMoved) {
  Load(
      R"({"name":"Path","WaypointPath":{},"children":[{"at":[0,0]},{"at":[100,0]},{"at":[100,100]},{"at":[0,100]}]},
          {"name":"Bird","at":[7,7],"PathMover":{"path":"Path","seconds":3,"rounds":2,"loop":"BackAndForth","facesAhead":true}})");
  auto& mover = *Find("Bird").Get<PathMover>();
  auto& path = *Find("Path").Get<WaypointPath>();
  std::string passed;
  // Compares with where the waypoint is now, so passing the old place of the one that moves would
  // fail.
  auto note = [&](int waypoint) {
    passed += std::to_string(waypoint);
    EXPECT_LT((Find("Bird").Position() - path.Waypoint(waypoint).Position()).Length(), 5) << passed;
  };
  mover.WaypointReached().Subscribe(note).EndWith(mover);
  mover.StartMove();
  // Two rounds of 3 seconds, there and back, take 6. At 0.5 the bird is on its first leg to the
  // right, at 5.5 on its last one to the left, and at 6.5 it has stopped. The start itself is not
  // reported, so the way is 1, 2, 3, 2, 1, 0.
  loop.Advance(0.5);
  EXPECT_GT(Find("Bird").Right().x, 0.9);
  path.Waypoint(2).SetPosition({150, 120});
  loop.Advance(5);
  EXPECT_LT(Find("Bird").Right().x, -0.9);
  loop.Advance(1);
  EXPECT_EQ(passed, "123210");
  EXPECT_FALSE(mover.IsMoving());
}

TEST_F(PropsTest, APictureBendsWithItsClipAndIsMirroredWithItsRoot) {
  clips["bow"] = R"({"tracks":{"Low/High":{"turn":[[0,0],[1,-90]]}}})";
  // The figure is loaded at scale 0, where world positions all fall together, so the rest pose of
  // the bones can't be taken from those.
  Load(R"({"name":"Figure","scale":0,"Animator":{"states":{"Bow":{"clip":"bow"}}},"children":[
            {"name":"Low","at":[0,-100],"children":[{"name":"High","at":[0,100]}]},
            {"name":"Skin","size":[20,200],"UISpriteMeshRenderer":{"bones":[
              {"object":"Low","length":100},{"object":"Low/High","length":100}]}}]})");
  auto shownAt = [&](Vector2 point) {
    Vector3 at = Find("Skin").PointToWorld(Find("Skin").Get<UISpriteMeshRenderer>()->Bent(point));
    return fmt::format("{},{}", std::lround(at.x), std::lround(at.y));
  };
  Find("Figure").SetLocalScale({1, 1, 1});
  EXPECT_EQ(shownAt({0, 100}), "0,100");
  Frames(12);
  // The upper bone turns by -90 about its joint at (0, 0), which brings its tip from (0, 100) to
  // (100, 0). The point near the foot belongs to the lower bone and stays.
  EXPECT_EQ(shownAt({0, 100}), "100,0");
  EXPECT_EQ(shownAt({10, -90}), "10,-90");
  Find("Figure").SetLocalScale({-1, 1, 1});
  EXPECT_EQ(shownAt({0, 100}), "-100,0");
}

}  // namespace
}  // namespace tidewheel
