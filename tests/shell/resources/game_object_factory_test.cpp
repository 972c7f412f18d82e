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
  void Created() override { seen = _table ? _table->name : "none"; }
  void Started() override { seen += " started"; }
  InjectedIfBound<Table> _table;

  BOOST_DESCRIBE_CLASS(TableWindow, (Component), (), (), (_table))
};

TEST_F(OfferedContent, ViewsGetTheServicesOfTheirScene) {
  world.ForNextScene([](Container& scene) { scene.BindValue(Table{"harbour"}); });
  Await(loader.LoadAsync("title"));
  Object& original = world.MakeTemplate("Window");
  original.Add<TableWindow>();

  auto& factory = world.ActiveScene().GetContainer().Get<GameObjectFactory>();
  auto& window = factory.Create<TableWindow>(original);
  EXPECT_EQ(window.seen, "harbour");
  EXPECT_EQ(window.GetObject().GetScene(), &world.ActiveScene());
  EXPECT_EQ(Get<GameObjectFactory>().Create<TableWindow>(original).seen, "none");
}

TEST_F(OfferedContent, AWindowGoesWithTheContainerThatGaveItsServices) {
  Await(loader.LoadAsync("title"));
  Container ofAWindow(&world.ActiveScene().GetContainer());
  ofAWindow.Start();
  Ref<Object> opened = ofAWindow.Get<GameObjectFactory>().Create(world.MakeTemplate("Opened"));
  ofAWindow.End();
  loop.Frame(0.01);
  EXPECT_FALSE(opened);
}

TEST_F(OfferedContent, ThePlayerSeesThatAViewComes) {
  std::string seen;
  auto watch = Get<net::SystemStatus>().IsDimmer().Distinct().Subscribe(
      [&](bool is) { seen += is ? "dim " : "clear "; });
  BindFactory<AddressableFactory<DialogWindow>>(world.App(), "shell/dialog_window");
  BindFactory<AddressableFactory<TableWindow>>(world.App(), "shell/dialog_window");
  EXPECT_TRUE(Await(Get<AddressableFactory<DialogWindow>>().CreateTaskAsync()));
  EXPECT_EQ(seen, "clear dim clear ");
  size_t windows = world.ActiveScene().Roots().size();
  EXPECT_FALSE(Await(Get<AddressableFactory<TableWindow>>().CreateTaskAsync()));
  loop.Frame(0.01);
  EXPECT_EQ(world.ActiveScene().Roots().size(), windows) << "a window that nobody will ever fill";
  EXPECT_FALSE(Await(Get<GameObjectFactory>().CreateTaskAsync("nothing", net::SystemStatus::Type::None)));
  EXPECT_EQ(seen, "clear dim clear dim clear ");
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
  world.Unload(world.ActiveScene());
  letGo.set_value();
  EXPECT_EQ(Await(other)->Name(), "Held");
  EXPECT_EQ(view.Status(), TaskStatus::Cancelled);
}

}  // namespace
}  // namespace tidewheel::shell
