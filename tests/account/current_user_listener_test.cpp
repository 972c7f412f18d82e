/*
 * Checks where a player is led who lacks something. Each case causes a lack, by a check on the
 * player or by an event of the server, then looks for the dialog, taps its button and compares the
 * window that the fake store noted. The cases share one game and run in order, so what one changes
 * holds for those after it.
 */
#include "account/current_user_listener.h"

#include "tests/account/game.h"

namespace tidewheel::account {
namespace {

// Notes which window the player was led to.
class StoreWindows : public IStoreWindows, public Scoped {
 public:
  // The tab is noted by its number, which the cases expect as in \"store 3\".
  void OpenStore(StoreProductType tab) override { opened = "store " + std::to_string(static_cast<int>(tab)); }
  void OpenBank() override { opened = "bank"; }
  void OpenBoxChip() override { opened = "chips"; }
  void OpenVipTable() override { opened = "VIP table"; }

  std::string opened;
};

class CurrentUserListenerTest : public AccountTest {
 protected:
  CurrentUserListenerTest() {
    // This is set before Open, so that the fake store is there when the game opens.
    installMore = [this](Container& game) { game.BindInstance(*store).As<IStoreWindows>(); };
    Open(R"("nodes":[], "games":[])");
    // The ticket case asks for this item by its name.
    Run(R"({"type":"sync_all_items_data","items":[{"name":"ticket#0","tag":"ticket"}]})");
  }
  Owned<StoreWindows> store = MakeOwned<StoreWindows>();
};

TEST_F(CurrentUserListenerTest, WhoLacksSomethingIsLedToWhereItIsToBeHad) {
  auto& player = Get<CurrentUser>();
  // Nothing is checked yet: this returns a function that the loop calls in its turn. The type is
  // copied into it, because the parameter is gone by then.
  auto lacks = [&](CurrencyType type) { return [&player, type] { player.ValidateEnough(1, type); }; };
  auto tells = [&](const char* event) {
    // The player gets one box before the event. It stays for the last case, where a lack of coins
    // leads to the bank, while the first case, without boxes, leads to the store.
    return
        [this, event] { Run(std::string(R"({"type":"sync_balance","box":1}, {"type":")") + event + "\"}"); };
  };
  // A null title is not looked for, and an empty `opened` means that the button must lead nowhere,
  // as in the case of the boxes.
  struct {
    std::function<void()> happens;
    const char *title, *message;
    const char* opened = "";
    const char* button = "OK";
  } cases[] = {
      {lacks(CurrencyType::Coin), "Out of coins", "You need more coins for this. Check out the store!",
       "store 0"},
      {lacks(CurrencyType::Gem), "Out of gems", "You need more gems for this. Check out the store!",
       "store 1"},
      {lacks(CurrencyType::Box), "Not enough boxes", "You need more boxes for this."},
      {lacks(CurrencyType::Chip), "Out of chips",
       "You need more chips for this. You can exchange boxes for them.", "chips"},
      {[&] { player.Vip.ValidateIsVip(); }, nullptr, "This is for VIP players."},
      {[&] { player.Vip.ValidateIsReachVip(3); }, nullptr, "This opens at VIP level Gold.", "store 0",
       "Become VIP"},
      {[&] { player.ValidateEnough(1, "ticket#0"); }, nullptr, "You need more of this: Tickets", "store 3"},
      // The server leads to the store, boxes or not.
      {tells("render_no_enough_coin"), "Out of coins", "You need more coins for this. Check out the store!",
       "store 0"},
      {tells("render_no_enough_gem"), "Out of gems", "You need more gems for this. Check out the store!",
       "store 1"},
      {tells("render_no_enough_chip"), "Out of chips",
       "You need more chips for this. You can exchange boxes for them.", "chips"},
      {lacks(CurrencyType::Coin), "Out of coins", "You still have boxes in the bank. Turn one into coins!",
       "bank"},
  };
  for (auto& c : cases) {
    // Without this, the window of the case before could pass for the one of this case.
    store->opened.clear();
    c.happens();
    loop.Advance(1);
    EXPECT_TRUE(Shows(c.message)) << c.message;
    if (c.title) EXPECT_TRUE(Shows(c.title)) << c.message;
    // The dialog alone must not open a window; that takes the tap.
    EXPECT_EQ(store->opened, "");
    TapText(c.button);
    EXPECT_EQ(store->opened, c.opened) << c.message;
  }
}

TEST_F(CurrentUserListenerTest, TheServersNextEventWaitsForTheAnswer) {
  // Both events come in one message. The gems stay at 0 for 5 seconds, while the dialog is open,
  // and become 3 only after the tap, which shows that the second event was held back and not lost.
  Run(R"({"type":"render_no_enough_gem"}, {"type":"sync_balance","gem":3})");
  loop.Advance(5);
  EXPECT_EQ(Get<CurrentUserBalance>().Gem().Current(), 0);
  TapText("OK");
  EXPECT_EQ(Get<CurrentUserBalance>().Gem().Current(), 3);
}

}  // namespace
}  // namespace tidewheel::account
