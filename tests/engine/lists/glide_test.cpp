/*
 * Checks the motion of scrolling as plain arithmetic, without a scene. Glide::Advance is run with
 * steps of different lengths, which must lead along the same way to the same rest. Pulled and
 * Unpulled are checked as opposites that map a finger's way past an end to a shorter one and back.
 */
#include "engine/lists/glide.h"

#include <gmock/gmock.h>

namespace tidewheel {
namespace {

using testing::FloatNear;

TEST(Glide, TakesTheSameWayAtAnyFrameRate) {
  // A throw that stays within the range covers half of the second start number: 500 + 1000 / 2 =
  // 1000, and -80 + 3000 / 2 = 1420.
  struct {
    const char* what;
    Glide start;
    float range, rest, furthest;
  } cases[] = {
      {"it runs out", {500, 1000}, 2000, 1000, 1000},
      {"over the end and back", {500, 2000}, 1000, 1000, 1031},
      {"over the start and back", {100, -2000}, 1000, 0, -55},
      {"let go after a pull", {-80, 0}, 1000, 0, 0},
      {"thrown back after a pull", {-80, 3000}, 2000, 1420, 1420},
      {"thrown in a view that holds it all", {0, 1000}, 0, 0, 31},
      {"the content has shrunk", {900, 0}, 300, 300, 900},
      {"it stands", {70, 0}, 100, 70, 70},
  };
  for (auto& c : cases) {
    float at100ms = NAN;
    // 1000 has to come first, as its position after 100 ms is the measure for the others.
    for (int frames : {1000, 60, 20, 10}) {
      Glide glide = c.start;
      float furthest = glide.position;
      for (int i = 1; i <= 6 * frames; ++i) {
        glide.Advance(1.f / static_cast<float>(frames), c.range);
        bool isFurther =
            c.furthest < c.start.position ? glide.position < furthest : glide.position > furthest;
        if (isFurther) furthest = glide.position;
        // True once in a run, after 100 ms: at step 100 of 1000, 6 of 60, 2 of 20 and 1 of 10.
        if (i * 10 != frames) continue;
        if (frames == 1000) at100ms = glide.position;
        EXPECT_NEAR(glide.position, at100ms, 1) << c.what << ", " << frames << " frames a second";
      }
      EXPECT_TRUE(glide.IsAtRest(c.range)) << c.what;
      EXPECT_NEAR(glide.position, c.rest, 6) << c.what << ", " << frames << " frames a second";
      // Longer steps can leap over the turning point, so only the finest run is held to it.
      if (frames == 1000) EXPECT_NEAR(furthest, c.furthest, 6) << c.what;
    }
  }
}

TEST(Glide, APullGivesWayEverLess) {
  float before = 0, step = 100;
  for (float finger = 50; finger < 3000; finger += 50) {
    float pulled = -Pulled(-finger, 500, 200);
    EXPECT_LT(pulled, 200);
    EXPECT_GT(pulled, before);
    EXPECT_LT(pulled - before, step);
    // Stores the new value in before and keeps the latest gain in step, so the next gain has to be
    // smaller.
    step = pulled - std::exchange(before, pulled);
    EXPECT_NEAR(Unpulled(-pulled, 500, 200), -finger, finger / 100) << "it is taken up again where it was";
    EXPECT_NEAR(Pulled(500 + finger, 500, 200), 500 + pulled, 0.01) << "the same at the end";
  }
  EXPECT_EQ(Pulled(300, 500, 200), 300);
}

}  // namespace
}  // namespace tidewheel
