/*
 * Plays bets whose results offer something to buy (a draw on top of the win, more free spins or
 * more rounds) and checks what that does to the player's coins and gems. A test fills the fields
 * of offers with the server's answers, seats the player with a balance and a batch of results,
 * starts a bet, and taps through the windows while the loop moves time on. The sums rest on a bet
 * of 10,000 coins, at which 25,000,000 in a result pays 250,000. A purchase costs 10 gems where no
 * other prices are set.
 */
#include "slots/framework/wins/new_super_win.h"
#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

// The spin lists of the draws below refer to these inner names: half, whole and shell.
constexpr const char* symbols =
    R"({"type":"set_double_win_symbol","symbol":{"coin":{"half":"+50%","whole":"+100%"},"conch":{"shell":"+1"}}})";

TEST_F(BarsTest, ABigWinAndADrawOnTop) {
  SitDown(
      R"("coin":1000000,"gem":100)",
      R"([{"id":5,"win":25000000,"double_win_offer":{},"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]},
              {"id":6,"win":25000000,"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]}])");
  Run(symbols);
  // The prize is stated apart from the symbols, and it is the prize that the balance is checked
  // against at the end.
  offers.doubleWin = {.offset = {true, true, true},
                      .spin = {{"half", "whole"}, {"whole", "whole"}, {"half", "shell"}},
                      .prize = {{"coin", 250'000}}};
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("SuperWin"));
  double begun = Time::Now();
  ASSERT_TRUE(Gone("SuperWin"));
  // Nobody taps, so the show runs its full length: 2.5 + 19.5 = 22 seconds.
  EXPECT_NEAR(Time::Now() - begun, 2.5 + 13 * 1.5, 0.1);

  ASSERT_TRUE(Until("Price"));
  EXPECT_TRUE(Shows("You have won 250,000.\nSpin for a prize on top!"));
  // The bet is taken, but the 250,000 is only announced so far: 1,000,000 - 10,000. It is paid
  // when the offer is settled.
  EXPECT_EQ(Coins(), 990'000);
  loop.Advance(1);
  Tap("Price");
  EXPECT_EQ(Gems(), 90);
  ASSERT_TRUE(Until("Receive"));
  EXPECT_FALSE(world.FindByName("Close"));
  EXPECT_FALSE(world.FindByName("shell")->FindChild("Image")->Get<Image>()->IsOn()) << "it has no picture";
  loop.Advance(1);
  Tap("Receive");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  // The win and the prize come together: 990,000 + 250,000 + 250,000.
  EXPECT_EQ(Coins(), 1'490'000);
  EXPECT_EQ(Gems(), 90);

  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("SuperWin"));
  loop.Advance(1);
  begun = Time::Now();
  // A tap on the stage cuts the 22 seconds short. The second result has no offer, so the bet then
  // ends without another window.
  Tap("Stage");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_LT(Time::Now() - begun, 1);
  EXPECT_EQ(Coins(), 1'490'000 - 10'000 + 250'000);
}

// What the player pays for an offer comes back when the server doesn't sell, and he may choose again.
TEST_F(BarsTest, ARefusedOfferCostsNothing) {
  // 15 gems pay for one try at 10 but not for two, so the later tries depend on the gems of the
  // earlier ones having come back.
  SitDown(
      R"("coin":100000,"gem":15)",
      R"([{"id":5,"win":1000000,"double_win_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  Run(symbols);
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("Price"));
  for (const std::string answer : {"none", "a failure", "words"}) {
    SCOPED_TRACE(answer);
    // This is set anew in each pass, so the failure of the second one doesn't reach into the
    // third.
    offers.fails = answer == "a failure";
    if (answer == "words")
      offers.doubleWin = {.events = Json::Parse(R"([{"type":"render_dialog","content":"Sold out"}])")};
    loop.Advance(1);
    Tap("Price");
    loop.Advance(5);
    EXPECT_EQ(Gems(), 15);
    // The refusal leaves the bet open, because the offer still stands and its win isn't settled
    // yet.
    EXPECT_TRUE(IsBetting());
  }
  EXPECT_TRUE(Shows("Sold out"));
  Tap("Ok");
  loop.Advance(1);
  Tap("Close");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  // The win of 10,000 makes up for the bet of 10,000.
  EXPECT_EQ(Coins(), 100'000);
  EXPECT_FALSE(world.FindByName("DoubleWinWindow"));
}

// First more free spins are offered, then more rounds. What is bought belongs to the same bet.
TEST_F(BarsTest, MorePlayIsPaidAndSettledInTheEnd) {
  // The sale is over well within the 0.1 seconds that pass between the tap on the price and the
  // checks.
  offers.takes = 0.05;
  // Some servers charge with the next result, others at the sale, and tell him what he has then.
  for (const char* told : {"", R"(,{"type":"sync_balance","coin":90000,"gem":40})"}) {
    SCOPED_TRACE(told);
    SitDown(
        R"("coin":100000,"gem":50)",
        R"([{"id":5,"win":1000000,"re_free_offer":{},"re_spin_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
    // The text in told is put behind the result event, so the balance arrives within the same
    // answer. Doubled braces are single ones after formatting.
    offers.bought = fmt::format(
        R"({{"events":[{{"type":"result","data":{{"paid_re_spin":true}}}}{}],
             "batch":[{{"id":6,"win":2000000,"events":[{{"type":"spin"}},{{"type":"bet_finish"}}]}}]}})",
        told);
    Of<GameManager>().StartBet();
    ASSERT_TRUE(Until("ReFreeWindow"));
    loop.Advance(1);
    Tap("Close");
    ASSERT_TRUE(Until("ReSpinWindow"));
    loop.Advance(1);
    EXPECT_EQ(Coins(), 90'000);
    Tap("Price");
    loop.Advance(0.1);
    EXPECT_EQ(Gems(), 40);
    // Neither the first win nor the second round's bet shows yet, whichever way the server tells
    // it. A balance from the server must not take the 10 gems a second time either.
    EXPECT_EQ(Coins(), 90'000);
    ASSERT_TRUE(Until([this] { return !IsBetting(); }));
    EXPECT_EQ(Gems(), 40);
    // The second round costs another 10,000, and both wins are paid at the end: 10,000 + 20,000.
    EXPECT_EQ(Coins(), 90'000 - 10'000 + 30'000);
  }
}

// Its prices may say that it can't be had.
TEST_F(BarsTest, AnOfferWithoutAPriceGoesByItself) {
  // This makes a list of prices without an entry, which is not the same as leaving prices unset:
  // none of the three offers finds its price. Nothing is tapped below, so a window that waited for
  // the player would keep the bet from ending.
  offers.prices.emplace();
  SitDown(R"("coin":100000)", R"([{"id":5,"win":1000000,"double_win_offer":{},"re_free_offer":{},
             "re_spin_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_EQ(Coins(), 100'000);
}

TEST_F(BarsTest, WhatADrawBringsBesideItsPrizeIsHisThoughHeBuysMorePlayOrLeaves) {
  // The draw has no prize, only an event that brings 7 gems. They must be counted once, whichever
  // way the player goes on.
  offers.doubleWin = {.offset = {true, true, true},
                      .spin = {{"half", "whole"}, {"whole", "whole"}, {"half", "whole"}},
                      .prize = {},
                      .events = Json::Parse(R"([{"type":"change_balance","gem":7}])")};
  offers.bought = R"({"events":[{"type":"result","data":{"paid_re_spin":true}}],
                      "batch":[{"id":6,"events":[{"type":"spin"},{"type":"bet_finish"}]}]})";
  // The two departures fall shortly after the tap on Receive and well after it, and the gems must
  // be there both times.
  for (const double leavesAfter : {0.0, 0.2, 2.0}) {  // seconds; 0: he stays
    SitDown(
        R"("coin":100000,"gem":50)",
        R"([{"id":5,"double_win_offer":{},"re_spin_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
    Run(symbols);
    Of<GameManager>().StartBet();
    for (const char* button : {"Price", "Receive"}) {
      ASSERT_TRUE(Until(button));
      loop.Advance(1);
      Tap(button);
    }
    if (leavesAfter > 0) {
      loop.Advance(leavesAfter);
      Run(R"({"type":"load_scene","scene":"Lobby"})");
      EXPECT_EQ(Gems(), 50 - 10 + 7) << leavesAfter;
    } else {
      ASSERT_TRUE(Until("ReSpinWindow"));
      loop.Advance(1);
      Tap("Price");
      ASSERT_TRUE(Until([&] { return !IsBetting(); }));
      // The second purchase takes another 10 gems: 50 - 10 + 7 - 10 = 37.
      EXPECT_EQ(Gems(), 50 - 10 + 7 - 10);
    }
  }
}

TEST_F(BarsTest, NothingIsSoldThatItsBetsAreMissingForAndWhatIsSoldIsPlayed) {
  // The price is in coins, the currency of the bets, so what he pays for the offer is missing for
  // the rounds he buys.
  offers.prices = std::vector<net::CostInfo>{{.id = 1, .cost = {{"coin", 65'000}}}};
  offers.bought = R"({"events":[{"type":"result","data":{"paid_re_spin":true}}],
                      "batch":[{"id":6,"paid_re_spin":true,"events":[{"type":"spin"}]},
                               {"id":7,"paid_re_spin":true,"events":[{"type":"spin"}]},
                               {"id":8,"events":[{"type":"spin"},{"type":"bet_finish"}]}]})";
  // Some servers don't say how many rounds they sell.
  const std::tuple<const char*, int, bool> cases[] = {
      {R"({"rounds":3})", 104'999, false}, {R"({"rounds":3})", 105'000, true}, {"{}", 85'000, true}};
  for (auto [offer, coins, isSold] : cases) {
    SCOPED_TRACE(coins);
    SitDown(
        fmt::format(R"("coin":{})", coins),
        fmt::format(R"([{{"id":5,"re_spin_offer":{},"events":[{{"type":"spin"}},{{"type":"bet_finish"}}]}}])",
                    offer)
            .c_str());
    Of<GameManager>().StartBet();
    ASSERT_TRUE(Until("Price"));
    loop.Advance(1);
    EXPECT_TRUE(Shows("65,000"));
    Tap("Price");
    // An unsold offer keeps the bet open, so there Until is expected to give up.
    EXPECT_EQ(static_cast<bool>(Until([this] { return !IsBetting(); })), isSold);
    EXPECT_EQ(world.FindByName("DialogWindow") != nullptr, !isSold);
    // All three sold rounds are charged, even if the coins run out on the way: the last case ends
    // at 85,000 - 10,000 - 95,000 = -20,000.
    EXPECT_EQ(Coins(), coins - 10'000 - (isSold ? 95'000 : 0));
  }
}

TEST_F(BarsTest, WhoComesBackToWhatHeHasBoughtIsToldIfHisBetIsMissing) {
  // He returns to a result that has paid_re_spin set and is one coin short of the bet of 10,000.
  SitDown(R"("coin":9999)", R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])", "coin",
          R"({"data":{"id":4,"paid_re_spin":true,"events":[{"type":"bet_finish"}]}})");
  loop.Advance(20);
  EXPECT_TRUE(world.FindByName("DialogWindow"));
  // The bet isn't dropped for want of coins. It waits behind the dialog, and Ok goes on with it
  // once the balance is enough.
  EXPECT_TRUE(IsBetting());
  EXPECT_EQ(Coins(), 9'999);
  Run(R"({"type":"sync_balance","coin":10000})");
  Tap("Ok");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_EQ(Coins(), 0);
}

// The player may close the window while the server still sells. He may also afford the next round only now.
TEST_F(BarsTest, WhatIsBoughtCountsWithoutItsWindow) {
  // The first bet takes all his coins. The 50,000 that the result brings are what pays for the
  // round he buys.
  SitDown(
      R"("coin":10000,"gem":50)",
      R"([{"id":5,"re_spin_offer":{},"events":[{"type":"spin"},{"type":"change_balance","coin":50000},{"type":"bet_finish"}]}])");
  offers.takes = 2;
  offers.bought = R"({"events":[{"type":"result","data":{"paid_re_spin":true}}],
                      "batch":[{"id":6,"win":2000000,"events":[{"type":"spin"},{"type":"bet_finish"}]}]})";
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("Price"));
  loop.Advance(1);
  Tap("Price");
  // The sale takes 2 seconds, so the window is closed while the answer is still on its way.
  loop.Advance(0.5);
  Tap("Close");
  ASSERT_TRUE(Gone("ReSpinWindow"));
  EXPECT_TRUE(IsBetting());
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_EQ(Gems(), 40);
  EXPECT_EQ(Coins(), 50'000 - 10'000 + 20'000);
}

TEST_F(BarsTest, TheSceneCanGoWhileAnOfferStands) {
  net::Logged logged;
  // Takes the scene away at once and lets 5 seconds pass, so that whatever was still waiting would
  // show itself. The bet stays paid, while its win and a prize in coins are not counted: 100,000 -
  // 10,000.
  auto leave = [this] {
    world.Unload(world.ActiveScene());
    loop.Advance(5);
    EXPECT_FALSE(world.FindByName("DoubleWinWindow"));
    EXPECT_EQ(Coins(), 90'000);
  };
  // Moments below 1 count from the start of the bet, before anything is bought. The others count
  // from the tap on the price: with a sale of 2 seconds, 1.5 falls before the answer, and 2.5 and
  // 4.0 after it.
  for (double moment : {0.3, 0.52, 0.6, 1.5, 2.5, 4.0}) {
    SitDown(
        R"("coin":100000,"gem":50)",
        R"([{"id":5,"win":1000000,"double_win_offer":{},"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]}])");
    Run(symbols);
    offers.takes = 2;
    offers.doubleWin = {.offset = {true, true, true},
                        .spin = {{"half", "whole"}, {"whole", "whole"}, {"half", "whole"}},
                        .prize = {{"coin", 5000}}};
    Of<GameManager>().StartBet();
    if (moment > 1) {
      ASSERT_TRUE(Until("Price"));
      loop.Advance(1);
      Tap("Price");
    }
    loop.Advance(moment);
    leave();
    EXPECT_EQ(Gems(), moment > 1 ? 40 : 50);  // nobody knows whether the server has sold
  }

  SitDown(R"("coin":100000,"gem":50)",
          R"([{"id":5,"re_spin_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("Price"));
  loop.Advance(1);
  Tap("Price");
  // No time passes after the tap, so the scene goes just as the sale begins.
  leave();
  EXPECT_EQ(Gems(), 40);

  // The end of a show lets the bet go on, also when it only ends with its scene.
  SitDown(
      R"("coin":100000,"gem":50)",
      R"([{"id":5,"win":25000000,"double_win_offer":{},"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]}])");
  Of<GameManager>().StartBet();
  ASSERT_TRUE(Until("SuperWin"));
  leave();
  // The log has been kept since the start of the test, so an error on any of these departures
  // counts.
  EXPECT_EQ(logged.errors, 0) << logged.lines;
}

}  // namespace
}  // namespace tidewheel::slots
