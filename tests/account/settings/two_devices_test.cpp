#include "core/text/localize_manager.h"
#include "tests/whole_game.h"

namespace tidewheel::account {
namespace {

using TwoDevicesTest = WholeGameTest;

TEST_F(TwoDevicesTest, TheOldOneIsToldOnceThatItsAccountHasMoved) {
  SignIn();
  const int64_t account = Me();
  const std::string code = As(account, "PUT migration_codes/unlock")[0]["code"].Text();
  As(Server().Admit("another"), "PUT migration_codes/active_migrate", {{"migration_code", code}});
  ASSERT_TRUE(Until([&] { return Shows("Your account is open on another device."); }));
  Get<net::EventQueueHttpClient>().RunFromServerAsync({.api = "redemptions"}).Forget();
  Pass(2);
  Tap("DialogWindow/Panel/Buttons/Ok");
  ASSERT_TRUE(Comes("TopBar"));
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_NE(Me(), account);
}

}  // namespace
}  // namespace tidewheel::account
