/*
 * Starts the launcher in developer scenes where the game is answered by a file or by a program,
 * and checks that the player gets in without the server being asked. The fixture binds the app
 * folder before EnterGame starts the launcher, so files a test writes there must be written before
 * that call.
 */
#include "account/sign_in/dev_game_sources.h"
#include "tests/account/sign_in/game.h"

namespace tidewheel::account {
namespace {

// A developer's first screen.
class DevLoginTest : public SignInTest {
 protected:
  explicit DevLoginTest(const char* scene = "account/sign_in/dev_json") : SignInTest(scene) {
    platform.BindValue(AppFolders::Find(folder.PathOf("app")));
  }
  void EnterGame() {
    launcher->Start();
    ASSERT_TRUE(Comes("Leave"));
    // By now the game's own button is up, so a request to enter would already be here.
    EXPECT_TRUE(server->Received("enter").empty());
  }
};

TEST_F(DevLoginTest, LeadsIntoAGameThatAFileAnswers) {
  EnterGame();
  loop.Advance(1);
  Tap("Leave");
  EXPECT_TRUE(Comes("Lobby"));
  EXPECT_FALSE(world.FindByName("Leave"));
}

class DevLogicTest : public DevLoginTest {
 protected:
  DevLogicTest() : DevLoginTest("account/sign_in/dev_logic") {}
};

// The program gets each of its arguments as it stands.
TEST_F(DevLogicTest, AProgramMakesTheResults) {
  folder.Write("rules/main", R"(echo "{\"responses\":[\"$1\",\"$2\",\"$#\"]}")");
  folder.Write("app/data/developer.json", Json::Object({{"scriptCommand", "sh"},
                                                        {"scriptProject", folder.PathOf("rules")},
                                                        {"scriptFile", "main"}})
                                              .Write());
  EnterGame();
  auto& api = Get<net::IGameRemoteApi>();
  auto confirm = [&](const char* records, const char* feature) {
    return Await(api.ConfirmAsync("dev", Json::Parse(records), {{"feature", feature}})).content.Write();
  };
  EXPECT_EQ(confirm("[1]", "x"), "{}");
  // The script prints its first two arguments and their number. The feature comes back letter for
  // letter and the number is 2, so neither its spaces nor its semicolon have split it.
  EXPECT_EQ(confirm("[2]", "$(touch here); x"), R"({"batch":["lucky_harbor","$(touch here); x","2"]})");
  EXPECT_FALSE(folder.Has("rules/here"));
}

}  // namespace
}  // namespace tidewheel::account
