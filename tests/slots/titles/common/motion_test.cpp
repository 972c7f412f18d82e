/*
 * Checks the things that move in titles: the ways of a running light, the light itself, copies
 * that fly, and a chest with its pile. The ways are plain lists of places and need no scene. The
 * other tests use the small scene that MotionTest loads, and move time by hand with loop.Advance,
 * so what they expect depends on the sum of all the steps before.
 */
#include "engine/animate/animate_types.h"
#include "slots/titles/common/bonus/chest_game.h"
#include "slots/titles/common/common_types.h"
#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/motion/running_light.h"
#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

TEST(LightWay, RunsAroundAndEndsOnItsPlace) {
  // The way leaves out the place where it starts and goes on past the first visit to the end, as
  // that comes before a full extra turn is done.
  EXPECT_THAT(WayAround(4, 2, 1, 3), ElementsAre(3, 0, 1, 2, 3, 0, 1));
  EXPECT_THAT(WayAround(1, 0, 0, 2), Each(0));
  const struct {
    int from, end;
    size_t steps;
  } runs[] = {{0, 5, 125}, {5, 5, 120}, {19, 0, 101}};
  // The counts are the 100 steps, which are five whole turns, one turn more, and the end minus the
  // start: 100 + 20 + 5 = 125, 100 + 20 + 0 = 120 and 100 + 20 - 19 = 101.
  for (const auto& run : runs) {
    const std::vector<int> way = WayAround(20, run.from, run.end, 100);
    EXPECT_EQ(way.size(), run.steps) << run.from;
    EXPECT_EQ(way.back(), run.end);
  }
}

TEST(LightWay, LeapsToAnotherPlaceEachTimeAndToTheEndWhereNoneIsLeft) {
  // The last argument tells which places are like the end. The end, 2, is even, so the two places
  // before it must be odd, while earlier ones may be either.
  const auto isEven = [](int place) { return place % 2 == 0; };
  std::set<int> seen;
  for (int run = 0; run < 200; ++run) {
    const std::vector<int> way = WayAtRandom(6, 9, 2, isEven);
    ASSERT_EQ(way.size(), 10u);
    EXPECT_EQ(way.back(), 2);
    EXPECT_FALSE(isEven(way[7]) || isEven(way[8]));
    for (size_t i = 1; i < way.size(); ++i) EXPECT_NE(way[i], way[i - 1]);
    seen.insert(way.begin(), way.end());
  }
  // The leaps are drawn at random, and 200 runs are enough for each of the six places to turn up.
  EXPECT_EQ(seen.size(), 6u);
  // With no place left that may come just before the end, the way gets shorter than the usual 10.
  // With a single place there is nowhere to leap, and only the end remains.
  EXPECT_LE(WayAtRandom(6, 9, 2, [](int) { return true; }).size(), 8u) << "all are like the end";
  EXPECT_THAT(WayAtRandom(1, 9, 0), ElementsAre(0));
}

class MotionTest : public MachineTest {
 protected:
  MotionTest() {
    AddAnimateTypes(types);
    AddCommonTitleTypes(types);
    // B has a scale of its own, so that a light which sets the scale instead of multiplying it
    // would be noticed: 2 * 1.5 = 3. Frame and marks are off until something is lit.
    Load(
        R"({"name":"Light","legacy.RunningLight":{"places":["Places/A","Places/B","Places/C"],"frame":"Frame","marks":["MarkA","MarkB"],
               "scale":1.5}},
            {"name":"Places","children":[{"name":"A","at":[-50,0]},{"name":"B","scale":2},{"name":"C","at":[50,0]}]},
            {"name":"Frame","active":false},{"name":"MarkA","active":false},{"name":"MarkB","active":false},
            {"name":"Sky","scale":0.5,"at":[0,60]})");
    a = &Find("A");
    b = &Find("B");
    frame = Find("A").Parent()->Parent()->FindChild("Frame");
    markB = Find("A").Parent()->Parent()->FindChild("MarkB");
  }
  RunningLight& Light() { return Get<RunningLight>("Light"); }

  Ref<Object> a, b, frame, markB;
};

TEST_F(MotionTest, ALightTakesTheTimeThatItIsGivenHoweverShortItsStepsAre) {
  bool hasEnded = false;
  // By the sums above the way has 99 + 3 + 1 = 103 steps, which at 0.01 seconds take 1.03. The
  // light must be running at 0.99 and done at 1.04, so time left over from a short step has to go
  // to the next.
  Light().Run(WayAround(3, 0, 1, 99), [](int, int) { return LightStep{.lit = 0.01}; }).OnComplete([&] {
    hasEnded = true;
  });
  loop.Advance(0.99);
  EXPECT_FALSE(hasEnded);
  loop.Advance(0.05);
  EXPECT_TRUE(hasEnded);
  EXPECT_EQ(Light().Place(), 1);
}

TEST_F(MotionTest, ThePlaceThatIsLitStandsOutAndThenIsAsBefore) {
  // Steps count from 1, so the first has no dark time and the second has one second. A is lit from
  // 0 to 1, the look at 1.5 falls into the dark, and B is lit from 2 on.
  Light().Run({0, 1}, [](int step, int) { return LightStep{.dark = step - 1.0, .lit = 1}; });
  loop.Advance(0.5);
  EXPECT_EQ(a->LocalScale().x, 1.5f);
  EXPECT_EQ(a->Index(), 2u) << "over the others";
  EXPECT_EQ(frame->Position(), a->Position());
  loop.Advance(1);
  EXPECT_EQ(a->LocalScale().x, 1);
  EXPECT_EQ(a->Index(), 0u);
  EXPECT_FALSE(frame->IsActive());
  loop.Advance(5);
  EXPECT_EQ(b->LocalScale().x, 3) << "it stays on the last";
  EXPECT_TRUE(frame->IsActive() && markB->IsActive());

  // The last place stays lit after the run, so switching the light off is what must give B its own
  // scale back and hide frame and marks.
  Light().GetObject().SetActive(false);
  EXPECT_EQ(b->LocalScale().x, 2);
  EXPECT_FALSE(frame->IsActive() || markB->IsActive());
}

TEST_F(MotionTest, ACopyFliesAtItsOwnSizeAndIsGoneHoweverTheFlightEnds) {
  Object& sky = Find("Sky");
  // The sky is scaled by half, so a copy keeps its size only if that is made up for. With linear
  // motion, the middle of the flight is halfway there and at twice the size, between 1 and 3.
  const Flight flight{.sky = &sky, .seconds = 1, .endScale = 3, .ease = Ease::Linear};
  const Vector3 target = Find("C").Position();
  for (bool isKilled : {false, true}) {
    // The flight is the second part of a sequence. Its copy may be made only when the wait is
    // over, at 1 second, not when the sequence is put together.
    const Tween flying = MakeSequence().Wait(1).Append(flight.Fly(b, target));
    loop.Advance(0.9);
    EXPECT_TRUE(sky.Children().empty()) << "its turn hasn't come";
    loop.Advance(0.6);
    ASSERT_EQ(sky.Children().size(), 1u);
    const Object& copy = *sky.Children()[0];
    EXPECT_NEAR(copy.Position().x, (b->Position().x + target.x) / 2, (target.x - b->Position().x) / 20);
    EXPECT_NEAR(copy.WorldScale().x, 2 * b->WorldScale().x, 0.2 * b->WorldScale().x);
    // At 1.5 seconds the flight is halfway. It is either killed there or goes on to 2.1, past its
    // end. The copy must be gone both ways, one short step later.
    isKilled ? flying.Kill() : loop.Advance(0.6);
    loop.Advance(0.02);
    EXPECT_TRUE(sky.Children().empty());
  }
  // Without an object to copy, the flight does nothing, and that is no failure.
  flight.Fly({}, target);
  loop.Advance(2);
  EXPECT_TRUE(sky.Children().empty());
}

TEST_F(MotionTest, AChestTellsItsLevelsAndItsPileSinksWhenItOpens) {
  Load(R"({"name":"Chest","Animator":{"on":false,"states":{"Shut":{}}},"children":[{"name":"Pile"}],
           "legacy.JackpotController":{"CoinsTransform":"Pile","tresureboxAnimator":".","riseTime":1,"sinkDelay":0.8,
             "minCoinPos":-490,"maxCoinPos":-360}})");
  auto& chest = Get<JackpotController>("Chest");
  std::vector<int> levels;
  const Subscription told = chest.OnLevel.Subscribe([&](int level) { levels.push_back(level); });
  auto height = [&] { return Find("Pile").LocalPosition().y; };
  chest.ShowCoinsStaus(30);
  loop.Advance(1.1);
  // -425 is the middle between -490 and -360, reached after the one second of riseTime.
  EXPECT_EQ(height(), -425);
  chest.ShowAnimation();
  // The pile waits for sinkDelay, so at 0.7 seconds it hasn't moved yet, and by 1.9 it lies at the
  // bottom.
  loop.Advance(0.7);
  EXPECT_EQ(height(), -425);
  loop.Advance(1.2);
  EXPECT_EQ(height(), -490);
  chest.Reset();
  // Opening the chest tells no level. Only the rise and the reset do.
  EXPECT_THAT(levels, ElementsAre(30, 0));
}

}  // namespace

}  // namespace tidewheel::legacy
