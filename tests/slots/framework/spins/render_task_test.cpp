/*
 * Checks how render tasks, the steps in which a spin is shown, take to being sped up: some end at
 * once, some run faster and some take no notice. A task is made, its Render is started, and
 * SpeedUp is called while the loop moves time on. Speeding up may change the global time scale, so
 * the tests also check that it is 1 again afterwards.
 */
#include "slots/framework/spins/render_task.h"

#include <gtest/gtest.h>

#include "engine/task/loop.h"
#include "engine/task/waits.h"
#include "engine/tween/sequence.h"
#include "engine/tween/tweens.h"

namespace tidewheel::slots {
namespace {

class RenderTaskTest : public testing::Test, public Scoped {
 protected:
  // How long it takes when it is sped up after 0.5 s.
  double Length(RenderTaskRef task) {
    // Real time is measured, because a task that changes the time scale changes the pace of
    // Time::Now as well.
    double begun = Time::Real();
    Task<> shown = task->Render();
    loop.Advance(0.5);
    task->SpeedUp();
    loop.RunUntil([&] { return !shown.IsRunning(); }, 100);
    EXPECT_EQ(Time::Scale(), 1);
    return Time::Real() - begun;
  }

  Loop loop;
  Tweens tweens{loop};
};

TEST_F(RenderTaskTest, EachIsSpedUpInItsWay) {
  using namespace render_task;
  auto wait = [] { return Seconds(4); };
  int called = 0;
  // Completing the sequence early must still run its callback, which is counted here.
  auto sequence = [&] { return MakeSequence().Wait(2).Append([&] { ++called; }); };
  // Time scale: 0.5 seconds pass at normal speed, and the other 3.5 take 0.5 at scale 7, so 1 in
  // all. Side by side: the delay is cut short, but the plain wait holds the whole until 4.
  struct {
    const char* name;
    std::function<RenderTaskRef()> make;  // its time begins then
    double length;
  } cases[] = {
      {"plain", [&] { return Create(wait); }, 4},
      {"delay", [] { return Delay(2); }, 0.5},
      {"fixed delay", [] { return DelayNoSpeedUp(2); }, 2},
      {"completed", [&] { return CreateSpeedUpByComplete(sequence()); }, 0.5},
      {"time scale", [&] { return CreateSpeedUpByTimescale(wait, 7); }, 1},
      {"side by side",
       [&] {
         return std::make_shared<JoinRenderTask>(std::vector{Delay(3), Create(wait)});
       },
       4},
  };
  for (auto& c : cases) EXPECT_NEAR(Length(c.make()), c.length, 0.05) << c.name;
  EXPECT_EQ(called, 1);
}

// Each step is made when its turn comes, and only that one is sped up.
TEST_F(RenderTaskTest, StepsFollowOneAnother) {
  std::vector<double> made;
  auto step = [&]() -> RenderTaskRef {
    made.push_back(Time::Now());
    // The second step gives no task and is passed over.
    return made.size() == 2 ? nullptr : render_task::Delay(2);
  };
  auto sequence =
      std::make_shared<SequenceRenderTask>(std::vector<SequenceRenderTask::Step>{step, step, step});
  // Nothing is shown yet, so this must not shorten the first step.
  sequence->SpeedUp();
  Task<> shown = sequence->Render();
  loop.Advance(1);
  // This ends the first step at 1. The third is made right then and keeps its full 2 seconds: it
  // still runs at 2.9 and is done at 3.2.
  sequence->SpeedUp();
  loop.Advance(1.9);
  EXPECT_TRUE(shown.IsRunning());
  loop.Advance(0.3);
  EXPECT_EQ(shown.Status(), TaskStatus::Done);
  ASSERT_EQ(made.size(), 3);
  EXPECT_NEAR(made[2], 1, 0.05);
}

TEST_F(RenderTaskTest, AFailureLeavesNothingBehind) {
  auto task = render_task::CreateSpeedUpByTimescale(
      []() -> Task<> {
        co_await Seconds(1);
        throw std::runtime_error("broken");
      },
      5);
  Task<> shown = task->Render();
  task->SpeedUp();
  EXPECT_EQ(Time::Scale(), 5);
  loop.Advance(1);
  EXPECT_EQ(shown.Status(), TaskStatus::Failed);
  shown.Failure();
  // A task that has failed must not raise the time scale again, as nothing would be left to set it
  // back.
  task->SpeedUp();
  EXPECT_EQ(Time::Scale(), 1);
}

}  // namespace
}  // namespace tidewheel::slots
