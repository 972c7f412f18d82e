/*
 * Checks how the data of a game keeps its wins, its bet, the results that wait and the offers. The
 * tests call it directly, without starting a bet through GameManager, so SpinAsync just takes the
 * next result and no reels turn. What is taken gets confirmed with the fake server, whose answer
 * can bring further results. In the batches a win is given in millionths of the bet and becomes an
 * amount when its result is taken.
 */
#include "slots/framework/game_data_source.h"

#include "tests/slots/framework/game.h"

namespace tidewheel::slots {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::string Ids(const GameDataSource& game) {
  std::string ids;
  // Nothing separates the ids, so the tests that use this keep to ids of one digit: "57" is 5 and
  // then 7.
  for (const SpinResultRef& each : game.Cache()) ids += std::to_string(each->Id());
  return ids;
}

// A pay of 2 at a bet of 100 makes 200. A pay of 1e300 gives an amount that no int64_t can hold,
// and the meter then stops at the pending win of 500.
TEST_F(SlotsTest, APayBeyondAllAmountsRunsTheMeterToThePendingWin) {
  Enter("{}", "[]");
  auto& game = Get<GameDataSource>();
  game.SetOriginBet(100);
  game.SetPendingWin(500);
  game.AddRealWinFromPays(2);
  EXPECT_EQ(game.Win(), 200);
  game.AddRealWinFromPays(1e300);
  EXPECT_EQ(game.Win(), 500);
}

TEST_F(SlotsTest, EachResultIsPlayedAndConfirmedOnce) {
  // Id 6 comes behind 7, out of order, and is not kept.
  Enter(R"({"id":4,"events":[{"type":"bet_finish"}]})",
        R"([{"id":5,"win":2500000,"events":[{"type":"spin","win":2500000}]}, {"id":7}, {"id":6}])");
  auto& game = Get<GameDataSource>();
  EXPECT_EQ(Ids(game), "57");
  EXPECT_FALSE(game.IsBetting().Current());

  game.SetOriginBet(10000);
  api.answer = R"({"account_change":{"details":[{"bet":10000,"win":25000}]},"batch":[{"id":7},{"id":8}]})";
  game.SpinAsync().Forget();
  services.loop.Advance(1);
  // 2500000 millionths of a bet of 10000 are 25000, and the win inside the spin event is converted
  // in the same way.
  EXPECT_EQ(game.PendingWin(), 25000);
  EXPECT_EQ(game.SpinResult().FindEvent("spin")["win"], Json(25000));
  // By now 5 has been taken, so 7 is the highest id left to name as max_cache_id. The answer
  // repeats 7 and adds 8; the repeated one must not be queued twice.
  EXPECT_THAT(api.confirmed, ElementsAre(R"([{"id":5,"bet":10000}] 7)"));
  EXPECT_EQ(Ids(game), "78");
}

// The server names each result that it has booked; of those from an earlier visit nothing is known here.
TEST_F(SlotsTest, AWinThatTheServerSeesOtherwiseIsReported) {
  Enter(R"({"id":4})", R"([{"id":5,"win":1000000},{"id":6,"win":3000000}])");
  auto& game = Get<GameDataSource>();
  game.SetOriginBet(100);
  net::Logged logged;
  for (int i = 0; i < 2; ++i) game.SpinAsync().Forget();
  // Details and booked ids belong together by position: 7 goes with id 3, 100 with id 5 and 299
  // with id 6. At a bet of 100 the client has 100 for id 5, which agrees, and 300 for id 6, which
  // is the one error.
  game.OnConfirmSucceeded(
      Json::Parse(R"({"account_change":{"details":[{"win":7},{"win":100},{"win":299}]}})"),
      Json::Parse(R"([{"id":3},{"id":5},{"id":6}])"));
  EXPECT_THAT(logged.lines, testing::EndsWith("win error. client win:300  server win:299  id:6"));
  EXPECT_EQ(logged.errors, 1);
}

TEST_F(SlotsTest, WithoutResultsTheSpinWaitsForTheServer) {
  Enter(R"({"id":4})", R"([{"id":5}])");
  auto& game = Get<GameDataSource>();
  api.answer = R"({"batch":[{"id":6}]})";
  // The first call takes 5 and leaves nothing for the second, which gets 6 from the answer to the
  // confirmation of 5.
  Task<> first = game.SpinAsync(), second = game.SpinAsync();
  services.loop.Advance(1);
  EXPECT_EQ(game.SpinResult().Id(), 6);
  // The fake's answer has been used up, so the confirmation of 6 brings no batch and this call has
  // to fail.
  Task<> third = game.SpinAsync();
  services.loop.Advance(1);
  EXPECT_EQ(third.Status(), TaskStatus::Failed);
  third.Failure();
  EXPECT_EQ(Log(), "shows 4, nothing to play");
}

TEST_F(SlotsTest, PricesAreAskedForUntilTheNextResult) {
  Enter(R"({"id":4})", R"([{"id":5,"win":1000000,"double_win_offer":{}},{"id":6,"re_spin_offer":{}}])");
  auto& game = Get<GameDataSource>();
  // Without prices the question is repeated after a while, three times within these seven seconds.
  offers.prices.reset();
  game.SpinAsync().Forget();
  services.loop.Advance(7);
  EXPECT_THAT(offers.asked, ElementsAre("double_win 1", "double_win 1", "double_win 1"));
  offers.asked.clear();
  game.SpinAsync().Forget();
  services.loop.Advance(1);
  // An empty list is an answer too, so the question that follows is the last one. The offer of the
  // result before is no longer asked about.
  offers.prices.emplace();
  services.loop.Advance(7);
  EXPECT_THAT(offers.asked, ElementsAre("re_spin", "re_spin"));
  EXPECT_EQ(game.ReSpinCost.Status(), TaskStatus::Done);
}

// What the server has sold is sold, whatever else is wrong with its answer.
TEST_F(SlotsTest, ABoughtRoundIsThere) {
  Enter(R"({"id":4,"game":{"free_played":3}})", R"([{"id":5},{"id":6}])");
  auto& game = Get<GameDataSource>();
  struct {
    const char *answer, *left;
    bool isSold;
  } cases[] = {
      {"null", "56", false},
      {R"({"events":[{"type":"render_error","content":"Sold out"}],"batch":[]})", "56", false},
      {R"({"events":[{"type":"result","data":{"paid_re_spin":true}},{"is":"broken"}]})", "56", true},
      {R"({"events":[{"type":"result","data":{"paid_re_spin":true}},{"type":"render_dialog"}]})", "56", true},
      {R"({"batch":[{"id":3}]})", "3", true},
  };
  // The cases run on one game, so each begins with what the one before has left. The refusal
  // brings an empty batch, which must not wipe out 5 and 6; the batch of a sale replaces them,
  // even with a lower id.
  for (auto& each : cases) {
    offers.bought = each.answer;
    Task<bool> purchase = game.ReSpinAsync({});
    ASSERT_EQ(purchase.Status(), TaskStatus::Done) << each.answer;
    EXPECT_EQ(purchase.Value(), each.isSold);
    EXPECT_EQ(game.SpinResult().IsPaidReSpin(), each.isSold);
    EXPECT_EQ(Ids(game), each.left);
  }
  EXPECT_EQ(game.SpinResult().FreePlayed(), 3);
}

TEST_F(SlotsTest, TheMeterNeverPassesTheWin) {
  Enter(R"({"id":4})", "[]");
  auto& game = Get<GameDataSource>();
  std::string meter;
  // In the meter text "=" marks a value set at once, beginning with the current one on
  // subscribing, and ">" a run towards a value. SetWin(1000) with 400 pending therefore shows as
  // ">400".
  game.WinObservable().Subscribe([&](int64_t win) { meter += "=" + std::to_string(win); }).EndWith(*this);
  game.RunWinToCalled()
      .Subscribe([&](RunWinToData run) { meter += ">" + std::to_string(run.To); })
      .EndWith(*this);
  game.SetPendingWin(400);
  game.SetWin(1000);
  EXPECT_EQ(game.Win(), 400);
  game.OnBetStart();
  EXPECT_EQ(game.Win(), 0);
  game.SetPendingWin(50);
  game.SetWin(20);
  game.SetWinToPendingWin();
  EXPECT_EQ(meter, "=0>400=0>20=50");
}

TEST_F(SlotsTest, TheBetFollowsTheBoostUnlessOneIsResumed) {
  Enter(R"({"id":4,"game":{"boost":1.5,"freespins":1}})", "[]", 0, 5000);
  auto& game = Get<GameDataSource>();
  game.SetOriginBet(2000);
  EXPECT_EQ(game.Bet(), 5000);
  game.ResetResumeBet();
  // With the resumed bet gone, the boost counts again: 2000 times 1.5.
  EXPECT_EQ(game.Bet(), 3000);
  struct {
    double boost, stored;
    const char* options;
  } cases[] = {{0.125, 0.12, R"({"boost":0.12})"},
               {0.375, 0.38, R"({"boost":0.38})"},
               {1.234, 1.23, R"({"boost":1.23})"},
               {2, 2, R"({"boost":2})"}};
  // Boosts are kept to two decimals. 0.125 and 0.375 lie exactly halfway and go to the even digit,
  // 0.12 and 0.38. The options must carry the rounded number, and a whole one without decimals.
  for (auto& c : cases) {
    game.SetBoost(c.boost);
    EXPECT_DOUBLE_EQ(game.Boost().Current(), c.stored);
    EXPECT_EQ(Get<ICacheModeManager>().UpdateCacheOptionsJson(), c.options);
  }
}

}  // namespace
}  // namespace tidewheel::slots
