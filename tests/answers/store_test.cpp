/*
 * Brings about the calls of the store, the bank and the bonuses, for TryEach to spoil their
 * answers. Server state that a call depends on, such as earlier purchases or the day of the wheel,
 * is set before the game signs in or reboots, so that the game meets it from the start.
 */
#include "account/items/inventory_data_source.h"
#include "shell/bridges/ads/ads_facade.h"
#include "store/bank/box_chip.h"
#include "store/pay_manager.h"
#include "tests/answers/regular.h"

namespace tidewheel::store {
namespace {

TEST_F(AnswersTest, OfTheStore) {
  keepsPlayer = true;
  Change("server/store.json", [](const Json& store) { store.Set("current_pays", Json::Array({"alipay"})); });
  // Asked of the server directly and not through As, so the order's events aren't played in the
  // game. What follows the url's last slash names the order: one that ends in /pay/17 gives 17.
  auto order = [this] {
    const std::string url =
        Server()
            .Ask(me, "POST orders",
                 Json::Parse(R"({"product_id":"coins_1","sub_type":"alipay"})"))["events"][size_t{0}]["url"]
            .Text();
    return url.substr(url.rfind('/') + 1);
  };
  TryEach({
      {.path = "inventory",
       .act = [&] { Press({"Inventory"}), Get<account::InventoryDataSource>().SyncItems().Forget(); }},
      {.path = "iap_purchases/free",
       .act =
           [&] {
             // Four purchases of coins_1 are on record before he signs in and opens the store.
             Do(R"({"do":"server","kept":"purchases","set":{"times":{"coins_1":4}}})");
             SignIn();
             Press({"store/Store", "Pack/Free"});
           },
       .needsSignIn = true},
      {.path = "orders", .act = [&] { Get<PayManager>().Order("alipay", {.sku = "coins_1"}, {}); }},
      {.path = "orders/check", .act = [&] { Get<PayManager>().ConfirmPay(); }},
      {.path = "",
       .holding = "DELETE",
       .act = [&] { Get<PayManager>().CancelOrder(order(), {}), Press({"Ok"}); }},
  });
}

TEST_F(AnswersTest, OfTheBankAndBonuses) {
  keepsPlayer = true;
  auto toChips = [this] { Get<BoxChipManager>().ChangeBoxToChip(1, {}); };
  auto toBox = [this] { Get<BoxChipManager>().ChangeChipToBox(1000, {}); };
  // There and back, so that he runs out of neither.
  auto exchange = [this](auto there, auto back) {
    Get<shell::GameObjectFactory>().ShowTaskAsync<BoxChipWindow>().Forget();
    // Waits for the window to open, and below for the first exchange to end before the next
    // begins.
    Pass(0.6);
    there();
    Pass(0.6);
    back();
  };
  TryEach({
      {.path = "withdraw_records", .act = [&] { Press({"bank/Bank"}); }},
      {.path = "exchange_chip", .act = [&] { exchange(toBox, toChips); }, .needsSignIn = true},
      {.path = "exchange_box", .act = [&] { exchange(toChips, toBox); }, .needsSignIn = true},
      {.path = "get_wheel_bonus",
       .act =
           [&] {
             // Puts the wheel's day to yesterday, so that a bonus is due today.
             Server().Act(
                 me, [](server::Casino& casino) { casino.Kept("wheel").Set("day", casino.Today() - 1); });
             Reboot();
             Press({"Daily/Collect"});
           },
       .needsSignIn = true},
      {.path = "ad_bonus",
       .act =
           [&] {
             // Tells the phone how the ad will end before it is shown.
             Do(R"({"do":"phone","set":"ad","to":{"ends":"Rewarded"}})");
             Get<shell::AdsFacade>().ShowRewardedVideoAndGetRewardAsync("lobby").Forget();
           },
       .needsSignIn = true},
  });
}

}  // namespace
}  // namespace tidewheel::store
