/*
 * Plays bets with the bars around the game in place and checks what they bring to the player's
 * experience and balance, and what he is asked when the server is out of reach. Each round sits
 * down anew, sends server events through Run and waits for the bet to end.
 */
#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

TEST_F(BarsTest, EachBetIsExperience) {
  struct {
    const char* currency;
    float percent;
  } cases[] = {{"coin", 0.1f}, {"gem", 0.15f}, {"chip", 0.05f}, {"box", 0}};
  // A bet of 10000 against the 100000 for the next level gives 0.1 for coins; the ratios make it
  // 15000 for gems and 5000 for chips, and the last currency earns nothing.
  for (auto& each : cases) {
    SitDown(fmt::format(R"("{}":1000000)", each.currency),
            R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])", each.currency);
    Run(R"({"type":"sync_game_common_config","gem_bet_exp_ratio":1.5,"chip_bet_exp_ratio":0.5})");
    Run(R"({"type":"sync_level_values","level":1,"level_config":[{"level_up_exp":100000,"max_bet":20000}]})");
    EXPECT_TRUE(Of<GameManager>().StartBet());
    ASSERT_TRUE(Until([this] { return !IsBetting(); }));
    EXPECT_FLOAT_EQ(Get<account::CurrentUserLevelExp>().ExpPercentage(), each.percent) << each.currency;
  }
}

// A friend gives him 500 coins, and the server tells that at once: before or after it has booked the bet.
TEST_F(BarsTest, AWinIsThereOnceWhateverIsToldWhileItIsConfirmed) {
  // The bet is 10000 and the win 25 times that. The three balances are the one before the bet, the
  // one with the bet taken and the one with the win added, each with the gift of 500.
  for (int64_t told : {1'000'500, 990'500, 1'240'500}) {
    SitDown(R"("coin":1000000)",
            R"([{"id":5,"win":25000000,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
    EXPECT_TRUE(Of<GameManager>().StartBet());
    Run(fmt::format(R"({{"type":"sync_balance","coin":{}}})", told));
    ASSERT_TRUE(Until([this] { return !IsBetting(); }));
    EXPECT_EQ(Coins(), 1'240'500) << told;
  }
}

// Who wants to go while the server can't be reached is asked again.
TEST_F(BarsTest, TriesAgainOrLeaves) {
  SitDown(R"("coin":1000000)", "[]");
  auto& session = Of<net::GameSyncService>();
  Task<bool> answer = session.AskRetryOrLeave(), another = session.AskRetryOrLeave();
  // Neither tap on Leave settles the question; Retry does, and both callers get true.
  for (const char* choice : {"Leave", "Leave", "Retry"}) {
    ASSERT_TRUE(Until([&] { return Shows(choice); }));
    loop.Advance(1);
    EXPECT_TRUE(answer.IsRunning());
    TapText(choice);
    loop.Advance(1);
  }
  EXPECT_TRUE(Await(answer));
  EXPECT_TRUE(Await(another)) << "he is asked once for all";
}

}  // namespace
}  // namespace tidewheel::slots
