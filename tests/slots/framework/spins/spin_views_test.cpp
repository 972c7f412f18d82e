/*
 * Works the bars around the reels as a player would and checks what they show: the spin button and
 * its auto spins, the win meter, the bet and the count of free spins. Most tests seat the player
 * with a million coins and then tap, hold or resize, or set the game's data directly, and let the
 * loop run so that the views can follow. Where no bet is played, the batch of results is empty.
 */
#include "slots/framework/spins/spin_views.h"

#include "slots/framework/bets/bet_views.h"
#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

// The ids count up from 5, so a test can tell by the id how many spins have been played. Each
// result wins 3,000,000, which is 30,000 at a bet of 10,000.
std::string Bets(int count) {
  std::string batch;
  for (int id = 5; id < 5 + count; ++id) {
    batch +=
        fmt::format(R"({}{{"id":{},"win":3000000,"events":[{{"type":"spin"}},{{"type":"bet_finish"}}]}})",
                    id == 5 ? "" : ",", id);
  }
  return "[" + batch + "]";
}

TEST_F(BarsTest, SpinAndStopTakeEachOthersPlace) {
  SitDown(R"("coin":1000000)", Bets(2).c_str());
  EXPECT_FALSE(world.FindByName("Stop"));
  Tap("Spin");
  EXPECT_TRUE(IsBetting());
  EXPECT_FALSE(world.FindByName("Spin"));
  Tap("Stop");
  // Stop ends the spin almost at once, and the button goes back to Spin although another result is
  // waiting.
  loop.Advance(0.1);
  EXPECT_FALSE(IsBetting());
  EXPECT_TRUE(world.FindByName("Spin"));
}

TEST_F(BarsTest, ALongPressOffersAutoSpins) {
  SitDown(R"("coin":1000000)", Bets(12).c_str());
  // The choice opens while the button is still held. Letting go must neither close it nor start a
  // spin.
  auto hold = [this] {
    Press(Middle("Spin"));
    loop.Advance(1.1);
    EXPECT_TRUE(world.FindByName("AutoSpin"));
    Release(Middle("Spin"));
    loop.Advance(0.5);
    EXPECT_TRUE(world.FindByName("AutoSpin"));
  };
  hold();
  Tap("Spin");  // a short press takes it away again, and does nothing else
  EXPECT_FALSE(world.FindByName("AutoSpin"));
  EXPECT_FALSE(IsBetting());

  hold();
  TapText("10");
  EXPECT_FALSE(world.FindByName("AutoSpin"));
  EXPECT_TRUE(IsBetting());
  // The first of the ten spins has started, so 9 are left.
  EXPECT_TRUE(Shows("9"));
  // Id 7 is the third spin. The batch goes on to 16, so if the id is still 7 after 10 seconds, it
  // was Auto that stopped the spins and not a lack of results.
  ASSERT_TRUE(Until([this] { return Of<GameDataSource>().SpinResult().Id() == 7; }));
  Tap("Auto");
  loop.Advance(10);
  EXPECT_EQ(Of<GameDataSource>().SpinResult().Id(), 7);
}

TEST_F(BarsTest, BonusesWaitForThePlayerUntilHeSaysOtherwise) {
  SitDown(R"("coin":1000000)", "[]");
  // Each pass turns the switch over once: on in the first and off again in the second.
  for (bool timesOut : {true, false}) {
    Press(Middle("Spin"));
    loop.Advance(1.6);
    Release(Middle("Spin"));
    Tap("StopWhenSpecial");
    EXPECT_EQ(Of<AutoSpinManager>().SpecialEventHasTimeoutToSkip, timesOut);
    // The second pass taps the switch on the new bars. The setting is kept by the manager, so it
    // outlives the bars that showed it.
    display.Resize(720, 1280);  // other bars come, with the switch as it stands
    loop.Advance(0.2);
  }
}

TEST_F(BarsTest, TheMeterStandsStillUntilItsNextRun) {
  SitDown(R"("coin":1000000)", "[]");
  auto shown = [this] { return Find("Win").FindChild("Amount")->Get<Text>()->GetText(); };
  auto& game = Of<GameDataSource>();
  game.SetPendingWin(900);
  // The numbers are the amount to reach, the seconds to wait and the seconds to run.
  game.RunWinTo(800, 0, 1);
  loop.Advance(0.3);
  std::string halfway = shown();
  // This breaks off the run to 800. The meter keeps the number it has reached for 2 seconds and
  // then runs to 900 within 1, so it is there after 3.1.
  game.RunWinTo(900, 2, 1);
  loop.Advance(1.9);
  EXPECT_EQ(shown(), halfway);
  loop.Advance(1.2);
  EXPECT_EQ(shown(), "900");
  // A smaller amount is shown at once, without the wait or the run.
  game.RunWinTo(100, 2, 1);
  EXPECT_EQ(shown(), "100");
}

TEST_F(BarsTest, TheMeterSaysWhichWinItShows) {
  SitDown(R"("coin":1000000)",
          R"([{"id":5,"win":3000000,"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]},
                                   {"id":6,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  auto shown = [this] {
    Object& meter = Find("Win");
    return meter.FindChild("Title")->Get<Text>()->GetText() + " " +
           meter.FindChild("Amount")->Get<Text>()->GetText();
  };
  // Before the first win there is a title but no amount.
  EXPECT_EQ(shown(), "WIN ");
  Tap("Spin");
  ASSERT_TRUE(Until([this] { return !IsBetting(); }));
  EXPECT_EQ(shown(), "WIN 30,000");
  Tap("Spin");
  // The old win stays on the meter during the next spin, but under another title.
  EXPECT_EQ(shown(), "LAST WIN 30,000");
}

TEST_F(BarsTest, ABetThatCantBeChangedSaysWhy) {
  SitDown(R"("coin":1000000)", "[]");
  auto color = [this] { return Find("Bet").FindChild("Amount/Number")->Get<Text>()->GetColor(); };
  EXPECT_EQ(color(), Color(1, 1, 1));
  Tap("Less");
  EXPECT_TRUE(Shows("This is the lowest bet."));
  Tap("More");
  EXPECT_TRUE(Shows("20K"));
  Tap("More");
  Tap("More");
  EXPECT_TRUE(Shows("This is your highest bet."));
  auto isTip = [](Object* root) { return root->Get<widgets::ToolTip>() != nullptr; };
  // A new tip takes the place of the one before, so they don't pile up.
  EXPECT_EQ(std::ranges::count_if(world.ActiveScene().Roots(), isTip), 1);
  Run(R"({"type":"sync_balance","coin":20000})");
  // The color follows the balance: it changes when the coins get scarce, though the bet itself
  // isn't touched.
  EXPECT_NE(color(), Color(1, 1, 1));
}

// Whatever the shape of the screen is, nothing on the bars lies over another thing there.
TEST_F(BarsTest, AllFitsOnTheBars) {
  SitDown(R"("coin":1000000)", "[]");
  for (auto [width, height] : {std::pair(1280, 720), {960, 720}, {720, 1280}, {720, 960}}) {
    display.Resize(width, height);
    loop.Advance(0.2);
    std::vector<std::pair<std::string, Rect>> shown;
    for (const char* path : {"Top/Leave", "Top/Level", "Top/Coins", "Top/Gems", "Top/PayTable", "Bottom/Fast",
                             "Bottom/Bet/Amount", "Bottom/Bet/Less", "Bottom/Bet/More", "Bottom/Bet/Max",
                             "Bottom/Win", "Bottom/SpinControls/Spin", "Bottom/PayTable"}) {
      Object* each = Find("Bars").FindChild(path);
      if (!each || !each->IsActive()) continue;
      float scale = each->WorldScale().x;
      Rect box = each->LocalRect();
      // The local box is brought to its place on the screen, as the bars may be scaled differently
      // for each size.
      box = {each->Position().x + box.x * scale, each->Position().y + box.y * scale, box.width * scale,
             box.height * scale};
      for (const auto& [name, other] : shown) {
        // An overlap is negative when there is a gap. Two boxes lie over each other only if both
        // overlaps are positive, so the smaller one decides: 10 across and -5 upright is fine.
        // Less than one unit of the bars' own scale is let through.
        float across = std::min(box.x + box.width, other.x + other.width) - std::max(box.x, other.x);
        float upright = std::min(box.y + box.height, other.y + other.height) - std::max(box.y, other.y);
        EXPECT_LT(std::min(across, upright), scale)
            << path << " and " << name << " on " << width << "x" << height;
      }
      shown.emplace_back(path, box);
    }
    // Of the 13 paths one is absent or inactive in each shape. The count also keeps the test from
    // passing because nothing was found.
    EXPECT_EQ(shown.size(), 12);
  }
}

TEST_F(BarsTest, FreeSpinsAreCounted) {
  // The total is what was played plus what is left, 3 + 7 = 10. With 200 left there is no count
  // any more.
  struct {
    int played, left;
    const char* text;
  } cases[] = {{3, 7, "Free spin 3/10"}, {0, 199, "Free spin 0/199"}, {0, 200, "Free spins"}};
  SitDown(R"("coin":1000000)", "[]");
  EXPECT_FALSE(Shows("Free spin 0/0"));
  auto& game = Of<GameDataSource>();
  for (auto& each : cases) {
    Run(fmt::format(R"({{"type":"result","data":{{"game":{{"freespins":{},"free_played":{}}}}}}})", each.left,
                    each.played));
    game.UpdateFreeFromSpinResult();
    loop.Frame(0.01);
    EXPECT_TRUE(Shows(each.text)) << each.text;
  }
}

}  // namespace
}  // namespace tidewheel::slots
