/*
 * Checks the way from gained points to a new level: the bar fills, a window celebrates, the award
 * is paid, and newly unlocked games are shown. The tests open a lobby with a player at 900 of 1000
 * points, send add_exp events and follow windows, purse and bar through simulated time. Events of
 * one answer take turns, so a later one waits until the celebration of the earlier one is over.
 */
#include <gmock/gmock.h>

#include "account/levels/add_exp_manager.h"
#include "tests/account/game.h"
#include "tests/net/logged.h"

namespace tidewheel::account {
namespace {

// A player who is about to reach level 8.
class LevelUpTest : public AccountTest {
 protected:
  LevelUpTest() {
    Open(R"("nodes":[], "games":[{"name":"clover_hill"},{"name":"moon_rabbit","level_locked_until":8}])",
         R"({"type":"sync_balance","coin":88888888888888,"gem":5,"box":10},
            {"type":"sync_level_values","level":7,"exp":900,"level_config":[
              {"level_up_exp":1000,"max_bet":50000}, {"level_up_exp":49000,"coin":500,"gem":2,"max_bet":100000}]},)");
    player = Get<CurrentUser>();
    // Subscribing tells the current 0.9 at once, so the first Bar() starts with it.
    _watch =
        player->LevelExp.ExpPercentageObservable().Subscribe([this](float part) { _bar.push_back(part); });
  }
  // What the lobby's bar shows of the way to the next level, from now on.
  std::vector<float> Bar() { return std::exchange(_bar, {}); }
  std::string TextOf(const char* path) {
    return Find("LevelUpWindow").FindChild(path)->Get<Text>()->GetText();
  }
  std::string Window() {
    std::string all;
    for (const char* part :
         {"Medal/Digits/Level", "Award/Coins/Amount", "Award/Gems/Amount", "Award/MaxBet/Amount"})
      all += TextOf(part) + " ";
    return all;
  }

  Ref<CurrentUser> player;

 private:
  std::vector<float> _bar;
  Subscription _watch;
};

TEST_F(LevelUpTest, ANewLevelIsCelebratedAndThenPaid) {
  Run(R"({"type":"add_exp","exp":5000}, {"type":"change_balance","gem":100})");
  ASSERT_TRUE(Comes("LevelUpWindow"));
  loop.Advance(2);
  // The window opens with the old level and its bet and counts up from there; Skip jumps to the
  // end values.
  EXPECT_EQ(Window(), "7 0 0 50,000 ");
  EXPECT_EQ(Bar(), (std::vector<float>{0.9f, 1}));
  Tap("Skip");
  EXPECT_EQ(Window(), "8 500 2 100,000 ");
  // Neither the award nor the 100 gems of the second event are paid while the window is open.
  EXPECT_EQ(player->Balance.Gem().Current(), 5);
  Tap("Collect");
  loop.Frame(0.01);
  // The sum must be exact to the last digit: 88888888888888+500.
  EXPECT_EQ(player->Balance.Coin().Current(), 88'888'888'889'388);
  EXPECT_EQ(player->Balance.Gem().Current(), 7);
  EXPECT_EQ(Bar(), (std::vector<float>{0, 0.1f}));  // 4900 of 49000

  ASSERT_TRUE(Comes("UnlockNewGameWindow"));
  EXPECT_TRUE(Shows("Moon Rabbit"));
  // 5+2 from the award and then 100, once the window of the unlocked game has gone.
  EXPECT_TRUE(Comes([&] { return player->Balance.Gem().Current() == 107; }));  // the next event's turn
  EXPECT_FALSE(world.FindByName("UnlockNewGameWindow"));
}

TEST_F(LevelUpTest, TheShowEndsByItself) {
  Run(R"({"type":"add_exp","exp":100})");
  ASSERT_TRUE(Comes("LevelUpWindow"));
  // Without a tap the button comes after about 8 seconds, and the window closes by itself about 5
  // seconds later, with the award paid.
  loop.Advance(7.9);
  EXPECT_FALSE(world.FindByName("Collect"));
  loop.Advance(0.3);
  EXPECT_TRUE(world.FindByName("Collect"));
  loop.Advance(4.6);
  EXPECT_TRUE(world.FindByName("LevelUpWindow"));
  loop.Advance(0.4);
  EXPECT_FALSE(world.FindByName("LevelUpWindow"));
  EXPECT_EQ(player->Balance.Gem().Current(), 7);
}

TEST_F(LevelUpTest, ASmallGainOnlyMovesTheBar) {
  Run(R"({"type":"add_exp","exp":50})");
  // 950 of 1000, told at once because there is no level to celebrate.
  EXPECT_EQ(Bar(), (std::vector<float>{0.9f, 0.95f}));
  loop.Advance(1);
  EXPECT_FALSE(world.FindByName("LevelUpWindow"));
}

TEST_F(LevelUpTest, TheAwardDoesNotDependOnTheWindow) {
  net::Logged logged;
  // The window's resource now points to something that can't be opened. The error is logged, and
  // level and award come all the same.
  Run(R"({"type":"sync_resources_data","data":{"account/level_up":"nothing"}}, {"type":"add_exp","exp":100})");
  EXPECT_TRUE(Comes([&] { return player->Balance.Gem().Current() == 7; }));
  EXPECT_EQ(player->LevelExp.Level(), 8);
  EXPECT_THAT(logged.lines, testing::HasSubstr("create level up error."));
}

}  // namespace
}  // namespace tidewheel::account
