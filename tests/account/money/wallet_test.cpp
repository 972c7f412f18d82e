/*
 * Runs the balance inside the whole game rather than alone: one test takes the coins to the
 * threshold and waits for the show, the other signs in and reads what the server told.
 */
#include "account/money/currency_config.h"
#include "tests/account/game.h"

namespace tidewheel::account {
namespace {

// A gain that brings the coins to the threshold turns most of them into boxes.
TEST_F(AccountTest, TheBlastMachineTurnsCoinsIntoBoxes) {
  Open(R"("nodes":[], "games":[])");
  Run(R"({"type":"sync_balance","coin":888888888888000,"gem":5})");
  auto& balance = Get<CurrentUserBalance>();
  // One short of the threshold, so nothing is turned yet.
  Run(R"({"type":"change_balance","coin":887})");
  EXPECT_EQ(balance.Coin().Current(), 888'888'888'888'887);
  EXPECT_EQ(balance.Box().Current(), 0);
  Run(R"({"type":"change_balance","coin":1})");
  // The amounts are right only once the show is over.
  loop.Advance(17.5);  // its show
  EXPECT_EQ(balance.Coin().Current(), 88'888'888'888'888);
  EXPECT_EQ(balance.Box().Current(), 10);
  EXPECT_EQ(balance.Gem().Current(), 5);
  // The label needs a little longer than the amount, as it counts.
  loop.Advance(1.1);
  EXPECT_TRUE(Shows("88,888,888,888,888"));
}

TEST_F(AccountTest, SigningInTellsAllThatThePlayerHas) {
  launcher->Start();
  auto& user = Get<CurrentUser>();
  ASSERT_TRUE(Comes([&] { return user.Inventory.GetAmount("ticket#0") == 3; }));
  loop.Frame(0.01);
  EXPECT_EQ(user.Balance.Coin().Current(), 1'000'000);
  EXPECT_EQ(user.LevelExp.Level(), 1);
  EXPECT_EQ(user.Vip.VpNext(), 100);
  EXPECT_GT(Get<CurrencyConfig>().CofferToCoinRatio(), 0);
}

}  // namespace
}  // namespace tidewheel::account
