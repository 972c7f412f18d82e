#include "slots/framework/auto_spin_manager.h"
#include "tests/slots/framework/game.h"

namespace tidewheel::slots {
namespace {

constexpr const char* ended = R"({"id":4,"events":[{"type":"bet_finish"}]})";

TEST_F(SlotsTest, OneBetAtATime) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  auto& manager = Get<GameManager>();
  int completed = 0;
  manager.BetAllEventRunCompleted().Subscribe([&] { ++completed; }).EndWith(*this);
  listener.canStart = false;
  EXPECT_FALSE(manager.StartBet());
  listener.canStart = true;
  EXPECT_TRUE(manager.StartBet());
  EXPECT_TRUE(manager.StartBet());
  EXPECT_TRUE(manager.IsBetting().Current());
  services.loop.Advance(1);
  EXPECT_EQ(Log(), "shows 4, refused, pays, spins, stands, finish");
  EXPECT_FALSE(manager.IsBetting().Current());
  EXPECT_EQ(completed, 1);
}

// Whatever was won or bought is played, in whatever order it comes.
TEST_F(SlotsTest, ABetGoesOnWithAllThatItBrings) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"}],"game":{"freespins":2}},
                   {"id":6,"events":[{"type":"spin"}],"game":{"freespins":1,"free_played":1}},
                   {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}],"game":{"freespins":0}},
                   {"id":8,"events":[{"type":"spin"}],"game":{"freespins":1}},
                   {"id":9,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  listener.onFinish = [this] { Play(R"([{"type":"result","data":{"paid_re_spin":true}}])"); };
  Get<GameManager>().StartBet();
  services.loop.Advance(10);
  EXPECT_EQ(Log(), "shows 4, pays, spins, stands, spins, spins, finish, pays, spins, stands, spins, finish");
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

TEST_F(SlotsTest, FreeSpinsGoOnWhereTheyWere) {
  Enter(R"({"id":4,"game":{"freespins":1,"free_played":2}})",
        R"([{"id":5,"win":1000000,"events":[{"type":"spin"},{"type":"bet_finish"}]}])", 300, 700);
  EXPECT_TRUE(Get<GameManager>().IsBetting().Current());
  network.isReachable = false;
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "shows 4");
  network.isReachable = true;
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "spins, finish");
  EXPECT_EQ(Get<GameDataSource>().PendingWin(), 1000);
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

TEST_F(SlotsTest, AFailureEndsItsBetAndNotTheGame) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  auto& manager = Get<GameManager>();
  reels.fails = true;
  Get<AutoSpinManager>().EnableAutoSpin(10);
  services.loop.Advance(1);
  EXPECT_FALSE(manager.IsBetting().Current());
  EXPECT_EQ(Log(), "shows 4, pays, is paid back");
  EXPECT_FALSE(Get<AutoSpinManager>().IsEnable());
  reels.fails = false;
  EXPECT_TRUE(manager.StartBet());
  services.loop.Advance(1);
  EXPECT_EQ(Get<GameDataSource>().SpinResult().Id(), 5);
}

TEST_F(SlotsTest, ABrokenResultIsSettledAllTheSame) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"is":"broken"},{"type":"bet_finish"}]}])");
  Get<GameManager>().StartBet();
  services.loop.Advance(1);
  EXPECT_EQ(Log(), "shows 4, pays, spins, stands, finish");
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

TEST_F(SlotsTest, AutoSpinStartsSoManyBets) {
  std::string batch = "[";
  for (int id = 5; id < 25; ++id) {
    batch += fmt::format(R"({}{{"id":{},"events":[{{"type":"spin"}},{{"type":"bet_finish"}}]}})",
                         id == 5 ? "" : ",", id);
  }
  Enter(ended, (batch + "]").c_str());
  auto& manager = Get<AutoSpinManager>();
  auto last = [this] { return Get<GameDataSource>().SpinResult().Id(); };
  reels.canSpin.Set(false);
  manager.EnableAutoSpin(10);
  manager.DisableAutoSpin();
  manager.EnableAutoSpin(3);
  reels.canSpin.Set(true);
  services.loop.Advance(10);
  EXPECT_EQ(last(), 7);
  EXPECT_FALSE(manager.IsEnable());

  manager.EnableAutoSpin(-1);
  services.loop.Advance(2.2);
  listener.canStart = false;
  services.loop.Advance(2);
  EXPECT_FALSE(manager.IsEnable());
  EXPECT_GT(last(), 9);
}

}  // namespace
}  // namespace tidewheel::slots
