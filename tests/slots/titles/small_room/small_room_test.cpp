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
  EXPECT_EQ(Coins(), 9'900);
  EXPECT_TRUE(spins.CanStop().Current());
  ASSERT_TRUE(Until([&] { return !spins.IsSpinning().Current(); }, 5));
  Pass(3);
  EXPECT_TRUE(Shows("250"));
  EXPECT_EQ(Coins(), 10'150);
  EXPECT_THAT(Calls("confirm"), ElementsAre(HasSubstr(R"("bets":"[100]")")));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace tidewheel::small_room
