/*
 * Checks a ball that falls through a turned and scaled box of pegs: what it meets, where it comes
 * to rest and how smoothly it is shown. FallFrom runs one fall frame by frame and returns the
 * names of what was met, in order. All places are local to the box, so results can be compared
 * between sizes of the box.
 */
#include "engine/physics/round_body.h"

#include "tests/engine/physics/bodies.h"

namespace tidewheel {

namespace {

// A box that is scaled and turned, with two pegs, a sloping floor and a ball above them. Its walls are thin.
class Falling : public BodiesTest {
 protected:
  Falling()
      : BodiesTest(R"({"name": "Box", "at": [70, 30], "scale": 0.25, "turn": 20, "children": [
      {"name": "Peg1", "at": [4, -100], "Trigger": {"group": "pegs", "size": [20, 20]}},
      {"name": "Peg2", "at": [-40, -150], "Trigger": {"group": "pegs", "size": [20, 20]}},
      {"name": "Left", "at": [-100, -100], "turn": 90, "Trigger": {"group": "pegs", "size": [600, 1]}},
      {"name": "Right", "at": [100, -100], "turn": 90, "Trigger": {"group": "pegs", "size": [600, 1]}},
      {"name": "Floor", "at": [0, -300], "turn": 10, "Trigger": {"group": "pegs", "size": [300, 1]}},
      {"name": "Ball", "RoundBody": {"meets": "pegs", "radius": 10}}]})") {}

  // What it meets until it lies still on the floor.
  std::string FallFrom(Vector2 place, double framesPerSecond, Vector2 speed = {}) {
    std::string met;
    Subscription hearing = ball.Met.Subscribe([&](Trigger& trigger) {
      met += trigger.GetObject().Name() + " ";
      // Without this the fall would have no end. The loop below gives up after 5 seconds, and the
      // check behind it then fails.
      if (trigger.GetObject().Name() == "Floor") ball.Rest();
    });
    ball.GetObject().SetLocalPosition(place);
    ball.Fall(speed);
    for (double time = 0; ball.IsFalling() && time < 5; time += 1 / framesPerSecond)
      loop.Frame(1 / framesPerSecond);
    EXPECT_FALSE(ball.IsFalling());
    return met;
  }
  Vector2 At() const { return ball.GetObject().LocalPosition().XY(); }

  RoundBody& ball = Get<RoundBody>("Ball");
};

TEST_F(Falling, TakesTheSameWayAtAnyFrameRateAndSize) {
  EXPECT_EQ(FallFrom({0, 0}, 60), "Peg1 Peg2 Left Floor ");
  const Vector2 rested = At();
  world.FindByName("Box")->SetLocalScale({3, 3, 3});
  // The first fall was at a scale of 0.25, so the way must depend neither on the size nor on the
  // length of a frame.
  for (double frames : {7, 30, 144, 500}) {
    EXPECT_EQ(FallFrom({0, 0}, frames), "Peg1 Peg2 Left Floor ") << frames;
    EXPECT_NEAR((At() - rested).Length(), 0, 0.1) << frames;
  }
}

TEST_F(Falling, IsNeverTooFastForAWall) {
  for (float speed : {1e3f, 1e4f, 1e5f, 1e6f}) {
    for (float side : {-1.f, 1.f}) {
      FallFrom({0, -20}, 60, {side * speed, 0});
      // The walls stand at 100 and are 1 thick, so a ball with a radius of 10 gets to 89.5. At the
      // highest speed it would go over 16000 in one frame.
      EXPECT_LT(std::abs(At().x), 90.1f) << speed;
      EXPECT_GT(At().y, -320) << speed;
    }
  }
}

TEST_F(Falling, IsShownBetweenTwoSteps) {
  ball.Fall();
  float last = 0, longest = 0, shortest = 1000;
  for (int frame = 0; frame < 40; ++frame) {
    loop.Frame(0.004);
    const float before = std::exchange(last, At().y), step = before - last;
    // The first frames are left out, while the ball hardly moves yet.
    if (frame < 10) continue;
    longest = std::max(longest, step);
    shortest = std::min(shortest, step);
  }
  // Each frame must show some way down, even when no new step of the body fell into it.
  EXPECT_GT(shortest, 0);
  EXPECT_LT(longest, 0.8f);
}

TEST_F(Falling, AHandlerMayTakeAwayWhatItMet) {
  Subscription breaking =
      Get<Trigger>("Peg1").Hit.Subscribe([](RoundBody& by) { by.GetObject().SetActive(false); });
  FallFrom({0, 0}, 60);
  // Hidden by the handler at Peg1, the ball ends its fall there, above the peg's middle.
  EXPECT_GT(At().y, -100);
  ball.GetObject().SetActive(true);
  // The new subscription takes the place of the first, so Peg1 no longer hides the ball.
  breaking = ball.Met.Subscribe([](Trigger& met) {
    if (met.GetObject().Name() != "Floor") met.GetObject().DestroyNow();
  });
  EXPECT_EQ(FallFrom({0, 0}, 60), "Peg1 Peg2 Left Floor ");
  // The fall before destroyed the two pegs and the left wall as it met them, so only the floor is
  // left on the way.
  EXPECT_EQ(FallFrom({0, 0}, 60), "Floor ");
}

}  // namespace

}  // namespace tidewheel
