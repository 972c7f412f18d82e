/*
 * Tests the page on which the operator changes the game's settings, from single key presses to
 * what is stored. The page works on values of its own: keys change what it shows, and the settings
 * take them over only when Save succeeds, so the tests compare both sides before and after. Other
 * tests cover the steps of the bets, the ratio of coins to tickets, the plan of each seat layout
 * and the page for a single screen.
 */
#include "engine/ui/graphics/image.h"
#include "fishing/backstage/parameter_page.h"
#include "fishing/effects/blinking.h"
#include "tests/fishing/backstage/backstage.h"

namespace tidewheel::fishing {
namespace {

using Parameters = BackstageTest;

// The step depends on the direction where two ranges meet: from 100 the bet falls by 1 to 99, but
// rises by 10 to 110.
TEST(BetSteps, GrowWithTheBet) {
  struct {
    int64_t bet, down, up;
  } cases[] = {{99, 1, 1},      {100, 1, 10},     {110, 10, 10}, {500, 10, 50},
               {1000, 50, 100}, {10'000, 100, 1}, {10'001, 1, 1}};
  for (auto& c : cases) {
    EXPECT_EQ(ParameterPage::GetChangeValL(c.bet), c.down) << c.bet;
    EXPECT_EQ(ParameterPage::GetChangeValR(c.bet), c.up) << c.bet;
  }
}

TEST_F(Parameters, AHeldKeyStepsUntilTheRowIsLeftAndSaveKeepsIt) {
  SwitchOn();
  Setting().LaguageUsing.SetVal(Language::Cn);
  Setting().ScoreMax.SetVal(95);
  for (auto& gunScore : Setting().Dat_PlayersGunScore) gunScore.SetVal(50);
  OpenMenus();
  Keys("y");
  GoTo("MaxBet");
  std::vector<std::string> seen;
  Hold('r');
  // Looks at the text after each frame and notes it when it differs, so no step can slip through.
  // The steps are 1 up to 100 and 10 from there.
  for (const double end = Time::Now() + 1.7; Time::Now() < end; App().Frame()) {
    if (seen.empty() || seen.back() != TextOf("MaxBet/Value")) seen.push_back(TextOf("MaxBet/Value"));
  }
  EXPECT_THAT(seen, testing::ElementsAre("96  分", "97  分", "98  分", "99  分", "100  分", "110  分"));
  // Moves off the row with r still down. The held key steps neither the old row nor, as the saved
  // language shows, the new one.
  Keys("d");
  Pass(1);
  LetGo('r');
  EXPECT_EQ(TextOf("MaxBet/Value"), "110  分");

  // A fresh press changes the language on the page; the stored highest bet is still 95, as nothing
  // has been saved.
  Keys("r");
  EXPECT_EQ(Setting().ScoreMax.Val(), 95);
  std::vector<std::string> atChange;
  const Subscription change = Game().EvtLanguageChange.Subscribe(
      [&](Language) { atChange.push_back(TextOf("Parameters/Title") + ", " + TextOf("MaxBet/Value")); });
  Choose("Save");
  // By the time this listener is told, the page's own title and value are already in the new
  // language.
  EXPECT_THAT(atChange, testing::ElementsAre("Game settings, 110  Score"));
  EXPECT_EQ(TextOf("MainMenu/Books/Label"), "Accounts");
  // The guns stood at 50 and come back at the lowest bet, 10.
  for (auto& gunScore : Setting().Dat_PlayersGunScore) EXPECT_EQ(gunScore.Val(), 10);

  // Starts the cabinet again, so that the values have to come from what was stored.
  SwitchOn();
  EXPECT_EQ(Setting().ScoreMax.Val(), 110);
  EXPECT_EQ(Setting().LaguageUsing.Val(), Language::En);
}

TEST_F(Parameters, EachRowStoresItsOwnSettingAndOnlySaveDoes) {
  auto stored = [] {
    const BackStageSetting& s = Setting();
    return fmt::format(
        "{} {}:{} {} {} {} {} {} {}", int(s.GameDifficult_.Val()), s.CoinTicketRatio_Coin.Val(),
        s.CoinTicketRatio_Ticket.Val(), int(s.OutBountyType_.Val()), int(s.GunLayoutType_.Val()),
        s.IsBulletCrossWhenScreenNet.Val(), s.ScoreChangeValue.Val(), s.ScoreMin.Val(), s.ScoreMax.Val());
  };
  OpenMenus();
  const std::string defaults = stored();
  Keys("y");
  Choose("Save");
  EXPECT_EQ(stored(), defaults);

  Keys("y");
  GoTo("Difficulty");
  // One string for each row, ending with the step to the next. In the second, y opens the ratio, r
  // makes it 2 coins, d goes to the tickets, ll takes them from 10 to 8, and y closes it. The last
  // lowers the highest bet from 1000 by 50 to 950.
  for (const char* row : {"lld", "yrdllyd", "rrd", "rd", "ld", "ld", "rrd", "ld"}) Keys(row);
  Choose("Save");
  const std::string changed = "4 2:8 2 8 true 9 12 950";
  EXPECT_EQ(stored(), changed);

  Keys("y");
  // Defaults alone stores nothing: after Leave the page opens again with the stored Hardest.
  Choose("Defaults");
  Choose("Leave");
  EXPECT_EQ(stored(), changed);
  Keys("y");
  EXPECT_EQ(TextOf("Difficulty/Value"), "Hardest");
  Choose("Defaults");
  Choose("Save");
  EXPECT_EQ(stored(), defaults);
  EXPECT_EQ(Setting().LaguageUsing.Val(), Language::En) << "as the system speaks";
}

TEST_F(Parameters, DefaultsLeaveAHiddenRowAsItIs) {
  SwitchOn();
  Setting().LaguageUsing.SetVal(Language::Cn);
  // Takes the language off the page. Defaults then resets the lowest bet from 20 to 10 but leaves
  // the language as it was.
  Setting().Dat_GameShowLanguageSetup.SetVal(false);
  Setting().ScoreMin.SetVal(20);
  OpenMenus();
  Keys("y");
  Choose("Defaults");
  Choose("Save");
  EXPECT_EQ(Setting().ScoreMin.Val(), 10);
  EXPECT_EQ(Setting().LaguageUsing.Val(), Language::Cn);
}

TEST_F(Parameters, WhatTheDiskRefusesIsNotSetAndThePageStays) {
  OpenMenus();
  SetDiskRefuses(true);
  Keys("yr");
  GoTo("MinBet");
  Keys("r");
  Choose("Save");
  EXPECT_TRUE(Find("Parameters/NotSaved"));
  EXPECT_EQ(Setting().GameDifficult_.Val(), GameDifficult::Easy);
  EXPECT_EQ(Setting().ScoreMin.Val(), 10);
  EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("preferences.json")));

  SetDiskRefuses(false);
  // The cursor is still on Save, so y tries again with the values that the page has kept.
  Keys("y");
  EXPECT_FALSE(Find("Parameters"));
  EXPECT_EQ(Setting().GameDifficult_.Val(), GameDifficult::Hard);
  // The guns follow the new lowest bet of 11.
  EXPECT_EQ(Setting().Dat_PlayersGunScore[7].Val(), 11);
  TakeErrors();
}

TEST_F(Parameters, ARatioWhoseTicketsAreWorthNothingIsWarnedOf) {
  OpenMenus();
  // The r on the row only opens the ratio at its coins and steps nothing; otherwise the coins
  // would not read 2 further down.
  Keys("ydr");
  EXPECT_FALSE(Find("WorthlessTickets"));
  Keys("dr");
  // One coin for eleven tickets brings the warning, two coins for eleven take it away.
  EXPECT_EQ(TextOf("Ratio/Tickets"), "11  Ticket");
  EXPECT_TRUE(Find("WorthlessTickets"));
  Keys("dr");
  EXPECT_EQ(TextOf("Ratio/Coins"), "2  Coin");
  EXPECT_FALSE(Find("WorthlessTickets"));

  // Nine of the ten that a coin was worth are paid: about a coin, and no part of what is worth two now.
  Setting().TicketOutFragment.SetVal(9);
  Keys("y");
  Choose("Save");
  EXPECT_EQ(Setting().His_GainTotal.Val(), -1);
  EXPECT_EQ(Setting().TicketOutFragment.Val(), 0);
}

TEST_F(Parameters, TheRatioNumberBlinksUnlessItIsStepped) {
  OpenMenus();
  auto blinks = [&](const char* number) { return Find(number)->Get<Ef_RendererFlash>()->IsFlashing(); };
  Keys("ydl");
  EXPECT_TRUE(blinks("Ratio/Coins"));
  Hold('l');
  Pass(0.4);
  EXPECT_FALSE(blinks("Ratio/Coins"));
  // d goes on to the tickets with l still down: the coins stay at 998 and the tickets are not
  // stepped. n doesn't close the ratio, since the tickets blink afterwards.
  Keys("dn");
  Pass(1);
  LetGo('l');
  EXPECT_EQ(TextOf("Ratio/Coins"), "998  Coin");
  EXPECT_TRUE(blinks("Ratio/Tickets"));

  Hold('r');
  Keys("y");
  Pass(1);
  LetGo('r');
  EXPECT_EQ(TextOf("Ratio/Tickets"), "11  Ticket");
  EXPECT_FALSE(blinks("Ratio/Tickets") || blinks("Ratio/Coins"));
  // With the ratio closed by y, d moves between rows again.
  Keys("d");
  EXPECT_EQ(Chosen(), "Payout");
}

TEST_F(Parameters, EachLayoutHasItsNameAndItsPlan) {
  OpenMenus();
  Setting().GunLayoutType_.SetVal(GunLayoutType::L1);
  Keys("yddd");
  // There are 32 layouts. The 33rd round checks that r leads from the last one back to the first.
  for (int number = 0; number <= 32; ++number, Keys("r")) {
    const auto type = static_cast<GunLayoutType>(number % 32);
    const GunLayout layout = GunLayout::Of(type);
    std::string name = boost::describe::enum_to_string(type, "");
    std::ranges::replace(name, '_', '-');
    EXPECT_THAT(TextOf("Layout/Value"),
                testing::MatchesRegex(fmt::format("{} seats? .{}.", layout.seats, name)));
    // Exactly one picture, so the plan of the layout before is gone.
    ASSERT_EQ(Count<Image>("Picture"), 1);
    EXPECT_EQ(TextOf("Plan/Words").starts_with("Two joined"), layout.isScreenNet) << name;
    EXPECT_EQ(TextOf("Plan/Words").ends_with("One control board"), layout.isSingleControlBoard) << name;
  }
  Keys("d");
  EXPECT_FALSE(Find("Plan/Picture"));
}

TEST_F(Parameters, OnTheSingleScreenPageTheStepIsTheLowestBet) {
  AddToMenus(R"({"template": "cabinet/backstage/parameters_single", "name": "Single"})",
             R"("WndParamSetting": "Single")");
  OpenMenus();
  Setting().Dat_PlayersGunScore[0].SetVal(50);
  Keys("yddrdr");
  // The one step to 11 is stored as step and as lowest bet alike, and the highest goes from 1000
  // to 1100. The gun's 50 lies between them and stays, unlike on the other page.
  Choose("Save");
  EXPECT_EQ(Setting().ScoreChangeValue.Val(), 11);
  EXPECT_EQ(Setting().ScoreMin.Val(), 11);
  EXPECT_EQ(Setting().ScoreMax.Val(), 1100);
  EXPECT_EQ(Setting().Dat_PlayersGunScore[0].Val(), 50);
  EXPECT_TRUE(Find("MainMenu"));
}

}  // namespace
}  // namespace tidewheel::fishing
