#include "tests/shell/game.h"

namespace tidewheel::shell {
namespace {

TEST_F(ShellTest, ThePlayerComesToTheLobby) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Scenes(), "");
}

}  // namespace
}  // namespace tidewheel::shell
