/*
 * Signs in once to learn which content files a start asks for, then starts anew for each file and
 * each way of losing it, and expects the lobby every time.
 */
#include <set>

#include "server/server.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "tests/whole_game.h"

namespace tidewheel::shell {
namespace {

// No file that a first start asks for keeps the player out, whatever becomes of it.
TEST_F(WholeGameTest, TheLobbyOpensWithoutAnyFileOfItsContent) {
  SignIn();
  std::set<std::string> files;
  for (const server::Call& call : Server().Received()) {
    if (call.path.starts_with("/content/")) files.insert(call.path);
  }
  EXPECT_GE(files.size(), 5u);
  EXPECT_TRUE(Get<GameInfoDataSource>().GetLobbyGameInfo("dragon_boat"));

  const std::pair<const char*, server::Fault> faults[] = {
      {"missing", {.answer = 404}}, {"cut", {.cut = server::Cut::before}}, {"stalled", {.delay = 1000}}};
  for (const std::string& file : files) {
    // The pair is copied, so filling in the fault below leaves the table as it is.
    for (auto [what, fault] : faults) {
      SCOPED_TRACE(file + " is " + what);
      ForgetAll();
      Start();
      fault.on = file;
      // High enough that repeated requests for the file meet the fault too.
      fault.times = 1000;
      Server().Add(fault);
      ASSERT_TRUE(Comes("TopBar", 15));
    }
  }
}

}  // namespace
}  // namespace tidewheel::shell
