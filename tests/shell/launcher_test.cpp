/*
 * Starts the game on the virtual clock and follows it from its first scene, through the sign-in,
 * to the lobby the server names. It then restarts it repeatedly and compares what is left.
 */
#include "core/time/server_time.h"
#include "tests/shell/game.h"

namespace tidewheel::shell {
namespace {

TEST_F(ShellTest, TheServerShowsTheFirstScene) {
  launcher->Start();
  EXPECT_EQ(Scenes(), "start ");
  ASSERT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Scenes(), "start shell/lobby ");
  EXPECT_EQ(world.ActiveScene().Name(), "shell/lobby");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition") && !world.FindByName("Login"); }));
}

TEST_F(ShellTest, WhatAnOlderVersionHasDownloadedGoesOnce) {
  // The first start deletes the file and notes this in the preferences. The second finds the note
  // and keeps the file.
  for (bool isKept : {false, true}) {
    folder.Write("content/old", "bytes");
    launcher->Start();
    EXPECT_EQ(folder.Has("content/old"), isKept);
  }
  EXPECT_EQ(preferences.GetInteger("__1.4.7_cache_cleared"), 1);
}

TEST_F(ShellTest, ARebootLeavesNothingBehind) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  std::string first = Counts();
  for (int i = 0; i < 3; ++i) {
    Ref<ISceneLoader> loader = Get<ISceneLoader>();
    core::ServerTime& time = Get<core::ServerTime>();
    world.Make("Kept").SetScene(world.Lasting());
    loader->Download("Lobby");
    loader->LoadAsync("Lobby").Forget();
    loader->Reboot();
    // A second request in the same frame must change nothing. The restart happens in the next
    // frame, so the loader is still there right after asking.
    loader->Reboot();
    EXPECT_TRUE(loader);
    loop.Frame(0);
    EXPECT_FALSE(loader);
    // The server's time belongs to the platform and not to the game, so the same object must still
    // be there after the restart.
    EXPECT_EQ(&Get<core::ServerTime>(), &time);
    EXPECT_EQ(Scenes(), "start ");
    EXPECT_TRUE(Comes("Lobby"));
    EXPECT_EQ(Counts(), first);
  }
}

}  // namespace
}  // namespace tidewheel::shell
