/*
 * Plays from signing in to the pay table of a game, then fetches the address that was opened from
 * the server itself. The simulated opener only notes addresses, which lets the test read the page.
 */
#include "engine/platform/url_opener.h"
#include "engine/web/web_client.h"
#include "server/server.h"
#include "tests/whole_game.h"

namespace tidewheel::shell {
namespace {

using PayTableTest = WholeGameTest;
using testing::HasSubstr;

TEST_F(PayTableTest, OpensInTheBrowserAndHasThePaysThatTheServerKnows) {
  SignIn();
  Enter("lucky_harbor");
  Tap("PayTable");
  Pass(1);
  Tap("Panel/Page");
  Pass(1);
  Tap("Sheet/Open");
  auto& opened = dynamic_cast<SimulatedUrlOpener&>(Get<IUrlOpener>()).opened;
  ASSERT_EQ(opened.size(), 1);
  auto get = [this](std::string url) { return Await(Get<IWebClient>().SendAsync({.url = url})); };
  WebResponse page = get(opened[0]);
  EXPECT_THAT(page.Header("Content-Type"), HasSubstr("text/html"));
  EXPECT_THAT(page.body, HasSubstr("<h1>Lucky Harbor</h1>"));
  // The row for Seven needs three pays in a row, each a whole number above zero.
  EXPECT_THAT(page.body, testing::ContainsRegex("<td>Seven(<td>[1-9][0-9]*){3}<"));
  EXPECT_THAT(get(Server().Url() + "/zh-TW/tutorials/derby").body, HasSubstr("沒有固定賠率表"));
  // The name decodes to a tag in angle brackets and belongs to no game, so the answer is 404.
  EXPECT_EQ(get(Server().Url() + "/en/tutorials/%3Cscript%3E").status, 404);
}

}  // namespace
}  // namespace tidewheel::shell
