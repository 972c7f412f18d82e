/*
 * Drives the bar's shows and its button, and reads the two labels and the bar's height. At 390 the
 * bar is hidden, at 325 it is out. The balance changes first, and a label follows only when a show
 * for its currency comes, so the tests step the loop and look in between.
 */
#include "account/money/balance_top_bar.h"

#include "core/scene/sequences.h"
#include "tests/account/views.h"

namespace tidewheel::account {
namespace {

class BalanceTopBarTest : public ViewsTest {
 protected:
  BalanceTopBarTest() {
    Run(R"({"type":"sync_balance","coin":1000,"gem":5})");
    Load(Box("Bar", {0, 390, 100, 20},
             R"(,"Image":{},"Button":{},"account.BalanceTopBar":
                {"toggleBtn":".","coins":"Coins","gems":"Gems","isHide":true})" +
                 Children(Label("Coins") + "," + Label("Gems"))));
  }
  BalanceTopBar& Bar() { return Get<BalanceTopBar>("Bar"); }
  float Height() { return Find("Bar").GetBox().position.y; }
};

TEST_F(BalanceTopBarTest, ShowsAWinAndGoes) {
  EXPECT_EQ(TextOf("Coins"), "1,000");
  Run(R"({"type":"change_balance","coin":500,"gem":2})");
  EXPECT_EQ(TextOf("Coins"), "1,000");
  std::string log;
  TweenSequence effect = MakeSequence().Wait(0.5).Append([&] { log += "effect, coins " + TextOf("Coins"); });
  Tween display = Bar().RenderWinWithEffect("win_coin", effect);
  loop.Advance(1.1);
  EXPECT_EQ(Height(), 325);
  // Nothing else while it shows this.
  Tween other = Bar().RenderWinGems(7, {});
  Get<Button>("Bar").Clicked().Raise();
  loop.Advance(0.5);
  EXPECT_EQ(log, "effect, coins 1,000");
  EXPECT_FALSE(other.IsActive());
  loop.Advance(1.1);
  EXPECT_EQ(TextOf("Coins"), "1,500");
  // The 2 gems are in the balance already, but this show was for coins.
  EXPECT_EQ(TextOf("Gems"), "5");
  // The click during the show hasn't sent the bar back.
  EXPECT_EQ(Height(), 325);
  loop.Advance(2);
  EXPECT_EQ(Height(), 390);
  EXPECT_FALSE(display.IsActive());

  // This brings the label to what the balance holds: 5 + 2 = 7. The 7 of the refused
  // RenderWinGems() has no part in it.
  Bar().RenderWinning();
  loop.Advance(2.1);
  EXPECT_EQ(TextOf("Gems"), "7");
}

TEST_F(BalanceTopBarTest, ThePlayerTakesItOutAndPutsItBack) {
  // It starts hidden, so the first click brings it out.
  for (float height : {325, 390, 325}) {
    Get<Button>("Bar").Clicked().Raise();
    loop.Advance(0.6);
    EXPECT_EQ(Height(), height);
  }
}

// What was to follow the show may be what lets the game go on.
TEST_F(BalanceTopBarTest, WhatFollowsAShowComesWhenTheBarGoes) {
  bool isDone = false;
  MakeSequence().Append(Bar().RenderWinCoins(2000, {})).Append([&] { isDone = true; });
  loop.Advance(0.5);
  Find("Bar").Destroy();
  loop.Advance(0.1);
  EXPECT_TRUE(isDone);
}

}  // namespace
}  // namespace tidewheel::account
