/*
 * Checks how scenes replace each other: what happens when one can't be had, when several are asked
 * for at once, and whether repeated visits leave anything behind. A failed load keeps the old
 * scene and offers a restart.
 */
#include "tests/shell/game.h"

namespace tidewheel::shell {
namespace {

TEST_F(ShellTest, ASceneThatCannotBeHadEndsInARestart) {
  Answer("session", R"([{"type": "load_scene", "scene": "Nowhere"}])");
  launcher->Start();
  ASSERT_TRUE(Comes("Transition"));
  ASSERT_TRUE(Comes("DialogWindow"));
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
  EXPECT_EQ(Scenes(), "start ");
  Tap("Ok");
  EXPECT_TRUE(Comes("Lobby"));
  EXPECT_FALSE(world.FindByName("DialogWindow"));
}

TEST_F(ShellTest, TheOfferToRestartGoesWhenAnotherSceneComes) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  auto& loader = Get<ISceneLoader>();
  // Fails twice, so that a second offer left behind by the repetition would still be found after
  // the good load.
  for (int i = 0; i < 2; ++i) {
    Task<> load = loader.LoadAsync("nowhere");
    EXPECT_TRUE(Comes([&] { return !load.IsRunning(); }));
    load.Failure();
  }
  EXPECT_TRUE(world.FindByName("DialogWindow"));
  Await(loader.LoadAsync("Lobby"));
  loop.Frame(0.01);
  EXPECT_FALSE(world.FindByName("DialogWindow"));
}

TEST_F(ShellTest, ScenesTakeEachOthersPlace) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  auto& loader = Get<ISceneLoader>();
  Await(loader.LoadAdditiveAsync("demo/look"));
  EXPECT_EQ(world.ActiveScene().Name(), "demo/look");

  // All at once: the last one stays.
  Task<> first = loader.LoadAsync("demo/look"), missing = loader.LoadAsync("nowhere"),
         last = loader.LoadAsync("Lobby");
  // Awaiting the last one is enough: the two before it have ended by then, and the failed one in
  // the middle doesn't stop what follows.
  Await(last);
  EXPECT_EQ(first.Status(), TaskStatus::Done);
  EXPECT_EQ(missing.Status(), TaskStatus::Failed);
  missing.Failure();
  EXPECT_EQ(Scenes(), "start demo/look shell/lobby ");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
}

TEST_F(ShellTest, VisitsLeaveNothingBehind) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  std::string after3;
  for (int i = 1; i <= 30; ++i) {
    Await(Get<ISceneLoader>().LoadAsync("demo/look"));
    Await(Get<ISceneLoader>().LoadAsync("Lobby"));
    // By the third round whatever is made once and kept is there. Anything that grows during the
    // other 27 rounds was left behind.
    if (i == 3) after3 = Counts();
  }
  EXPECT_EQ(Counts(), after3);
}

}  // namespace
}  // namespace tidewheel::shell
