/*
 * Starts coroutines that log once per frame and checks how stopping them takes effect. Start runs
 * a routine up to its first wait before it returns, so a name is logged before any frame. A stop
 * takes effect at a wait, so a routine that is running goes on to its next one.
 */
#include "engine/task/routines.h"

#include <gtest/gtest.h>

#include "engine/task/waits.h"

namespace tidewheel {
namespace {

struct Wheel : Scoped {
  std::string log;
  Routines routines;

  Task<> Start(const char* name) {
    return routines.Start({*this, [this, name] { return TurnAsync(name); }}, name);
  }
  Task<> TurnAsync(const char* name) {
    for (;;) {
      log += name;
      co_await NextFrame();
    }
  }
};

TEST(Routines, StopByHandleByNameOrAllAtOnce) {
  Loop loop;
  Wheel wheel;
  Task<> a = wheel.Start("a");
  wheel.Start("b").Forget();
  wheel.Start("b").Forget();
  wheel.Start("c").Forget();
  // Each entry is what was logged since the step before: the starts give the first abbc and a
  // frame the second; then a is cancelled, both b's go by their shared name, and c goes with
  // StopAll.
  const char* expected[] = {"abbc", "abbc", "bbc", "c", ""};
  for (int step = 0; step < 5; ++step) {
    EXPECT_EQ(wheel.log, expected[step]) << step;
    wheel.log.clear();
    if (step == 1) a.Cancel();
    if (step == 2) wheel.routines.Stop("b");
    if (step == 3) wheel.routines.StopAll();
    loop.Frame(0.01);
  }
  wheel.Start("d").Forget();
  loop.Frame(0.01);
  EXPECT_EQ(wheel.log, "dd");
  wheel.EndScope();
}

TEST(Routines, OneThatStopsItselfGoesOnToItsNextWait) {
  Loop loop;
  for (int frames : {0, 1}) {
    Wheel wheel;
    Task<> routine = wheel.routines.Start({wheel, [&]() -> Task<> {
                                             if (frames > 0) co_await Frames(frames);
                                             // With frames at 0 this runs inside Start, before the
                                             // caller has the task; with 1 it runs inside the
                                             // loop.
                                             wheel.routines.StopAll();
                                             wheel.log += "hidden";
                                             co_await NextFrame();
                                             wheel.log += "never";
                                           }});
    loop.Advance(0.1);
    EXPECT_EQ(wheel.log, "hidden");
    EXPECT_EQ(routine.Status(), TaskStatus::Cancelled);
  }
}

TEST(Routines, StoppedOneLeavesTheRoutineThatItAwaitsAlone) {
  Loop loop;
  Wheel wheel;
  // The inner routine is started through the same Routines, so it stands on its own, and stopping
  // the outer gives up only the wait.
  wheel.routines.Start({wheel, [&]() -> Task<> { co_await wheel.Start("inner "); }}, "outer").Forget();
  wheel.routines.Stop("outer");
  loop.Frame(0.01);
  EXPECT_EQ(wheel.log, "inner inner ");
  wheel.routines.StopAll();
  loop.Frame(0.01);
  EXPECT_EQ(wheel.log, "inner inner ");
}

}  // namespace
}  // namespace tidewheel
