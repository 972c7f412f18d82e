/*
 * Plays results with several rounds on the machines of the gallery, and checks how the board moves
 * and which lines and lights are shown. OpenPage gives the machine of a page, and Show starts its
 * spin and returns while the task is still running. The tests then let time pass and look, so they
 * keep the task until it has ended.
 */
#include "slots/kit/cell_grid.h"
#include "slots/titles/common/rounds/added_reels.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

// Machines whose reels turn, or come, in rounds. They are pages of the gallery.
class RoundSlotsTest : public SampleTitleTest {
 protected:
  Slots& OpenPage(const std::string& name) {
    OpenGallery(name);
    return *Find(name + "/Machine")->Get<Slots>();
  }
  // The rounds are a comma-separated list without brackets. The five reels first land on the same
  // symbols in every test, so that only the rounds differ.
  static Task<> Show(Slots& machine, const std::string& rounds) {
    machine.SkipIdleSpinning = true;
    machine.StartSpin();
    return machine
        .RenderSpinAsync(
            Json::Parse(fmt::format(R"({{"result":[["A1","A2","A3"],["A1","A2","A3"],["A1","A2","A3"],
            ["A1","A2","A3"],["A1","A2","A3"]],"rounds":[{}]}})",
                                    rounds)))
        ->Render();
  }
};

TEST_F(RoundSlotsTest, EachAddedReelSlidesTheBoardAsideAndItComesBackInOneGo) {
  Slots& machine = OpenPage("AddedReels");
  const Object& board = *Find("AddedReels/Machine/Window/Board");
  const std::string round = R"({"win_symbols":[[0,0]],"add_reel":["A3","A1","A2"]})";
  // The page has two reels to add, so the third round is one too many. It must bring an error and
  // no further slide.
  const Task<> shown = Show(machine, round + "," + round + "," + round);
  struct Slide {
    double from, to, seconds;
  };
  std::vector<Slide> slides;
  double before = 0;
  // A slide begins with the first frame in which the board has moved and ends with the first in
  // which it hasn't. `before` is the place at the end of the last frame, so a slide's start is
  // where the board stood still.
  for (bool wasMoving = false; shown.IsRunning(); before = board.LocalPosition().x / canvasUnits) {
    Pass(1 / 60.);
    const double now = board.LocalPosition().x / canvasUnits;
    const bool isMoving = std::abs(now - before) > 1e-4;
    if (isMoving && !wasMoving) slides.push_back({before, now, 0});
    if (isMoving) slides.back() = {slides.back().from, now, slides.back().seconds + 1 / 60.};
    wasMoving = isMoving;
  }
  // Each added reel moves the board by 1.3 in half a second. The way back covers both, 2.6, in one
  // slide.
  const Slide expected[] = {{0, 1.3, 0.5}, {1.3, 2.6, 0.5}, {2.6, 0, 1}};
  ASSERT_EQ(slides.size(), 3u);
  for (int i = 0; i < 3; ++i) {
    EXPECT_NEAR(slides[i].from, expected[i].from, 0.01);
    EXPECT_NEAR(slides[i].to, expected[i].to, 0.01);
    EXPECT_NEAR(slides[i].seconds, expected[i].seconds, 0.05);
  }
  // Added reels have negative numbers, and -2 is the second one. Its first row is the A3 of
  // add_reel.
  EXPECT_EQ(machine.GetSymbol(-2, 0)->Name(), "A3");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("3 rounds for 2 added reels")));
}

TEST_F(RoundSlotsTest, AWinningRoundShowsAllItsLinesAndHeldReelsStayLit) {
  Slots& machine = OpenPage("StickyWins");
  const Task<> shown =
      Show(machine, R"({"sticky_symbols":[[0,0],[3,0]],"lines":{"3":[[0,0],[1,0]],"1":[[0,2],[1,2]]},
      "respin":[[],["A2","A1","A3"],[],[],[]]},{"sticky_symbols":[],"lines":{},"respin":[[],[],[],[],[]]})");
  ASSERT_TRUE(Comes("Drawn/3"));
  const double came = Time::Now();
  EXPECT_TRUE(Find("Drawn/1"));
  EXPECT_FALSE(Find("Drawn/2"));
  ASSERT_TRUE(Goes("Drawn/3"));
  EXPECT_NEAR(Time::Now() - came, 5, 0.1);
  Await(shown);
  std::string lit;
  for (int reel = 1; reel <= 5; ++reel) lit += Find(fmt::format("Held/{}", reel)) ? 'x' : '-';
  // Reels count from 0 in the result and from 1 in the objects, so 0 and 3 light Held/1 and
  // Held/4.
  EXPECT_EQ(lit, "x--x-");
  EXPECT_TRUE(Find("StickyWins/Machine/Lights"));
  // No time passes between this and the checks, so the lights have to go out within the call
  // itself.
  machine.StartSpin();
  EXPECT_FALSE(Find("Held/1"));
  EXPECT_FALSE(Find("StickyWins/Machine/Lights"));
}

}  // namespace

}  // namespace tidewheel::legacy
