#include "account/settings/user_migration_manager.h"
#include "core/text/localize_manager.h"
#include "server/server.h"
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
  Get<net::EventQueueHttpClient>().RunFromServerAsync({.api = "redemptions", .isBusy = true}).Forget();
  Pass(2);
  Tap("DialogWindow/Panel/Buttons/Ok");
  ASSERT_TRUE(Comes("TopBar"));
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_NE(Me(), account);
}

// As he has come: what the device itself leads to stays.
TEST_F(TwoDevicesTest, WhoHasSignedInByALoginComesToTheMovedAccountByIt) {
  SignIn();
  const int64_t own = Me(), moved = Server().Admit("old phone");
  Server().Ask(server::nobody, "POST session",
               Json::Parse(R"({"device_id":"b","type":"email","email":"m@b.c","password":"secret1"})"));
  auto startAnew = [&] {
    Get<shell::ISceneLoader>().Reboot();
    Pass(1);
    return Comes("TopBar");
  };
  Get<AccountDataSource>().SetLastUserTypeEmail("m@b.c", "secret1");
  ASSERT_TRUE(startAnew());
  EXPECT_NE(Me(), own);
  Get<UserMigrationManager>().SubmitMigration(As(moved, "PUT migration_codes/unlock")[0]["code"].Text());
  ASSERT_TRUE(Comes("DialogWindow"));
  ASSERT_TRUE(startAnew());
  EXPECT_EQ(Me(), moved);
  Get<AccountDataSource>().SetLastUserTypeDevice();
  ASSERT_TRUE(startAnew());
  EXPECT_EQ(Me(), own);
}

}  // namespace
}  // namespace tidewheel::account
