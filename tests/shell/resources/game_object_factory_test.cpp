/*
 * Checks how views are made from templates and from catalogue names, and whose services they are
 * given. A view is filled from the container whose factory made it, and goes when that container
 * ends or its scene is unloaded. The fixture holds back the content named "held" until letGo has a
 * value, so a test can ask for a view, change something and only then let it arrive.
 */
#include "shell/resources/game_object_factory.h"

#include "engine/inject/injected.h"
#include "shell/dialogs/dialog_window.h"
#include "tests/shell/offered_content.h"

namespace tidewheel::shell {
namespace {

struct Table {
  std::string name;
};

// Notes at which table it was opened.
class TableWindow : public Component {
 public:
  std::string seen;

 private:
  // Runs inside Create, after _table has been filled. Started comes later, which is why seen can
  // be read as plain "harbour" right after Create.
  void Created() override { seen = _table ? _table->name : "none"; }
  void Started() override { seen += " started"; }
  // Stays empty where no Table is bound, so the same window can also be made outside the scene.
  InjectedIfBound<Table> _table;

  BOOST_DESCRIBE_CLASS(TableWindow, (Component), (), (), (_table))
};

TEST_F(OfferedContent, ViewsGetTheServicesOfTheirScene) {
  // Must come before the load, because the binding goes into the container of the scene that is
  // made next.
  world.ForNextScene([](Container& scene) { scene.BindValue(Table{"harbour"}); });
  Await(loader.LoadAsync("title"));
  Object& original = world.MakeTemplate("Window");
  original.Add<TableWindow>();

  auto& factory = world.ActiveScene().GetContainer().Get<GameObjectFactory>();
  auto& window = factory.Create<TableWindow>(original);
  EXPECT_EQ(window.seen, "harbour");
  EXPECT_EQ(window.GetObject().GetScene(), &world.ActiveScene());
  // The same template from the game's own factory finds no Table: what counts is the factory, not
  // the scene that is active.
  EXPECT_EQ(Get<GameObjectFactory>().Create<TableWindow>(original).seen, "none");
}

TEST_F(OfferedContent, AWindowGoesWithTheContainerThatGaveItsServices) {
  Await(loader.LoadAsync("title"));
  Container ofAWindow(&world.ActiveScene().GetContainer());
  ofAWindow.Start();
  Ref<Object> opened = ofAWindow.Get<GameObjectFactory>().Create(world.MakeTemplate("Opened"));
  ofAWindow.End();
  loop.Frame(0.01);
  // The Ref doesn't keep its object alive. It turns false once the object is destroyed.
  EXPECT_FALSE(opened);
}

TEST_F(OfferedContent, ThePlayerSeesThatAViewComes) {
  std::string seen;
  // Tells the present state at once, hence the first "clear". Distinct drops repeats, so one wait
  // adds exactly "dim clear".
  auto watch = Get<net::SystemStatus>().IsDimmer().Distinct().Subscribe(
      [&](bool is) { seen += is ? "dim " : "clear "; });
  auto& factory = Get<GameObjectFactory>();
  EXPECT_TRUE(Await(factory.CreateTaskAsync<DialogWindow>("shell/dialog_window")));
  EXPECT_EQ(seen, "clear dim clear ");
  size_t windows = world.ActiveScene().Roots().size();
  // The template exists but carries no TableWindow, so the result is empty and the object made for
  // it has to go again.
  EXPECT_FALSE(Await(factory.CreateTaskAsync<TableWindow>("shell/dialog_window")));
  loop.Frame(0.01);
  EXPECT_EQ(world.ActiveScene().Roots().size(), windows) << "a window that nobody will ever fill";
  EXPECT_FALSE(Await(factory.CreateTaskAsync("nothing", net::SystemStatus::Type::None)));
  // One more "dim clear" came from the failed TableWindow. The request with Type::None added
  // nothing.
  EXPECT_EQ(seen, "clear dim clear dim clear ");
}

// Each is asked for twice before it is there.
TEST_F(OfferedContent, OfSomeWindowsThereIsOneAtMost) {
  auto& factory = Get<GameObjectFactory>();
  std::string filled;
  std::vector<Task<>> gone;
  for (char each : {'a', 'b'}) {
    // Takes each by value, as the callback runs after letGo, when the loop is long over.
    gone.push_back(factory.ShowOnlyTaskAsync<Canvas>("held", [&filled, each](Canvas&) { filled += each; }));
  }
  letGo.set_value();
  ASSERT_TRUE(Comes([&] { return filled.size() == 2; }));
  factory.ShowTaskAsync("shell/dialog_window").Forget();
  loop.Advance(0.1);
  const Object& dialog = *world.FindByName("DialogWindow");
  Object& held = *world.FindByName("Held");
  EXPECT_LT(held.Get<Canvas>()->GetOrder(), dialog.Get<Canvas>()->GetOrder());
  factory.ShowOnlyTaskAsync<Canvas>("held", [&filled](Canvas&) { filled += 'c'; }).Forget();
  loop.Advance(0.1);
  // Asking again makes no second window but lifts the one there is above the dialog, and runs the
  // new callback on it.
  EXPECT_GT(held.Get<Canvas>()->GetOrder(), dialog.Get<Canvas>()->GetOrder());
  EXPECT_EQ(std::ranges::count(world.ActiveScene().Roots(), "Held", &Object::Name), 1);
  EXPECT_EQ(filled, "abc");
  // The tasks last as long as the window, so it is destroyed before they are awaited.
  held.Destroy();
  for (const Task<>& each : gone) Await(each);
}

TEST_F(OfferedContent, AServerMayHaveAnotherTemplateForAWindow) {
  auto& factory = Get<GameObjectFactory>();
  const std::pair<const char*, const char*> cases[] = {{"rate_window", "RateWindow"},
                                                       {"shell/rate_window", "RateWindow"}};
  for (auto [name, window] : cases) EXPECT_EQ(Await(factory.CreateTaskAsync(name))->Name(), window);
  // One entry without the folder redirects both spellings of the name.
  Await(Get<net::EventQueueRunner>().RunAsync(
      Json::Parse(R"([{"type":"sync_resources_data","data":{"rate_window":"window"}}])")));
  for (auto [name, window] : cases) EXPECT_EQ(Await(factory.CreateTaskAsync(name))->Name(), "Window");
}

TEST_F(OfferedContent, AButtonOpensAWindowAnewEachTime) {
  Await(loader.LoadAsync("entrances"));
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
  Tap("Right");
  Tap("Right");
  Tap("Left");
  std::string roots;
  for (Object* root : world.ActiveScene().Roots()) roots += root->Name() + " ";
  EXPECT_EQ(roots, "Canvas Window Window DialogWindow ");
}

TEST_F(OfferedContent, ViewsOfASceneThatIsLeftAreNotMade) {
  auto& factory = world.ActiveScene().GetContainer().Get<GameObjectFactory>();
  Task<Ref<Object>> view = factory.CreateTaskAsync("held", net::SystemStatus::Type::All);
  Task<Ref<Object>> other = Get<GameObjectFactory>().CreateTaskAsync("held", net::SystemStatus::Type::None);
  // Both views are still held back here. Unloading cancels the one asked of the scene's factory,
  // while the game's own factory still delivers.
  world.Unload(world.ActiveScene());
  letGo.set_value();
  EXPECT_EQ(Await(other)->Name(), "Held");
  EXPECT_EQ(view.Status(), TaskStatus::Cancelled);
}

}  // namespace
}  // namespace tidewheel::shell
