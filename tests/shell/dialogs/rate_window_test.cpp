/*
 * Sends the event that asks for a rating and follows where the player's stars lead: many to the
 * store, few to the customer service. Ask puts an error event behind it, whose "next" dialog shows
 * that the rating is over or was passed by. Stars reads the row from the pictures it shows.
 */
#include "shell/dialogs/rate_window.h"

#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

// The ids are appended, so a chat opened twice would show as "77" and not pass for one.
struct TestCustomerService : ICustomerService, Scoped {
  void OpenChat(std::string userId) override { asked += userId; }
  std::string asked;
};

class RateTest : public DialogsTest {
 protected:
  RateTest()
      : DialogsTest([](Container& game) { game.Bind<TestCustomerService>().As<ICustomerService>(); }) {}

  // Whether the server's wish opens the window.
  bool Ask(const char* url) {
    std::string event = fmt::format(R"("type":"request_store_review","url":"{}","service_id":7)", url);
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

  // The window comes again, since a rating without an address has opened nothing and does not
  // count.
  EXPECT_TRUE(Ask("shop://opens-nowhere"));
  Tap("Rate");
  EXPECT_THAT(Dialogs(), testing::HasSubstr("shop://opens-nowhere"));
  // Two dialogs are open, the notice about the address and "next", and each takes its own press.
  Tap("Ok");
  Tap("Ok");

  EXPECT_TRUE(Ask("https://store"));
  Tap("Rate");
  EXPECT_THAT(urls.opened, testing::ElementsAre("https://store"));
  Tap("Ok");
  // Now that a store has really been opened, the event passes by and the list goes straight on to
  // "next".
  EXPECT_FALSE(Ask("https://store"));
  EXPECT_EQ(Dialogs(), "next|OK");
}

TEST_F(RateTest, OthersAreLedToTheCustomerService) {
  EXPECT_TRUE(Ask("https://store"));
  Tap("2");
  EXPECT_EQ(Stars(), "**...");
  Tap("Rate");
  EXPECT_THAT(Dialogs(), testing::StartsWith("Contact us|"));
  loop.Frame(0.01);
  Tap("Ok");
  EXPECT_EQ(Get<TestCustomerService>().asked, "7");
  // The window stays open behind the chat and nothing has gone to the store.
  EXPECT_TRUE(world.FindByName("RateWindow"));
  EXPECT_TRUE(urls.opened.empty());
}

}  // namespace
}  // namespace tidewheel::shell
