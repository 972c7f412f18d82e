/*
 * Steps a loop by hand and compares what the timer streams delivered with what scaled game time
 * and real time call for. Subscribers write to locals captured by reference, which the
 * expectations read between steps. Game time follows the scale, and real time ignores it.
 */
#include "engine/stream/timers.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/task/waits.h"

namespace tidewheel {
namespace {

TEST(Timers, FollowTheirClock) {
  Loop loop;
  std::string log;
  auto write = [&](const char* who) { return [&log, who] { log += who; }; };
  auto after = After(1).Subscribe(write("a"), write(". "));
  auto afterReal = AfterReal(1).Subscribe(write("A"), write(". "));
  auto every = Every(1).Subscribe(write("e "));
  auto everyReal = EveryReal(1).Subscribe(write("E "));
  Time::SetScale(0.5);
  // At scale 0.5 this is half a game second, so After(1) and Every(1) first fire in the second
  // Advance.
  loop.Advance(1);
  EXPECT_EQ(log, "A. E ");
  loop.Advance(1);
  EXPECT_EQ(log, "A. E a. e E ");
}

// Frames that don't divide the period make single ticks late, never the clock.
TEST(Timers, KeepTime) {
  Loop loop;
  int64_t last = -1;
  auto every = EveryReal(1).Subscribe([&](int64_t count) { last = count; });
  while (Time::Real() < 600.5) loop.Frame(0.07);
  EXPECT_EQ(last, 599);
  // Thirty periods pass in one frame, but the count rises by one.
  loop.Frame(30);
  EXPECT_EQ(last, 600);
  loop.Frame(0.07);
  EXPECT_EQ(last, 600);
}

TEST(Timers, EndInsideTheirNotice) {
  Loop loop;
  int frames = 0, taken = 0;
  Subscription subscription;
  subscription = EveryFrame().Subscribe([&] {
    if (++frames == 3) subscription.End();
  });
  EveryFrame().Take(2).Subscribe([&] { ++taken; }).EndWith(Scope::Root());
  loop.Advance(1);
  EXPECT_EQ(frames, 3);
  EXPECT_EQ(taken, 2);
  EXPECT_EQ(Subscription::Count(), 0);
}

}  // namespace
}  // namespace tidewheel
