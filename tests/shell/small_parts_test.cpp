/*
 * Checks small things the player is shown or granted: switches from the server, the important
 * update, and the notices about a lost connection. Events and a pretended network state go in, and
 * the windows on the screen are looked at.
 */
#include "net/channel/action_cable_game_client.h"
#include "shell/global_common_config_data_source.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

TEST_F(DialogsTest, SwitchesThatAreNotNamedAreOn) {
  auto& config = Get<GlobalCommonConfigDataSource>();
  Await(Run({R"("type":"sync_global_common_config","enable_redeem_code":false)"}));
  EXPECT_FALSE(config.Data().enable_redeem_code);
  // Each message replaces the whole configuration. This one doesn't name enable_redeem_code, so
  // that goes back to true.
  Await(Run({R"("type":"sync_global_common_config","enable_task":false)"}));
  EXPECT_TRUE(config.Data().enable_redeem_code);
  EXPECT_FALSE(config.Data().enable_task);
}

TEST_F(DialogsTest, AnImportantUpdateIsShownUntilItIsClosed) {
  // Whether the game shows it when it starts.
  auto start = [&] {
    // Removes what an earlier call left open, so that the result speaks of this start alone.
    if (Object* open = world.FindByName("ImportantUpdate")) open->Destroy();
    Await(catalog->InstantiateAsync("shell/greeting"));
    loop.Advance(1);
    return world.FindByName("ImportantUpdate") != nullptr;
  };
  EXPECT_FALSE(start());
  preferences.SetText(readUpdate, "");
  EXPECT_TRUE(start());
  // Having been shown is not enough. The update comes again until Close is tapped.
  EXPECT_TRUE(start());
  Tap("Close");
  EXPECT_FALSE(start());
}

TEST_F(DialogsTest, ThePlayerSeesThatAGameIsCutOff) {
  auto& notices = Get<net::IConnectionNotices>();
  Subscription shown = notices.ShowReconnecting();
  EXPECT_TRUE(world.FindByName("Reconnecting"));
  // The sign stays as long as its subscription does.
  shown.End();
  loop.Frame(0.01);
  EXPECT_FALSE(world.FindByName("Reconnecting"));

  notices.OfferReboot();
  EXPECT_EQ(Dialogs(), "Restart needed|We could not reconnect you. Please restart the game.|Restart");
  loop.Frame(0.01);
  Tap("Ok");
  EXPECT_TRUE(Comes("Login"));
}

TEST_F(DialogsTest, ThePlayerSeesThatThereIsNoNetwork) {
  for (bool isReachable : {true, false, true}) {
    network.isReachable = isReachable;
    loop.Advance(1.1);
    EXPECT_EQ(world.FindByName("NoNet") == nullptr, isReachable);
  }
}

}  // namespace
}  // namespace tidewheel::shell
