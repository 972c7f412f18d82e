#include "core/server_time.h"
#include "tests/shell/game.h"

namespace tidewheel::shell {
namespace {

TEST_F(ShellTest, TheServerShowsTheFirstScene) {
  launcher->Start();
  EXPECT_EQ(Scenes(), "shell/login ");
  ASSERT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Scenes(), "shell/login shell/lobby ");
  EXPECT_EQ(world.ActiveScene().Name(), "shell/lobby");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition") && !world.FindByName("Login"); }));
}

TEST_F(ShellTest, ARebootLeavesNothingBehind) {
  auto count = [&] {
    EXPECT_TRUE(Comes("Lobby"));
    loop.Advance(1);
    return fmt::format("{} objects, {} tasks, {} subscriptions, {} tweens", world.ObjectCount(),
                       RunningTask::WaitingCount(), Subscription::Count(), tweens.Count());
  };
  launcher->Start();
  std::string first = count();
  for (int i = 0; i < 3; ++i) {
    Ref<ISceneLoader> loader = Get<ISceneLoader>();
    core::ServerTime& time = Get<core::ServerTime>();
    world.Make("Kept").SetScene(world.Lasting());
    loader->Download("Lobby");
    loader->LoadAsync("Lobby").Forget();
    loader->Reboot();
    loader->Reboot();
    EXPECT_TRUE(loader);
    loop.Frame(0);
    EXPECT_FALSE(loader);
    EXPECT_EQ(&Get<core::ServerTime>(), &time);
    EXPECT_EQ(Scenes(), "shell/login ");
    EXPECT_EQ(count(), first);
  }
}

}  // namespace
}  // namespace tidewheel::shell
