/*
 * Plays the slot machine of a room with seats against the scripted server: what it deals next is
 * set under the session's key, and SpinManagerV2 is then told to spin. Nobody can spin before
 * sitting down, so both tests tap a seat and wait for CanSpin. They follow coins and announcements
 * until the reels have come to rest.
 */
#include <fmt/core.h>

#include "server/server.h"
#include "slots/room/current_player_controller.h"
#include "slots/small_spin/spin_manager_v2.h"
#include "tests/whole_game.h"

namespace tidewheel::small_room {
namespace {

using namespace testing;
using SmallRoomTest = WholeGameTest;

TEST_F(SmallRoomTest, OnlyWhoSitsCanSpinAndTheReelsStopByThemselves) {
  SignIn();
  Do(R"({"do":"server","kept":"player","set":{"balance":{"coin":10000,"gem":0,"chip":0}}})");
  // Signs in again so that the game takes up the balance that was just set.
  SignIn();
  Enter("clover_hill");
  ASSERT_TRUE(Comes("Farmer"));
  Do(R"({"do":"server","kept":"sessions/s51","set":{"next":{"win":2500000,"free_spins":0,
      "result":[["ace","hen","king"],["cow","hen","ace"],["king","hen","queen"]],"lines":[[[0,1],[1,1],[2,1]]]}}})");
  auto& spins = Get<slots::SpinManagerV2>();
  spins.Spin();
  EXPECT_FALSE(spins.IsSpinning().Current());

  Tap("Seat3/Sit/Button");
  ASSERT_TRUE(Until([&] { return spins.CanSpin.Current(); }));
  spins.Spin();
  Pass(2.8);
  // The bet of 100 is taken at once, while the win of 250 is added only after the stop: 10,000 -
  // 100 + 250 = 10,150.
  EXPECT_EQ(Coins(), 9'900);
  EXPECT_TRUE(spins.CanStop().Current());
  ASSERT_TRUE(Until([&] { return !spins.IsSpinning().Current(); }, 5));
  Pass(3);
  EXPECT_TRUE(Shows("250"));
  EXPECT_EQ(Coins(), 10'150);
  // Exactly one call: the spin tried without a seat has sent nothing.
  EXPECT_THAT(Calls("confirm"), ElementsAre(HasSubstr(R"("bets":"[100]")")));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(SmallRoomTest, FreeSpinsAreAnnouncedAndSummedUp) {
  SignIn();
  Enter("clover_hill");
  Tap("Seat3/Sit/Button");
  auto& spins = Get<slots::SpinManagerV2>();
  ASSERT_TRUE(Until([&] { return spins.CanSpin.Current(); }));
  // The result must be set before Spin asks for it. Stop follows directly to shorten the wait.
  auto next = [&](int freeSpins, int win) {
    Do(fmt::format(
        R"({{"do":"server","kept":"sessions/s51","set":{{"next":{{"win":{},"free_spins":{},"lines":[],
        "result":[["ace","hen","king"],["cow","hen","ace"],["king","hen","queen"]]}}}}}})",
        win, freeSpins));
    spins.Spin();
    spins.Stop();
  };
  next(2, 0);
  ASSERT_TRUE(Comes("FreeSpinBegin"));
  EXPECT_TRUE(Shows("2"));
  for (int played = 0; played < 2; ++played) {
    ASSERT_TRUE(Until([&] { return !spins.IsSpinning().Current() && spins.IsFreeSpin().Current(); }));
    EXPECT_FALSE(Find("FreeSpinBegin") || Find("FreeSpinEnd"));
    next(0, 2'500'000);
  }
  ASSERT_TRUE(Comes("FreeSpinEnd"));
  // Two free spins with 250 each.
  EXPECT_TRUE(Until([&] { return Shows("500"); }, 5));
  ASSERT_TRUE(Until([&] { return !spins.IsSpinning().Current(); }));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace tidewheel::small_room
