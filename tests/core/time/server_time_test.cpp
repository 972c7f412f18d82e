#include "core/time/server_time.h"

#include <gmock/gmock.h>

#include "tests/core/services.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;

TEST(ServerTime, CountsRealSeconds) {
  Services services({.now = 1'600'000'000});
  ServerTime& clock = Utils::ServerTime();
  EXPECT_EQ(clock.Now(), 1'600'000'000);
  services.loop.Advance(0.4);

  clock.Set(1'700'000'000);
  Time::SetScale(0);
  services.loop.Advance(2.7);
  EXPECT_EQ(clock.Now(), 1'700'000'002);
  EXPECT_EQ(clock.Left(1'700'000'010), 8);

  services.loop.Frame(3600);  // the app was in the background
  EXPECT_EQ(clock.Now(), 1'700'003'602);
}

TEST(ServerTime, IsInjectedToo) {
  Services services;
  Container app(&Utils::Services());
  EXPECT_EQ(&app.Get<ServerTime>(), &Utils::ServerTime());
}

// At no frame rate does a rounding error make a second appear late.
TEST(ServerTime, KeepsTime) {
  for (double frame : {1 / 60., 1 / 50., 0.1, 1 / 3.}) {
    Services services;
    services.loop.Frame(0.1);
    Utils::ServerTime().Set(0);
    double start = Time::Real();
    while (Time::Real() < start + 100) {
      services.loop.Frame(frame);
      ASSERT_NEAR(Utils::ServerTime().Now(), Time::Real() - start, 1 + 1e-6);
    }
  }
}

// A clock that was set by a slow answer is late by no more than that took.
TEST(ServerTime, CatchesUpWithWhatTheServerNamesNext) {
  struct {
    int64_t delay, named, now;
  } cases[] = {{0, 1005, 1000}, {8, 1005, 1005}, {8, 990, 1000}, {8, 5000, 1008}};
  for (auto& c : cases) {
    Services services;
    ServerTime& clock = Utils::ServerTime();
    clock.Set(1000);
    clock.SetLongestDelay(c.delay);
    clock.CatchUp(c.named);
    EXPECT_EQ(clock.Now(), c.now) << c.delay << ' ' << c.named;
    clock.CatchUp(5000);
    EXPECT_EQ(clock.Now(), 1000 + c.delay);
  }
}

TEST(ServerTime, CountDown) {
  Services services;
  ServerTime& clock = Utils::ServerTime();
  std::vector<int64_t> left;
  bool completed = false;
  auto countDown = [&](int64_t end) {
    return clock.ObserveCountDown(end).Subscribe([&](int64_t value) { left.push_back(value); },
                                                 [&] { completed = true; });
  };
  auto running = countDown(3);
  clock.Set(0);  // the same time again is no news
  services.loop.Advance(1.5);
  clock.Set(0);  // the server has set us back
  services.loop.Advance(5);
  EXPECT_THAT(left, ElementsAre(3, 2, 3, 2, 1));
  EXPECT_TRUE(completed);

  left.clear(), completed = false;
  auto over = countDown(clock.Now());
  EXPECT_TRUE(completed);
  EXPECT_THAT(left, ElementsAre());
}

}  // namespace
}  // namespace tidewheel::core
