/*
 * Checks two window widgets: one that can be closed, and a navigator that moves between named
 * pages. The window tests load a scene with a canvas and a button, then end the window either by a
 * tap or by unloading the scene, and compare what the waiting task and the callback saw. The
 * navigator test runs a table of steps against one navigator, so each row starts from the state
 * the previous row left.
 */
#include "core/screen/layer_sorter.h"
#include "tests/widgets/widgets.h"
#include "widgets/windows/close_able.h"
#include "widgets/windows/page_navigator.h"

namespace tidewheel::widgets {
namespace {

using testing::ElementsAre;

class WindowsTest : public WidgetsTest {
 protected:
  // Must run first in each test, since window is unset and closed is not counted until then.
  void Open() {
    Load(Box("Window", {0, 0, 100, 100},
             R"(,"Canvas":{},"widgets.CloseAble":{"close":"Close"})" +
                 Children(Box("Close", {0, 0, 20, 20}, R"(,"Image":{},"Button":{})"))));
    window = Get<CloseAble>("Window");
    window->OnClose([this] { ++closed; });
  }
  Ref<CloseAble> window;
  int closed = 0;
};

TEST_F(WindowsTest, AWindowTellsWhenItIsClosed) {
  Open();
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 1);
  // Taken before the tap, so the task is already waiting when the window closes.
  Task<> waiting = window->OnCloseAsync();
  Tap("Close");
  EXPECT_EQ(waiting.Status(), TaskStatus::Done);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(window);
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 0);
}

TEST_F(WindowsTest, AWindowThatGoesWithItsSceneKeepsNobodyWaiting) {
  Open();
  Task<> waiting = window->OnCloseAsync();
  // Unloading is not closing: the wait ends as cancelled and the callback stays uncalled.
  world.Unload(window->GetObject().GetScene()[0]);
  EXPECT_EQ(waiting.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(closed, 0);
}

class Page : public IPage, public Scoped {
 public:
  Page(std::string name, std::vector<std::string>& told) : _name(std::move(name)), _told(told) {}
  std::string Name() const override { return _name; }
  void Open(const Json& arguments) override { _told.push_back("+" + _name + arguments[0].Text()); }
  void Close() override { _told.push_back("-" + _name); }

 private:
  std::string _name;
  // Shared by all pages, so the order of calls across them is kept; the vector must outlive them.
  std::vector<std::string>& _told;
};

TEST(PageNavigatorTest, GoesOnAndBack) {
  std::vector<std::string> told;
  Page club("Club", told), edit("Edit", told), ranks("Ranks", told);
  Container window;
  for (Page* page : {&club, &edit, &ranks}) window.BindInstance(*page).As<IPage>();
  window.Bind<PageNavigator>();
  auto& pages = window.Get<PageNavigator>();
  struct {
    const char* what;
    std::function<void()> go;
    std::vector<std::string> told;
    int count;
  } cases[] = {
      {"the first", [&] { pages.Open("Club"); }, {"+Club"}, 1},
      {"no way back from it", [&] { pages.Back(); }, {}, 1},
      {"with an argument", [&] { pages.Open("Edit", Json::Array({"!"})); }, {"-Club", "+Edit!"}, 2},
      {"the open one anew", [&] { pages.Open("Edit"); }, {"-Edit", "+Edit"}, 2},
      {"a third", [&] { pages.Open("Ranks"); }, {"-Edit", "+Ranks"}, 3},
      {"back to the first by name", [&] { pages.Open("Club"); }, {"-Ranks", "+Club"}, 1},
      {"on", [&] { pages.Open("Ranks"); }, {"-Club", "+Ranks"}, 2},
      {"back", [&] { pages.Back(); }, {"-Ranks", "+Club"}, 1},
      {"one that is not there", [&] { pages.Open("Shop"); }, {}, 1},
      {"forgotten", [&] { pages.Reset(); }, {}, 0},
      {"but still open", [&] { pages.Open("Edit"); }, {"-Club", "+Edit"}, 1},
  };
  // Order matters: opening Club from a depth of 3 drops the pages above it, giving 1. Reset brings
  // the count to 0 yet leaves Club open, so the last row still expects "-Club" before "+Edit".
  for (auto& c : cases) {
    told.clear();
    c.go();
    EXPECT_EQ(told, c.told) << c.what;
    EXPECT_EQ(pages.StackedPagesCount().Current(), c.count) << c.what;
  }
}

}  // namespace
}  // namespace tidewheel::widgets
