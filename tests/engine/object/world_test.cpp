/*
 * Checks the life of scenes, objects and components in a world: the order of their steps, which
 * services they are given, and what is left after destruction. The small components here write
 * each step into one shared string, and a test compares that string with the order it expects.
 * Reading it through Events empties it, so each comparison covers only what happened since the one
 * before. Steps that wait for a frame appear only after loop.Frame.
 */
#include "engine/object/world.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/inject/injected.h"
#include "engine/object/factory.h"

namespace tidewheel {
namespace {

std::string events;

struct Audio : Scoped, IInitializable, IDisposable {
  Audio() { events += "audio "; }
  void Initialize() override { events += "audio! "; }
  void Dispose() override { events += "audio. "; }
};

struct BestLuck {
  std::string player;
};

class View : public Component {
 public:
  class Factory : public tidewheel::Factory<View, BestLuck> {
    using tidewheel::Factory<View, BestLuck>::Factory;
  };
  std::string label;
  InjectedIfBound<Audio> audio;
  InjectedIfBound<BestLuck> info;

 private:
  void Note(const char* step) { events += label + step + " "; }
  // The mark tells whether an Audio could be had: "a+" with one, "a?" without. It also shows that
  // services are filled in before Created.
  void Created() override { Note(audio ? "+" : "?"); }
  void Enabled() override { Note("e"); }
  void Started() override { Note("s"); }
  void Disabled() override { Note("d"); }
  void Destroyed() override { Note("-"); }
  void AppPaused(bool) override { Note("p"); }
  BOOST_DESCRIBE_CLASS(View, (Component), (label, audio, info), (), ())
};

class AudioInstaller : public Component, public Installer {
  void Install(Container& container) override {
    events += "install ";
    container.Bind<Audio>();
  }
  BOOST_DESCRIBE_CLASS(AudioInstaller, (Component), (), (), ())
};

class Spawner : public Component {
  // Makes an object in the middle of loading, to show which scene that falls to.
  void Created() override { World::Get().Make("Spawned"); }
  BOOST_DESCRIBE_CLASS(Spawner, (Component), (), (), ())
};

class Faulty : public Component {
  void Update() override { throw std::runtime_error("no reels"); }
  BOOST_DESCRIBE_CLASS(Faulty, (Component), (), (), ())
};

class Worlds : public testing::Test {
 protected:
  // The string is global and outlives each fixture, so what an earlier test left in it has to go.
  Worlds() { events.clear(); }
  Object& Template(std::string name, Object* parent = nullptr) {
    Object& made = world.MakeTemplate(name, parent);
    // The label is a described field and goes along into copies, so their events carry the name of
    // the template.
    made.Add<View>().label = name;
    return made;
  }
  std::string Events() { return std::exchange(events, {}); }

  Loop loop;
  Container app;
  World world{loop, app};
};

TEST_F(Worlds, ASceneIsBoundCreatedInitialisedThenStarted) {
  Object& original = world.MakeTemplate("Lobby");
  Object& first = Template("a", &original);
  first.Add<AudioInstaller>();
  first.Add<Spawner>();
  Template("b", &first);
  Template("c", &original);
  Scene& login = world.AddScene("Login");

  auto told = world.SceneLoaded().Subscribe([&](const Ref<Scene>& scene) { events += scene->Name() + " "; });
  world.ForNextScene([&](Container& container) { events += &container == &app ? "wrong " : "handed "; });
  Ref<Scene> lobby = world.Load("Lobby", original);
  // The scene's own container is handed out before the installers run. Audio is built when the
  // first view needs it. Then each step is finished for all objects before the next begins, and
  // the scene is announced last. Started is missing, as it waits for the first frame.
  EXPECT_EQ(Events(), "handed install audio a+ b+ c+ ae be ce audio! Lobby ");
  // Load adds a scene beside the others and leaves the active one as it was.
  EXPECT_EQ(&world.ActiveScene(), &login);
  // The children of the template become the roots: a and c, with b below a. The third is the
  // object from Spawner.
  EXPECT_EQ(lobby->Roots().size(), 3u);  // what is born meanwhile belongs to it
  EXPECT_EQ(lobby->FindFirst<View>()->label, "a");
  loop.Frame(0.01);
  EXPECT_EQ(Events(), "as bs cs ");
  auto paused = world.AppPaused().Subscribe([](bool isPaused) { events += isPaused ? "pause " : "go on "; });
  world.SendPaused(true);
  EXPECT_EQ(Events(), "ap bp cp pause ");

  Ref<Object> kept = lobby->Roots()[1];
  // This is c. In the lasting scene it outlives LoadAlone, so the events below have neither "cd"
  // nor "c-".
  kept->SetScene(world.Lasting());
  Object& next = world.MakeTemplate("Next");
  Template("n", &next);
  EXPECT_EQ(world.LoadAlone("Next", next).Name(), "Next");
  // The old scene ends completely, its services last, before the new one begins. "n?" shows that
  // nothing of its Audio is passed on, and "handed" does not come again, as that call was for one
  // scene.
  EXPECT_EQ(Events(), "ad bd a- b- audio. n? ne Next ");
  EXPECT_FALSE(lobby);
  EXPECT_TRUE(kept);
  EXPECT_EQ(world.Scenes().size(), 1u);
}

TEST_F(Worlds, AfterARestartOnlyTemplatesAreThere) {
  app.Bind<Audio>();
  Object& original = world.MakeTemplate("Lobby");
  Template("a", &original);
  world.Load("Lobby", world.CopyTemplate(original));
  world.Copy(*original.Children()[0]).SetScene(world.Lasting());
  world.ForNextScene([](Container&) { events += "handed "; });
  Events();

  auto next = std::make_unique<Container>();
  world.Restart(*next);
  // The object in the lasting scene goes too. There is no "audio. ", because that service belongs
  // to app, which Restart does not end.
  EXPECT_EQ(Events(), "ad a- ad a- ");
  EXPECT_EQ(world.ObjectCount(), 2u);
  world.Load("Lobby", world.CopyTemplate(original));
  // The ForNextScene call from before the restart is forgotten as well, or "handed" would stand
  // here.
  EXPECT_EQ(Events(), "a? ae ");  // nothing of the old services
  EXPECT_EQ(&world.App(), next.get());
  // The container in next dies at the end of this test, before the world does, so the world has to
  // be given back to app first.
  world.Restart(app);
}

TEST_F(Worlds, AWindowMayHaveServicesOfItsOwn) {
  app.Bind<View::Factory>();
  Object& window = Template("w");
  window.Add<OwnServices>();
  window.Add<AudioInstaller>();
  Template("row", &window);
  window.SetActive(false);
  Object& copy = world.Copy(window);
  // The copy is hidden, yet its services are installed and filled in at once; only Created waits
  // until it is shown.
  EXPECT_EQ(Events(), "install audio ");
  copy.SetActive(true);
  // Here Audio is initialised before the views are enabled, while a loaded scene does it after
  // them.
  EXPECT_EQ(Events(), "w+ row+ audio! we rowe ");
  Audio* audio = copy.Get<View>()->audio.Get();
  EXPECT_EQ(copy.FindChild("row")->Get<View>()->audio.Get(), audio);
  EXPECT_EQ(world.ContainerOf(*copy.FindChild("row")).Find<Audio>(), audio);
  // The window's services reach its own children and nothing beside it.
  EXPECT_EQ(world.ContainerOf(world.Make("Beside")).Find<Audio>(), nullptr);
  copy.DestroyNow();
  EXPECT_EQ(Events(), "wd rowd w- row- audio. ");

  // From a factory, with what that is called with.
  Object& luck = Template("luck");
  // The factory copies this template, and what Create is called with is injected into the copy's
  // info.
  app.BindInstance(luck).For<View::Factory>();
  View &ann = app.Get<View::Factory>().Create({"Ann"}), &bob = app.Get<View::Factory>().Create({"Bob"});
  EXPECT_EQ(ann.info->player + bob.info->player, "AnnBob");
  app.BindValue(BestLuck{"nobody"}).For<View>();
  EXPECT_EQ(world.Make("Plain").Add<View>().info->player, "nobody");
  // A value bound for View alone is not found by asking the container itself.
  EXPECT_EQ(app.Find<BestLuck>(), nullptr);
}

TEST_F(Worlds, WhatIsBuiltUnderAHiddenHolderBeginsWhenItIsMovedOut) {
  Object& holder = world.Make("Holder");
  holder.SetActive(false);
  View& view = world.Copy(*Template("v").Get<View>(), &holder);
  // Created has not run yet, so the label set here is already in its first event. That is what a
  // hidden holder is for.
  view.label = "set";
  EXPECT_EQ(Events(), "");
  view.GetObject().SetParent(nullptr);
  EXPECT_EQ(Events(), "set? sete ");
  view.GetObject().SetParent(&holder);
  EXPECT_EQ(Events(), "setd ");
}

TEST_F(Worlds, DestructionIsAwaitedAndFinal) {
  Object& row = world.Make("Row");
  Object& cell = world.Make("Cell", &row);
  // The lambda captures nothing and takes its arguments by value: a coroutine keeps its parameters
  // until it ends, but not the captures of a lambda that is gone.
  auto wait = [](Task<> end, Ref<Object> cell) -> Task<> {
    co_await end;
    events += cell ? "there " : "gone ";
  };
  Task<> waited = wait(cell.WhenDestroyed(), cell);
  row.Destroy();
  // Destroy only marks the row until the frame, so a child can still be added, and it goes down
  // with the others.
  world.Make("Another cell", &row);
  EXPECT_EQ(row.Children().size(), 2u);
  EXPECT_EQ(Events(), "");
  loop.Frame(0.01);
  EXPECT_EQ(Events(), "gone ");
  EXPECT_EQ(world.ObjectCount(), 0u);

  Object& other = world.Make("Other");
  Object& old = world.Make("Old");
  old.DestroyNow();
  // An object that is gone answers with GoneError, whether it is the one moved or the new parent.
  EXPECT_THROW(other.SetParent(&old), GoneError);
  EXPECT_THROW(old.SetParent(&other), GoneError);
  EXPECT_THROW(world.Make("New", &old), GoneError);
  EXPECT_THROW(old.Add<View>(), GoneError);
  EXPECT_TRUE(old.WhenDestroyed().Status() == TaskStatus::Done);
}

TEST_F(Worlds, ObjectsAreFoundByNamePathAndTag) {
  Scene& scene = world.AddScene("Scene");
  Object& board = world.Make("改名字");
  Object& field = world.Make("玩家名", &board);
  Object& odd = world.Make("a/b", &board);
  Object& below = world.Make("c", &odd);
  world.Make("a", &board);
  below.AddTag("coin");
  struct {
    const char* path;
    Object* found;
  } paths[] = {{"玩家名", &field}, {"a/b", &odd}, {"a/b/c", &below},
               {"a/c", nullptr},   {"", nullptr}, {"/", nullptr}};
  // A name may have a slash in it: "a/b/c" is found through the child "a/b" though there is also
  // an "a", and "a/c" is not, since that "a" is empty.
  for (auto& c : paths) EXPECT_EQ(board.FindChild(c.path), c.found) << c.path;

  EXPECT_EQ(world.FindByName("c"), &below);
  EXPECT_EQ(world.FindByTag("coin"), std::vector{&below});
  odd.SetActive(false);
  // A hidden parent hides c from the search by name and by tag, but not from the one by id.
  EXPECT_EQ(world.FindByName("c"), nullptr);
  EXPECT_TRUE(world.FindByTag("coin").empty());
  EXPECT_EQ(world.FindById(below.Id()), &below);
  board.SetActive(false);
  EXPECT_EQ(scene.Roots(), std::vector{&board});
}

TEST_F(Worlds, AFailingStepIsLoggedAndTheFrameGoesOn) {
  std::string logged;
  auto before = SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    logged.append(who).append(": ").append(text).append("\n");
  });
  Object& reels = world.Make("Reels", &world.Make("Game"));
  reels.Add<Faulty>();
  View& view = reels.Add<View>();
  loop.Frame(0.01);
  loop.Frame(0.01);
  // The listener writes to a local string, so the one from before has to be back when this test
  // ends.
  SetLogListener(before);
  // Two frames give two entries: a component that throws is not switched off, and the View after
  // it on the same object still runs.
  EXPECT_EQ(logged, "Game/Reels Faulty: no reels\nGame/Reels Faulty: no reels\n");
  EXPECT_EQ(Events(), "? e s ");
  EXPECT_TRUE(view.IsRunning());
}

}  // namespace
}  // namespace tidewheel
