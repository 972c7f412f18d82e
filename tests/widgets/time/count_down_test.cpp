/*
 * Checks a countdown over a given number of seconds and one that follows the server's clock.
 * Labels show what is left, and completed counts how often the end was told. Time moves only when
 * a test advances the loop or sets the clock, so the checks can stand close to the moment when a
 * second changes.
 */
#include "widgets/time/count_down.h"

#include "core/time/server_time.h"
#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using testing::ElementsAre;

class CountDownTest : public WidgetsTest {
 protected:
  // With a second for each entry: what the label says then.
  std::vector<std::string> Watch(int seconds) {
    std::vector<std::string> shown;
    for (int i = 0; i < seconds; ++i) {
      // Reads before it waits, so the first entry is what the label says before time has passed.
      shown.push_back(Get<Text>("Left").GetText());
      loop.Advance(1);
    }
    return shown;
  }
  int completed = 0;
};

TEST_F(CountDownTest, CountsItsSecondsOnce) {
  Load(
      Box("View", {0, 0, 10, 10},
          R"(,"widgets.CountDownView":{"seconds":3,"_countDownOnStart":true,"leftSeconds":"Left.SetLeftSeconds"})") +
      "," + Box("Left", {0, 0, 10, 10}, R"(,"Text":{},"widgets.CountDownTextView":{"text":"."})"));
  auto& view = Get<CountDownView>("View");
  std::vector<float> parts;
  view.LeftPercent().Subscribe([&](float part) { parts.push_back(part * 3); }).EndWith(all);
  view.Completed().Subscribe([&] { ++completed; }).EndWith(all);
  EXPECT_THAT(Watch(2), ElementsAre("3", "2"));
  view.StartCountDown();
  EXPECT_THAT(Watch(2), ElementsAre("3", "2"));
  loop.Advance(0.9);
  EXPECT_EQ(Get<Text>("Left").GetText(), "1");
  EXPECT_EQ(completed, 0);
  loop.Advance(0.15);
  EXPECT_EQ(completed, 1);
  loop.Advance(5);
  EXPECT_EQ(completed, 1);
  // The shares are multiplied by 3 to give seconds. The subscription came after the start and
  // missed the first 3; the restart tells 3 again, and zero is not told.
  EXPECT_THAT(parts, ElementsAre(2, 1, 3, 2, 1));
}

TEST_F(CountDownTest, FollowsTheServersClock) {
  Load(Box(
      "Left", {0, 0, 10, 10},
      R"(,"Image":{"kind":"Filled"},"Text":{},"widgets.RemainTimeObserver":{"_countDownTxt":".","_progressImg":"."})"));
  auto& observer = Get<RemainTimeObserver>("Left");
  auto done = [this] { ++completed; };
  observer.SetObserverTimeWithDescription(10, done).EndWith(all);
  EXPECT_EQ(Get<Text>("Left").GetText(), "Closes in 10 s");
  core::ServerTime& clock = core::Utils::ServerTime();
  clock.Set(clock.Now() + 6);
  // The jump of the clock reaches the label at once, without a frame: 10 - 6 = 4.
  EXPECT_EQ(Get<Text>("Left").GetText(), "Closes in 4 s");
  EXPECT_FLOAT_EQ(Get<Image>("Left").GetFillAmount(), 0.4f);
  loop.Advance(4.1);
  EXPECT_EQ(completed, 1);
  // The end leaves the last text standing.
  EXPECT_EQ(Get<Text>("Left").GetText(), "Closes in 1 s");

  // With nothing left to wait for, the callback runs within the call.
  observer.SetObserverTime(0, done).EndWith(all);
  EXPECT_EQ(completed, 2);
  { Subscription stopped = observer.SetObserverTime(2, done); }
  loop.Advance(3);
  EXPECT_EQ(completed, 2);
  // The subscription ended with its block, so the label stopped at its first text and nothing was
  // called.
  EXPECT_EQ(Get<Text>("Left").GetText(), "2");
}

}  // namespace
}  // namespace tidewheel::widgets
