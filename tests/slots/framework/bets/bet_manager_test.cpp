/*
 * Follows a bet from the tap to the confirmation: when it is paid, which amount counts, and which
 * limits refuse it. Each test seats the player with a balance and a list of results, acts through
 * GameManager or BetManager, and reads the balance, the confirmations or the dialog.
 */
#include "slots/framework/bets/bet_manager.h"

#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

TEST_F(BarsTest, ABetIsPaidOnceAndItsWinComesBack) {
  SitDown(R"("coin":15000)", R"([{"id":5,"win":2500000,"events":[{"type":"spin"},{"type":"bet_finish"}]},
                                 {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}]}, {"id":6}])");
  auto& manager = Of<GameManager>();
  EXPECT_TRUE(manager.StartBet());
  // A second start during a bet also returns true but takes no money: 15,000 - 10,000 leaves
  // 5,000.
  EXPECT_TRUE(manager.StartBet());
  EXPECT_EQ(Coins(), 5'000);
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  // A win is counted in hundredths of a coin: 2,500,000 brings 25,000, on top of the 5,000 left.
  EXPECT_EQ(Coins(), 30'000);
  EXPECT_THAT(session.confirmed, testing::ElementsAre(R"([{"id":5,"bet":10000}] 7)"));
  EXPECT_TRUE(manager.StartBet());
}

TEST_F(BarsTest, AWholeBetIsPlayedAtItsOwnAmount) {
  SitDown(R"("coin":1000000)", R"([{"id":5,"events":[{"type":"spin"}],"game":{"freespins":1}},
                                   {"id":6,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  Of<GameManager>().StartBet();
  loop.Advance(0.1);
  // Comes in the middle of the bet: result 5 has no bet_finish, so the round goes on with result
  // 6. Both are confirmed at 10000, and the new 20000 holds from the next bet on.
  Run(R"({"type":"initialize_bet","bets":[20000,50000],"bet_index":0})");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_THAT(session.confirmed, testing::ElementsAre(testing::HasSubstr(R"("id":5,"bet":10000)"),
                                                      testing::HasSubstr(R"("id":6,"bet":10000)")));
  EXPECT_EQ(Of<BetManager>().Bet(), 20'000);
}

// Only the lowest bet of coins may take all that he has. Others are at most a twentieth of it.
TEST_F(BarsTest, TheLimitsOfABet) {
  // The pairs lie on both sides of each limit. One step up the bet is 20,000, which needs 20 times
  // that, 400,000. Chips need 200,000 even for the lowest bet of 10,000, while 10,000 coins are
  // enough for it.
  struct {
    const char *currency, *balance;
    int steps;
    const char* told;  // none: the bet is played
  } cases[] = {
      {"coin", R"("coin":10000)", 0, nullptr},      {"coin", R"("coin":9999)", 0, "Out of coins"},
      {"coin", R"("coin":399999)", 1, "A big bet"}, {"coin", R"("coin":400000)", 1, nullptr},
      {"chip", R"("chip":199999)", 0, "A big bet"}, {"chip", R"("chip":200000)", 0, nullptr},
      {"gem", R"("gem":200000)", 0, nullptr},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(fmt::format("{} {}", each.balance, each.steps));
    SitDown(each.balance, "[]", each.currency);
    for (int i = 0; i < each.steps; ++i) Of<BetManager>().IncreaseBet();
    EXPECT_EQ(Of<BetManager>().IsValidBet().Current(), each.told == nullptr);
    if (!each.told) continue;
    auto bar = MakeOwned<Scoped>();  // it goes when he turns his phone; what he is asked stays
    {
      // Makes the bar's scope the current one while StartBet asks its question. The scope then
      // ends with the bar, and the question must outlive it.
      const Scope::Enter own(bar->GetScope());
      EXPECT_FALSE(Of<GameManager>().StartBet());
    }
    bar = {};
    loop.Frame(0.01);
    ASSERT_TRUE(Until([&] { return Shows(each.told); }));
  }
}

TEST_F(BarsTest, ANewLevelOpensTheNextBet) {
  SitDown(R"("coin":10000000)", "[]");
  auto& bet = Of<BetManager>();
  EXPECT_FALSE(bet.DecreaseBet());
  // Goes to the highest bet that the level allows, 20,000, and not to the 50,000 at the end of the
  // list.
  EXPECT_TRUE(bet.SetMaxBet());
  EXPECT_EQ(bet.Bet(), 20'000);
  EXPECT_FALSE(bet.IncreaseBet());
  Run(R"({"type":"sync_level_values","level":2,"level_config":[{"max_bet":50000}]})");
  EXPECT_TRUE(bet.IncreaseBet());
  EXPECT_EQ(bet.Bet(), 50'000);

  // The server may still set a bet that is too high for him.
  Run(R"({"type":"initialize_bet","bets":[10000,60000],"bet_index":1})");
  // The bet is now 60,000, above the 50,000 of level 2. It is refused when he plays, with a
  // reason, although the server chose it.
  EXPECT_FALSE(Of<GameManager>().StartBet());
  EXPECT_TRUE(Until([&] { return Shows("At your level, bets go up to 50K. Keep playing to raise it!"); }));
}

}  // namespace
}  // namespace tidewheel::slots
