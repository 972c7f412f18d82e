/*
 * Checks how assets are named, drawn and counted on screen, and how received ones reach the purse.
 * The tests run in an opened lobby: events go in through Run, views are loaded from JSON boxes,
 * and windows are worked by taps and simulated time. What is shown in the receiving window is
 * booked once it has been collected.
 */
#include "account/items/asset_view.h"
#include "account/items/assets_view.h"
#include "tests/account/game.h"

namespace tidewheel::account {
namespace {

class AssetsTest : public AccountTest {
 protected:
  AssetsTest() { Open(R"("nodes":[], "games":[])", R"({"type":"sync_balance","coin":10},)"); }
};

TEST_F(AssetsTest, IconsAndTextsFollowTheServersNames) {
  auto& assets = Get<AssetProvider>();
  auto iconOf = [&](const char* asset) { return assets.GetIconByAssetName(asset).texture; };
  EXPECT_EQ(assets.GetName("gem"), "Gems");
  EXPECT_TRUE(iconOf("gem"));
  // Until the server has listed the item, its name is the bare text key and it has no icon.
  EXPECT_EQ(assets.GetName("ticket#0"), "Asset/name_ticket#0");
  EXPECT_FALSE(iconOf("ticket#0"));

  Run(R"({"type":"sync_all_items_data","items":[{"name":"ticket#0","tag":"ticket"}]})");
  // One that contradicts itself changes nothing.
  Run(R"({"type":"sync_all_items_data","items":[{"name":"a","tag":"b"},{"name":"a","tag":"c"}]})");
  // The tag "ticket" now leads "ticket#0" to its texts and icon.
  EXPECT_EQ(assets.GetName("ticket#0"), "Tickets");
  EXPECT_EQ(assets.GetDescription("ticket#0"), "Your way into a tournament.");
  EXPECT_EQ(iconOf("ticket#0"), assets.GetIconByResName("ticket").texture);
  Sprite own = assets.GetIconByResName("gem");
  // Icons of the caller are looked up by tag too, and go before the provider's own.
  EXPECT_EQ(assets.GetIconByAssetName("ticket#0", {{"ticket", own}}).texture, own.texture);
}

TEST_F(AssetsTest, AmountsAreWrittenInFullOrShort) {
  Load(
      Box("List", {0, 0, 100, 50}, R"(,"Text":{},"account.AssetsTextView":{"text":"."})") + "," +
      Box("Full", {0, 50, 50, 50}, R"(,"Image":{},"Text":{},"account.AssetView":{"icon":".","amount":"."})") +
      "," +
      Box("Short", {50, 50, 50, 50},
          R"(,"Image":{},"Text":{},"account.AssetView":{"unit":true,"icon":".","amount":"."})"));
  auto textOf = [&](const char* name) { return Find(name).Get<Text>()->GetText(); };
  Find("List").Get<AssetsTextView>()->Set({{"gem", -5}, {"box", 0}, {"coin", 1234}});
  // An amount of zero gets no line, while a negative one does.
  EXPECT_EQ(textOf("List"), "Gems: -5\nCoins: 1,234\n");
  for (const char* name : {"Full", "Short"}) Find(name).Get<AssetView>()->Set("coin", {}, 12345);
  // The view with unit set shortens the number; the other writes all digits with separators.
  EXPECT_EQ(textOf("Full") + " " + textOf("Short"), "12,345 12.3K");
}

TEST_F(AssetsTest, WhatThePlayerReceivesIsShownFirst) {
  Run(R"({"type":"change_assets","display":"account/received_assets","assets":{"coin":5,"gem":0,"ticket#0":2}})");
  ASSERT_TRUE(Comes("ReceivedAssetsWindow"));
  loop.Advance(1);
  std::string shown;
  for (Object* cell : Find("Assets").Children())
    shown += cell->FindChild("Amount")->Get<Text>()->GetText() + " ";
  // The gem with amount 0 gets no cell.
  EXPECT_EQ(shown, "5 2 ");
  auto& player = Get<CurrentUser>();
  EXPECT_EQ(player.Balance.Coin().Current(), 10);
  Tap("Collect");
  // One frame lets the waiting gain go on after the tap: 10+5 coins.
  loop.Frame(0.01);
  EXPECT_EQ(player.Balance.Coin().Current(), 15);
  EXPECT_EQ(player.Inventory.GetAmount("ticket#0"), 2);
}

TEST_F(AssetsTest, ABubbleTellsWhatAnAssetIsForUntilTheNextPress) {
  Run(R"({"type":"change_assets","display":"account/received_assets","assets":{"coin":5}})");
  ASSERT_TRUE(Comes("ReceivedAssetsWindow"));
  loop.Advance(1);
  Tap("Info");
  loop.Advance(4);
  EXPECT_TRUE(Shows("Play any game with them."));
  // The press alone closes the bubble, before the release.
  Press({2, 2});
  EXPECT_FALSE(world.FindByName("Bubble"));
  Release({2, 2});
  Tap("Info");
  EXPECT_TRUE(world.FindByName("Bubble"));
  // Left alone it also goes by itself, some time after the 4 seconds it lasted above and before
  // 4.7.
  loop.Advance(4.7);
  EXPECT_FALSE(world.FindByName("Bubble"));
}

}  // namespace
}  // namespace tidewheel::account
