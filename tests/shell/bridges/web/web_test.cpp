/*
 * Tests the addresses of web pages and the windows that show them, opened by a server event or
 * from a game. The fixture adds a container for the entered game below that of the lobby, and Page
 * reads the address on show, so the tests can compare paths while the phone's "web" setting delays
 * or fails a page.
 */
#include "core/text/localize_manager.h"
#include "shell/bridges/web/web_view_url_mgr.h"
#include "tests/shell/bridges/bridges.h"

namespace tidewheel::shell {
namespace {

class WebTest : public BridgesTest {
 protected:
  WebTest() {
    game.BindValue(EnteredGame{"cherries"});
    InstallGameWebPages(game);
  }
  // As in the scene of the game.
  Object& ShowInGame(const char* key) {
    // Hands over the game's container, where EnteredGame and the web pages are installed.
    return world.Copy(*catalog->GetTemplate(key), world.FindByName("Lobby"), &game);
  }
  // The address of the page that shows; empty when none does.
  std::string Page() {
    Object* address = world.FindByName("Address");
    // Cuts off the server's own address, which leaves a path such as
    // "/en/tutorials/cherries?user_id=42". A text shorter than that address would make substr
    // throw.
    return address ? address->Get<Text>()->GetText().substr(server->Url().size()) : "";
  }

  Container game{&world.App()};
};

TEST_F(WebTest, PagesAreInThePlayersLanguage) {
  auto& urls = game.Get<WebViewUrlMgr>();
  // French has no pages of its own and falls back to "en".
  for (auto [language, code] : {std::pair{"zh-TW", "zh-TW"}, {"zh-CN", "zh-CN"}, {"fr", "en"}}) {
    core::Utils::LocalizeManager().SetCurrentLanguageCode(language);
    EXPECT_EQ(urls.GetGamePayTableUrl(),
              fmt::format("{}/{}/tutorials/cherries?user_id=42", server->Url(), code));
    EXPECT_EQ(urls.GetGameChartUrl(), fmt::format("{}/{}/trends/cherries?user_id=42", server->Url(), code));
  }
  EXPECT_THROW(urls.GetWebUrl(""), std::invalid_argument);
  EXPECT_THROW(urls.GetWebUrl("", "tutorials"), std::invalid_argument);
}

TEST_F(WebTest, TheServerOpensAPage) {
  Run({R"("type":"show_webview","resource":"shell/web_window","path":"events/spring")",
       R"("type":"error","msg":"next")"})
      .Forget();
  EXPECT_TRUE(Comes("Loader"));
  EXPECT_TRUE(Comes("Address"));
  EXPECT_FALSE(world.FindByName("Loader"));
  EXPECT_EQ(Page(), "/en/events/spring?user_id=42");
  auto place = [&](const char* name) {
    Rect rect = stage.ViewOf(Find(name)).ToScreen(Find(name));
    // Rounds to whole pixels, so tiny differences in the layout don't count.
    return fmt::format("{:.0f} {:.0f} {:.0f} {:.0f}", rect.x, rect.y, rect.width, rect.height);
  };
  loop.Advance(1);
  EXPECT_EQ(place("Sheet"), place("Content"));
  EXPECT_EQ(Dialogs(), "");
  // The event lasts as long as its window; only when that is gone may the next one show its
  // dialog.
  world.FindByName("WebWindow")->Destroy();
  loop.Frame(0.01);
  EXPECT_EQ(Page(), "");
  EXPECT_EQ(Dialogs(), "next|OK");
}

TEST_F(WebTest, APageThatDoesntComeSaysSo) {
  // Without a path the event ends by itself and leaves no window behind.
  Await(Run({R"("type":"show_webview","resource":"shell/web_window")"}));
  EXPECT_FALSE(world.FindByName("WebWindow"));
  SetPhone("web", R"({"error": "no route"})");
  Run({R"("type":"show_webview","resource":"shell/web_window","path":"news")"}).Forget();
  EXPECT_TRUE(Comes("Failure"));
  EXPECT_FALSE(world.FindByName("Loader"));
}

TEST_F(WebTest, APayTableOpensAndCloses) {
  ShowInGame("shell/pay_table");
  loop.Advance(1);
  EXPECT_EQ(Page(), "");
  // The second round shows that closing leaves the pay table fit to be opened again.
  for (int i = 0; i < 2; ++i) {
    Tap("PayTable");
    EXPECT_TRUE(Comes("Address"));
    EXPECT_EQ(Page(), "/en/tutorials/cherries?user_id=42");
    loop.Advance(1);
    Tap("Close");
    EXPECT_EQ(Page(), "");
  }
}

TEST_F(WebTest, AChartShowsWhenItIsThere) {
  // The page takes 5 seconds and starts to load with the chart, not with the tap. Closing hides it
  // without stopping the load: after 6 seconds in all nothing shows, yet the next tap brings the
  // page at once.
  SetPhone("web", R"({"seconds": 5})");
  preferences.SetInteger("trend_chart", 1);
  Object& chart = ShowInGame("shell/trend_chart");
  loop.Advance(1);
  Tap("Open");
  EXPECT_TRUE(world.FindByName("Loading"));
  Tap("Close");
  EXPECT_FALSE(world.FindByName("Loading"));
  loop.Advance(5);
  EXPECT_EQ(Page(), "");
  Tap("Open");
  EXPECT_EQ(Page(), "/en/trends/cherries?user_id=42");
  chart.Destroy();
  loop.Frame(0.01);
  EXPECT_EQ(Page(), "");

  SetPhone("web", R"({"error": "no route"})");
  ShowInGame("shell/trend_chart");
  loop.Advance(1);
  // The first load has failed by now, so opening must not settle for that failure.
  SetPhone("web", "{}");
  Tap("Open");
  EXPECT_TRUE(Comes("Address"));  // loaded anew

  // With the preference at 0 the chart offers no button to open it.
  preferences.SetInteger("trend_chart", 0);
  Object& none = ShowInGame("shell/trend_chart");
  loop.Frame(0.01);
  EXPECT_FALSE(none.FindChild("Open")->IsActive());
}

}  // namespace
}  // namespace tidewheel::shell
