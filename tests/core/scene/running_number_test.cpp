/*
 * Lets numbers run in a label and checks how long they take, how the result is written and which
 * of several running at once has the last word. Play drives the loop until a tween is no longer
 * active and returns the seconds that took.
 */
#include "core/scene/running_number.h"

#include "core/scene/sequences.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

class RunningNumberTest : public CoreTest {
 protected:
  RunningNumberTest() {
    Load(Box("Coins", {0, 0, 100, 100}, R"(,"Text":{"text":"0"})"));
    label = Get<Text>("Coins");
  }
  // Seconds until it has ended.
  double Play(const Tween& tween) {
    double begun = Time::Now();
    // Fails if the tween is still active after 10 seconds.
    EXPECT_TRUE(loop.RunUntil([&] { return !tween.IsActive(); }, 10));
    return Time::Now() - begun;
  }

  Ref<Text> label;
};

TEST_F(RunningNumberTest, TakesItsTime) {
  struct {
    int64_t amount;
    std::optional<double> given;
    double seconds;
    const char* text;
  } cases[] = {
      {5'000'000, {}, 2.23, "5,000,000"},
      {0, {}, 2.23, "0"},
      {500, {}, 1, "500"},
      {500, 3, 0, "500"},
      {499, 0.5, 0.5, "499"},
      {-5'000, 0, 0, "-5,000"},
  };
  // The rows build on each other, since a number starts from the one shown before. The second runs
  // from 5,000,000 back to 0, and the fourth takes no time despite the 3 given, as 500 is there
  // already.
  for (auto& c : cases) {
    EXPECT_NEAR(Play(RenderRunningNumber(label, c.amount, c.given)), c.seconds, 0.04) << c.amount;
    EXPECT_EQ(label->GetText(), c.text);
  }
  // A text that is no number must not hinder the next run.
  label->SetText("Balance");
  Play(TwThousandNumber(label, 1'500, 1));
  EXPECT_EQ(label->GetText(), "1,500");
  Play(TwNumber(label, 1'600, 1, 1'000));
  EXPECT_EQ(label->GetText(), "1600");
}

// A small change that comes during a large one ends first, and must stay.
TEST_F(RunningNumberTest, TheLatestWins) {
  RenderRunningNumber(label, 1'000'000'000);
  loop.Advance(0.5);
  RenderRunningNumber(label, 100, 0.5);
  loop.Advance(5);
  EXPECT_EQ(label->GetText(), "100");

  // Steps of one sequence are no rivals.
  MakeSequence().Append(TwThousandNumber(label, 200, 1)).Append(TwThousandNumber(label, 300, 1));
  // The first step has just ended; the 1.1 seconds below leave some room for the second.
  loop.Advance(1);
  EXPECT_EQ(label->GetText(), "200");
  loop.Advance(1.1);
  EXPECT_EQ(label->GetText(), "300");

  RenderRunningNumber(label, 1'000);
  loop.Advance(0.3);
  // The label goes while its number still runs, and the frames after that must cope without it.
  Find("Coins").DestroyNow();
  loop.Advance(1);
}

}  // namespace
}  // namespace tidewheel::core
