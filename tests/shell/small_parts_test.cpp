#include "shell/app_info.h"
#include "shell/global_common_config_data_source.h"
#include "shell/important_update_checker.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

TEST_F(DialogsTest, SwitchesThatAreNotNamedAreOn) {
  auto& config = Get<GlobalCommonConfigDataSource>();
  Await(Run({R"("type":"sync_global_common_config","enable_redeem_code":false)"}));
  EXPECT_FALSE(config.Data().enable_redeem_code);
  Await(Run({R"("type":"sync_global_common_config","enable_task":false)"}));
  EXPECT_TRUE(config.Data().enable_redeem_code);
  EXPECT_FALSE(config.Data().enable_task);
}

TEST_F(DialogsTest, AnImportantUpdateIsShownUntilItIsClosed) {
  // Whether this version shows it.
  auto start = [&](const char* version, bool closes) {
    Container app(&world.App());
    app.BindValue(AppInfo{version});
    app.Bind<ImportantUpdateChecker>();
    app.Start();
    loop.Advance(1);
    bool isShown = world.FindByName("ImportantUpdate") != nullptr;
    if (closes) Tap("Close");
    if (Object* open = world.FindByName("ImportantUpdate")) open->DestroyNow();
    return isShown;
  };
  EXPECT_TRUE(start("1.0", false));
  EXPECT_TRUE(start("1.0", true));
  EXPECT_FALSE(start("1.0", false));
  EXPECT_TRUE(start("1.1", false));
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
