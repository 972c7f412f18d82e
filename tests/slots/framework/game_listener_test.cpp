#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

TEST_F(BarsTest, EachBetIsExperience) {
  struct {
    const char* currency;
    float percent;
  } cases[] = {{"coin", 0.1f}, {"gem", 0.15f}, {"chip", 0.05f}, {"box", 0}};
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

// Who wants to go while the server can't be reached is asked again.
TEST_F(BarsTest, TriesAgainOrLeaves) {
  SitDown(R"("coin":1000000)", "[]");
  auto& session = Of<net::GameSyncService>();
  Task<bool> answer = session.AskRetryOrLeave(), another = session.AskRetryOrLeave();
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
