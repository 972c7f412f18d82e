/*
 * Checks when the game asks for a rating and where the answer leads, and beside that the switches
 * of the common config and the notice of an important update. Events go in as a batch, and the
 * tests read the open windows and dialogs.
 */
#include "shell/rate_window.h"

#include "shell/app_info.h"
#include "shell/global_common_config_data_source.h"
#include "shell/important_update_checker.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

class RateTest : public DialogsTest {
 protected:
  // Whether the server's wish opens the window.
  bool Ask(const char* url) {
    std::string event = fmt::format(R"("type":"request_store_review","url":"{}","service_id":7)", url);
    // The error is queued behind the request, so its dialog "next" shows that the batch has gone
    // on.
    Run({event.c_str(), R"("type":"error","msg":"next")"}).Forget();
    loop.Advance(1);
    return world.FindByName("RateWindow") != nullptr;
  }
  std::string Stars() {
    std::string shown;
    for (Object* star : world.FindByName("Stars")->Children()) {
      shown += star->Get<Image>()->GetSprite() == catalog->Get<Sprite>("shell/star") ? '*' : '.';
    }
    return shown;
  }
};

TEST_F(RateTest, WhoLikesTheGameGoesToTheStoreOnce) {
  EXPECT_TRUE(Ask(""));
  EXPECT_EQ(Stars(), "*****");
  EXPECT_FALSE(world.FindByName("Guide"));
  Tap("Rate");
  EXPECT_EQ(Dialogs(), "next|OK");
  Tap("Ok");

  // Rating without an address opened no store, so the game may ask again. Once the store has been
  // opened it doesn't, and "next" comes up at once.
  EXPECT_TRUE(Ask("https://store"));
  Tap("Rate");
  EXPECT_THAT(urls.opened, testing::ElementsAre("https://store"));
  Tap("Ok");
  EXPECT_FALSE(Ask("https://store"));
  EXPECT_EQ(Dialogs(), "next|OK");
}

TEST_F(RateTest, OthersAreLedToTheCustomerService) {
  EXPECT_TRUE(Ask("https://store"));
  // With two stars the way leads to the customer service: no address is opened, and the rating
  // window stays.
  Tap("2");
  EXPECT_EQ(Stars(), "**...");
  Tap("Rate");
  EXPECT_THAT(Dialogs(), testing::StartsWith("Contact us|"));
  loop.Frame(0.01);
  Tap("Ok");
  EXPECT_EQ(Dialogs(), "Coming soon!|OK");
  EXPECT_TRUE(world.FindByName("RateWindow"));
  EXPECT_TRUE(urls.opened.empty());
}

TEST_F(DialogsTest, SwitchesThatAreNotNamedAreOn) {
  auto& config = Get<GlobalCommonConfigDataSource>();
  Await(Run({R"("type":"sync_global_common_config","enable_redeem_code":false)"}));
  EXPECT_FALSE(config.Data().enable_redeem_code);
  // The second event doesn't name the redeem code, which goes back to on instead of keeping the
  // off from before.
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

}  // namespace
}  // namespace tidewheel::shell
