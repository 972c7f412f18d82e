/*
 * Drives frames by hand or through RunUntil and checks the order of steps, the clocks and the
 * holding of virtual time. A step stays registered while its returned pointer is kept. Work posted
 * from another thread runs inside the loop, so the hold is released there and not on the sender's
 * thread.
 */
#include "engine/task/loop.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/task/waits.h"

namespace tidewheel {
namespace {

TEST(Loop, RunsItsPhasesInOrder) {
  Loop loop;
  std::string log;
  std::vector<std::unique_ptr<Loop::Step>> steps;
  // Added from last to first, so the order in the log must come from the phases; phase 0 comes
  // twice in this frame of 0.05 s.
  for (int phase = static_cast<int>(Phase::EndOfFrame); phase >= 0; --phase) {
    steps.push_back(loop.Add(static_cast<Phase>(phase), [&log, phase] { log += std::to_string(phase); }));
  }
  loop.Frame(0.05);
  EXPECT_EQ(log, "00123456789");
}

TEST(Loop, StepsMayGoAndFailWhileTheyRun) {
  Loop loop;
  std::string log;
  std::unique_ptr<Loop::Step> first, second, third, late;
  first = loop.Add(Phase::Update, [&, text = std::string("1 and a tail that needs memory of its own ")] {
    // Drops the running step and the next one. The text is still needed below, the added step runs
    // in this same frame, and the throw stops neither it nor the third.
    first = nullptr;
    second = nullptr;
    late = loop.Add(Phase::Update, [&] { log += "late "; });
    log += text;
    throw std::runtime_error("a fault in the first step");
  });
  second = loop.Add(Phase::Update, [&] { log += "2 "; });
  third = loop.Add(Phase::Update, [&] { log += "3 "; });
  loop.Frame(0.01);
  EXPECT_EQ(log, "1 and a tail that needs memory of its own 3 late ");
  log.clear();
  loop.Frame(0.01);
  EXPECT_EQ(log, "3 late ");
}

TEST(Loop, GameTimeFollowsItsScaleAndSkipsPauses) {
  Loop loop;
  struct {
    double scale, seconds, now, real;
  } frames[] = {{1, 0.1, 0.1, 0.1}, {0, 0.1, 0.1, 0.2}, {100, 0.1, 10.1, 0.3}, {1, 60, 10.1 + 1.0 / 3, 60.3}};
  // Game time reaches 0.1, stands still at scale 0, gains 100 * 0.1 = 10, then gains just a third
  // of a second from the 60-second frame, which real time takes whole.
  for (auto& frame : frames) {
    Time::SetScale(frame.scale);
    loop.Frame(frame.seconds);
    EXPECT_NEAR(Time::Now(), frame.now, 1e-9);
    EXPECT_NEAR(Time::Real(), frame.real, 1e-9);
    EXPECT_NEAR(Time::Fixed(), Time::Now(), Time::FixedStep());
  }
  EXPECT_EQ(Time::Frame(), 4);
}

TEST(Loop, VirtualClockStandsStillWhileAnAnswerIsAwaited) {
  Loop loop;
  auto hold = std::make_unique<Loop::Hold>();
  std::thread server([&] { loop.Post([&] { hold = nullptr; }); });
  EXPECT_TRUE(loop.RunUntil([&] { return !hold; }, 1));
  EXPECT_EQ(Time::Real(), 0);
  server.join();
  EXPECT_FALSE(loop.RunUntil([] { return false; }, 100));
  EXPECT_NEAR(Time::Now(), 100, 1e-6);

  // A server that answers after two seconds of game time.
  hold = std::make_unique<Loop::Hold>();
  auto answer = [](std::unique_ptr<Loop::Hold>& hold) -> Task<> {
    // Lets the clock run although the hold still exists; without it the two seconds awaited next
    // would not pass.
    Loop::Unhold late;
    co_await Seconds(2);
    hold = nullptr;
  };
  loop.Post([&] { answer(hold).Forget(); });
  EXPECT_TRUE(loop.RunUntil([&] { return !hold; }, 10));
  EXPECT_NEAR(Time::Now(), 102, 1e-6);
  EXPECT_FALSE(loop.IsHeld());
}

}  // namespace
}  // namespace tidewheel
